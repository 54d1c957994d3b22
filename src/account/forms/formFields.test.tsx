/** @jest-environment jsdom */
import { act } from 'react';
import { field, render, shownText, type } from '#/app/testing/render';
import { PhoneField } from './formFields';

test('a phone field tells a mistyped number from an empty one', async () => {
  const onChange = jest.fn();
  await render(<PhoneField label="PHONE" value="+34612345678" onChange={onChange} />);
  expect(field('PHONE').value).toBe('612 34 56 78');

  await type('PHONE', '612 34 56 7');
  expect(onChange).toHaveBeenLastCalledWith('', false);
  expect(shownText()).not.toContain('Invalid phone number');
  act(() => {
    field('PHONE').focus();
    field('PHONE').blur();
  });
  expect(shownText()).toContain('Invalid phone number');

  await type('PHONE', '');
  expect(onChange).toHaveBeenLastCalledWith('', true);
  expect(shownText()).not.toContain('Invalid phone number');

  await type('PHONE', '+54 11 2345 6789');
  expect(onChange).toHaveBeenLastCalledWith('+541123456789', true);
});

test('a bracket that formatting added can be deleted', async () => {
  await render(<PhoneField label="PHONE" value="" defaultCountry="US" onChange={() => {}} />);
  await type('PHONE', '213');
  expect(field('PHONE').value).toBe('(213)');
  await type('PHONE', '(213');
  expect(field('PHONE').value).toBe('(213');
  await type('PHONE', '(21');
  expect(field('PHONE').value).toBe('21');
});
