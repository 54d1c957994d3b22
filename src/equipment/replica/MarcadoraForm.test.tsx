/** @jest-environment jsdom */
import { act, type ComponentProps } from 'react';
import { createRoot } from 'react-dom/client';
import { create, get, type Marcadora, update } from '#/equipment/registry/repository';
import { refresh } from '#/equipment/registry/store';
import { showAlert } from '#/platform/view/alert';
import { MarcadoraForm } from './MarcadoraForm';
import { deleteMedia, pickInvoicePhoto } from './media';

jest.mock('#/equipment/registry/repository', () => ({ create: jest.fn(), get: jest.fn(), update: jest.fn() }));
jest.mock('#/equipment/registry/store', () => ({ refresh: jest.fn() }));
jest.mock('#/equipment/registry/payload', () => ({}));
jest.mock('./media', () => ({ deleteMedia: jest.fn(), pickInvoicePhoto: jest.fn() }));
jest.mock('#/platform/view/alert', () => ({ showAlert: jest.fn() }));
jest.mock('#/account/session', () => ({ useSession: () => ({ lang: 'en' }) }));
jest.mock('#/core/diagnostics/log', () => ({ logError: () => {} }));
jest.mock('#/ui/display/OpsLoader', () => ({ OpsLoader: () => null }));
jest.mock('#/ui/display/SectionHeader', () => ({ SectionHeader: () => null }));
jest.mock('#/ui/page/FormScroll', () => ({ FormScroll: ({ children }: { children: unknown }) => children }));
jest.mock('#/platform/view/keyboardAware', () => ({}));
jest.mock('react-native-svg', () => ({}));
jest.mock('react-native-gesture-handler', () => ({}));
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0, bottom: 0 }) }));
jest.mock('@react-navigation/native', () => ({ DefaultTheme: {}, useNavigation: () => ({}) }));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const navigation = { goBack: jest.fn(), isFocused: () => true };
const place = document.body.appendChild(document.createElement('div'));

async function open(id?: string) {
  const props = { navigation, route: { params: id && { id } } } as unknown as ComponentProps<typeof MarcadoraForm>;
  const root = createRoot(place);
  await act(async () => root.render(<MarcadoraForm {...props} />));
  return () => act(async () => root.unmount());
}

const press = (label: string, times = 1) =>
  act(async () => {
    const button = [...place.querySelectorAll<HTMLElement>('[role=button]')].find((one) => one.textContent === label);
    for (let time = 0; time < times; time++) button?.click();
  });

const pickNext = (uri: string) => jest.mocked(pickInvoicePhoto).mockResolvedValueOnce({ uri, kind: 'image' });

beforeEach(() => jest.clearAllMocks());

test('saving again after the list failed to refresh changes the new replica instead of making a twin', async () => {
  jest.mocked(create).mockResolvedValue({ id: 'new' } as Marcadora);
  jest.mocked(refresh).mockRejectedValueOnce(new Error('disk'));
  const close = await open();

  await press('SAVE', 2);
  expect(create).toHaveBeenCalledTimes(1);
  expect(showAlert).toHaveBeenCalledTimes(1);
  expect(navigation.goBack).not.toHaveBeenCalled();

  await press('SAVE');
  expect(create).toHaveBeenCalledTimes(1);
  expect(update).toHaveBeenCalledWith('new', expect.objectContaining({ name: '', notes: null }));
  expect(navigation.goBack).toHaveBeenCalledTimes(1);
  await close();
});

test('a stored photo is deleted only once the replica has another', async () => {
  jest.mocked(get).mockResolvedValue({ id: 'old', name: '', brand: '', photoUri: 'stored' } as Marcadora);
  const close = await open('old');
  pickNext('first');
  await press('GALLERY');
  expect(deleteMedia).not.toHaveBeenCalled();
  pickNext('second');
  await press('GALLERY');
  expect(jest.mocked(deleteMedia).mock.calls).toEqual([['first']]);

  jest.mocked(update).mockRejectedValueOnce(new Error('disk'));
  await press('SAVE');
  expect(deleteMedia).toHaveBeenCalledTimes(1);
  await press('SAVE');
  expect(update).toHaveBeenLastCalledWith('old', expect.objectContaining({ photoUri: 'second' }));
  expect(jest.mocked(deleteMedia).mock.calls).toEqual([['first'], ['stored']]);
  await close();
});
