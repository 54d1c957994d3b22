import { parseDianaProfile, parseMarcadoraAcoustic, serializeDianaProfile } from './acousticProfile';

test.each([null, '', '{broken', 'null', '{"clip":[1]}', '{"shot":{"rateHz":14700}}'])('%s is no profile', (json) => {
  expect(parseMarcadoraAcoustic(json)).toBeNull();
  expect(parseDianaProfile(json)).toBeNull();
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

test('a plate profile is written with all its fields, in their order', () => {
  const profile = parseDianaProfile('{"micSource":"mic","impact":{"rateHz":14700}}');
  expect(profile && serializeDianaProfile(profile)).toBe(
    '{"version":2,"impact":{"rateHz":14700},"clip":null,"clipRateHz":14700,"micSource":"mic","calibratedAt":""}',
  );
});
