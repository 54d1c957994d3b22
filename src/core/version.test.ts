import { isUpdateRequired } from './version';

jest.mock('#/platform/system/appConfig', () => ({ appConfig: { version: '1.4.0' } }));

test.each([
  ['1.4', false],
  ['1.4.0.9', false],
  ['1.10.0', true],
  ['1.3.9', false],
  ['0.9.9', false],
  ['1.4.1-rc1', true],
  ['2', true],
  ['next', false],
  ['', false],
  [null, false],
])('version 1.4.0 against a minimum of %s', (minimum, required) => {
  expect(isUpdateRequired(minimum)).toBe(required);
});
