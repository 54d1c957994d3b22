/** @jest-environment jsdom */
import { press, render, settle, shownText } from '#/app/testing/render';
import { tellEnd } from '#/grouptrack/session/tellEnd';
import { actAsPhone } from '#/grouptrack/session/testing/phone';
import { UntoldGroupEnd } from './UntoldGroupEnd';

jest.mock('#/grouptrack/screens', () => jest.requireActual('#/grouptrack/session/tellEnd'));

test('whoever is removed in the pocket is told once, as the phone is taken out', async () => {
  const phone = actAsPhone();
  await render(<UntoldGroupEnd />);
  phone.setInFront(false);
  tellEnd('kicked', 'member');
  await settle();
  expect(shownText()).toBe('');
  await settle(() => phone.setInFront(true));
  await settle();
  expect(shownText()).toContain('REMOVED');
  await press('OK');
  phone.setInFront(false);
  await settle(() => phone.setInFront(true));
  await settle();
  expect(shownText()).toBe('');
});
