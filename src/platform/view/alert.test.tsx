/** @jest-environment jsdom */
import { button, render, settle, shownText } from '#/app/testing/render';
import { showAlert } from './alert';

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
