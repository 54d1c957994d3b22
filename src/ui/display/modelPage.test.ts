/*
 * Checks the page address built for a model, and that an address not on the web gives null.
 */
import { modelPageUrl } from './modelPage';

// The second model has an `&i=1` of its own, which must come out encoded and not switch the page
// to interactive.
test.each([
  [
    'https://a.example:81/m/x.glb',
    true,
    true,
    'https://a.example:81/3d-viewer?m=https%3A%2F%2Fa.example%3A81%2Fm%2Fx.glb&i=1&r=1',
  ],
  [
    'http://a.example/x.stl?v=1&i=1',
    false,
    true,
    'http://a.example/3d-viewer?m=http%3A%2F%2Fa.example%2Fx.stl%3Fv%3D1%26i%3D1&r=1',
  ],
  ['/models/x.glb', false, false, null],
  ['javascript:alert(1)//https://a.example/x.glb', true, true, null],
  ['file:///data/x.glb', true, true, null],
  ['content://media/x.glb', true, true, null],
])('%s, interactive %s, turning %s', (model, interactive, autoRotate, page) => {
  expect(modelPageUrl(model, { interactive, autoRotate })).toBe(page);
});
