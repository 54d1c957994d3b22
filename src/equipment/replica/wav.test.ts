import { samplesToWav } from './wav';

test('samples become a 16-bit mono file, cut off at full scale', () => {
  const file = samplesToWav([1.5, -2, 0.25, -0.25, Number.NaN], 14_700);
  const header = '52494646 2e000000 57415645 666d7420 10000000 0100 0100 6c390000 d8720000 0200 1000 64617461 0a000000';
  expect(Buffer.from(file.subarray(0, 44)).toString('hex')).toBe(header.replaceAll(' ', ''));
  const view = new DataView(file.buffer);
  const samples = [44, 46, 48, 50, 52].map((at) => view.getInt16(at, true));
  expect(samples).toEqual([32767, -32768, 8191, -8192, 0]);
});
