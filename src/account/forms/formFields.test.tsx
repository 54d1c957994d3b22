/** @jest-environment jsdom */
import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { PhoneField } from './formFields';

jest.mock('#/account/session', () => ({ useSession: () => ({ lang: 'en' }) }));
jest.mock('react-native-svg', () => ({}));
jest.mock('#/platform/view/keyboardAware', () => ({}));
jest.mock('react-native-safe-area-context', () => ({ useSafeAreaInsets: () => ({ top: 0, bottom: 0 }) }));

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const place = document.body.appendChild(document.createElement('div'));
const root = createRoot(place);
const show = (node: ReactNode) => act(async () => root.render(node));
const input = () => place.querySelector('input') as HTMLInputElement;

function type(text: string) {
  const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value') ?? {};
  act(() => {
    set?.call(input(), text);
    input().dispatchEvent(new Event('input', { bubbles: true }));
  });
}

test('a phone field tells a mistyped number from an empty one', async () => {
  const onChange = jest.fn();
  const field = <PhoneField key="es" label="PHONE" value="+34612345678" onChange={onChange} />;
  await show(field);
  expect(input().value).toBe('612 34 56 78');

  type('612 34 56 7');
  expect(onChange).toHaveBeenLastCalledWith('', false);
  expect(place.textContent).not.toContain('Invalid phone number');
  act(() => {
    input().focus();
    input().blur();
  });
  expect(place.textContent).toContain('Invalid phone number');

  type('');
  expect(onChange).toHaveBeenLastCalledWith('', true);
  expect(place.textContent).not.toContain('Invalid phone number');

  type('+54 11 2345 6789');
  expect(onChange).toHaveBeenLastCalledWith('+541123456789', true);
});

test('a bracket that formatting added can be deleted', async () => {
  await show(<PhoneField key="us" label="PHONE" value="" defaultCountry="US" onChange={() => {}} />);
  type('213');
  expect(input().value).toBe('(213)');
  type('(213');
  type('(21');
  expect(input().value).toBe('21');
});
