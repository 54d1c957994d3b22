import { parseMarcadoraAcoustic } from './acousticProfile';

test.each([null, '', '{broken', 'null', '{"clip":[1]}', '{"shot":{"rateHz":14700}}'])('%s is no profile', (json) => {
  expect(parseMarcadoraAcoustic(json)).toBeNull();
});

test('what a profile lacks is filled in, what nobody knows is dropped', () => {
  const shot = { template: [0, 1], rateHz: 14700 };
  expect(parseMarcadoraAcoustic(JSON.stringify({ shot, extra: 1 }))).toEqual({
    version: 2,
    shot,
    clip: null,
    clipRateHz: 14700,
    micSource: null,
    calibratedAt: '',
  });
});
