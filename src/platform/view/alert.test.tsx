/** @jest-environment jsdom */
import { createRoot } from 'react-dom/client';
import { button, render, settle, shownText } from '#/app/testing/render';
import { AlertHost, showAlert } from './alert';

test('alerts show in a new window, too, when the last one ends late', async () => {
  const last = createRoot(document.createElement('div'));
  await settle(() => last.render(<AlertHost />));
  await render(null);
  await settle(() => last.unmount());
  await settle(() => showAlert('Hello'));
  expect(shownText()).toContain('Hello');
  await settle(() => button('OK').click());
});

test('however a busy phone hands over the second tap of a double one, it closes no alert unread', async () => {
  const onPress = jest.fn();
  await render(null);
  await settle(() => {
    for (const title of ['First', 'Second']) showAlert(title, undefined, [{ text: 'OK', onPress }]);
  });
  const ok = button('OK');
  await settle(() => {
    ok.click();
    ok.click();
  });
  await settle(() => ok.click());
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(shownText()).toContain('Second');
});
