/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { importTransfer } from '#/equipment/registry/store';
import { claimTransfer, previewTransfer } from '#/equipment/registry/transfers';
import { TransferIn } from './TransferIn';

const mockNavigate = jest.fn();
jest.mock('#/equipment/registry/store', () => ({ importTransfer: jest.fn() }));
jest.mock('#/equipment/registry/transfers', () => ({ claimTransfer: jest.fn(), previewTransfer: jest.fn() }));
jest.mock('#/account/session', () => ({ useSession: () => ({ lang: 'en', user: { callsign: 'ROOK' } }) }));
jest.mock('#/core/diagnostics/log', () => ({ logError: () => {} }));
jest.mock('#/ui/display/OpsLoader', () => ({ OpsLoader: () => null }));
jest.mock('#/ui/display/SectionHeader', () => ({ SectionHeader: () => null }));
jest.mock('#/ui/page/FormScroll', () => ({ FormScroll: ({ children }: { children: unknown }) => children }));
jest.mock('#/platform/view/keyboardAware', () => ({}));
jest.mock('react-native-gesture-handler', () => ({}));
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0, bottom: 0 }) }));
jest.mock('@react-navigation/native', () => ({
  DefaultTheme: {},
  useNavigation: () => ({ navigate: mockNavigate, isFocused: () => true }),
}));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const place = document.body.appendChild(document.createElement('div'));
const press = (label: string) =>
  act(async () => {
    [...place.querySelectorAll<HTMLElement>('[role=button]')].find((one) => one.textContent === label)?.click();
  });

test('a replica that was claimed but could not be written can be taken again, also after leaving', async () => {
  const preview = { name: 'M4', brand: '', kind: 'primary', counts: { chrono: 0, maintenance: 0, bbs: 0, usage: 0 } };
  jest
    .mocked(previewTransfer)
    .mockResolvedValue({ status: 'claimed', preview: { ...preview, provenance: 0 } } as never);
  jest.mocked(claimTransfer).mockResolvedValue({ status: 'claimed', payload: 'the replica', fingerprint: 'f' });
  jest.mocked(importTransfer).mockRejectedValueOnce(new Error('disk')).mockResolvedValueOnce('id');
  await act(async () => createRoot(place).render(<TransferIn />));
  const input = place.querySelector('input') as HTMLInputElement;
  await act(async () => {
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, ' abc ');
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });

  await press('PREVIEW');
  expect(previewTransfer).toHaveBeenCalledWith('ABC');
  await press('ACCEPT & IMPORT');
  expect(place.textContent).toContain('Something went wrong');
  expect(mockNavigate).not.toHaveBeenCalled();
  await press('ACCEPT & IMPORT');
  expect(importTransfer).toHaveBeenLastCalledWith('the replica', 'ROOK', 'f');
  expect(mockNavigate).toHaveBeenCalledWith('MarcadoraDetail', { id: 'id' });
});
