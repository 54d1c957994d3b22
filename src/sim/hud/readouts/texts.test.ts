import type { HitResult } from '#/sim/engine/records';
import { clickTexts, elevationMissText } from '#/sim/hud/scope/texts';
import type { WeatherReport } from '#/sim/hud/weather';
import { angleText, approachText, hitText, legendLine, logLine, weatherText, windCaption } from './texts';

test('a miss shows its side, and a centimetre is no miss', () => {
  expect(approachText({ u: 0.012, w: -0.014 })).toBe('·  · cm');
  expect(approachText({ u: -0.31, w: 0.02 })).toBe('←31  ↑2 cm');
  expect(approachText({ u: 0.05, w: -1.2 })).toBe('→5  ↓120 cm');
  expect([0.04, 1.26, -0.3].map(elevationMissText)).toEqual(['·', '↑1.3', '↓0.3']);
});

test('angles and clicks carry their sign', () => {
  expect([0, -0.01, 20, -3.26].map(angleText)).toEqual(['+0.0°', '+0.0°', '+20.0°', '-3.3°']);
  expect(clickTexts(0, { unit: 'mrad', clickValue: 0.1 })).toEqual({ value: '0', sub: '0 MRAD' });
  expect(clickTexts(3, { unit: 'mrad', clickValue: 0.1 })).toEqual({ value: '+3', sub: '+0.3 MRAD' });
  expect(clickTexts(-2, { unit: 'moa', clickValue: 0.25 })).toEqual({ value: '-2', sub: '-0.5 MOA' });
});

test('the wind has an arrow only where it pushes sideways', () => {
  expect([0.14, 0.15, -3].map((cross) => windCaption(5, cross, 'metric'))).toEqual([
    '18 km/h',
    '→ 18 km/h',
    '← 18 km/h',
  ]);
});

test.each([
  [20, 18, 270, 'metric', '20°C   ·   18 km/h W'],
  [20, 18, 270, 'imperial', '68°F   ·   11 mph W'],
  [0, 18, null, 'metric', '0°C'],
  [null, 0, 0, 'metric', '0 km/h N'],
  [null, null, 90, 'metric', ''],
] as const)('weather of %s °C and %s km/h from %s° in %s units', (temperature_c, speed_kmh, from_deg, units, text) => {
  expect(weatherText('en', { temperature_c, wind: { speed_kmh, from_deg } } as WeatherReport, units)).toBe(text);
});

test('a shot is listed with the distance of its hit, or else of its flight', () => {
  const miss = { n: 7, fps: 330, hop: 40, bb: 0.2, elev: -0.04, az: -1.5312, carry: 48, hit: null };
  const hit = { dist: 24.6, scores: true, zoneId: 'leg_l' } as HitResult;
  expect(logLine(miss)).toBe('#7 E+0° A-1.5° 330/40% 0.20g 48m');
  expect(legendLine({ ...miss, hit })).toBe('#7  330/40% 0.20g  E+0° A-1.5°  25m');
  expect(hitText('en', hit)).toBe('✓ LEGS');
  expect(hitText('en', { scores: false, zoneId: 'plate' })).toBe('· PLATE');
});
