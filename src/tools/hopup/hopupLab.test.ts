/*
 * Checks three helpers without rendering a screen: the record reported for a visit, the wording of
 * a tip, and the colours for an impact energy.
 */
import { tipText } from '#/ballistics/tipText';
import { applyThemeMode, tokens } from '#/ui/theme';
import { buildHopUpTelemetry, hopUpWorthReporting } from './hopupTelemetry';
import { perceptionLook } from './impactPerception';

test('the report of a visit', () => {
  const snapshot = {
    fps: 330,
    massG: 0.2,
    targetM: 31.54,
    hopFraction: 0.4,
    hopMode: 'auto',
    effRangeM: 28,
    reachesTarget: false,
    windMps: 0,
    tempC: 20,
    altitudeM: 0,
    chronoLock: false,
  } as const;
  // 28 - 31.54 is -3.54, rounded to one decimal.
  expect(buildHopUpTelemetry(snapshot)).toEqual({ ...snapshot, marginM: -3.5, hasWind: false });
  // -0.02 has to round to a plain 0, because Jest tells -0 from 0.
  expect(buildHopUpTelemetry({ ...snapshot, targetM: 28.02, windMps: 0.1 })).toMatchObject({
    marginM: 0,
    hasWind: true,
  });
  expect([0, 1].map(hopUpWorthReporting)).toEqual([false, true]);
});

test('a tip fills in its values and translates those that are texts', () => {
  const vars = { cm: '12', side: 'tools.hop_left' };
  expect(tipText('en', { severity: 'warn', key: 'tools.hop_tip_wind', vars })).toBe(
    'Crosswind drift ~12 cm at the zero — aim left into the wind.',
  );
});

test('each band of impact energy has its colour, and a text colour that reads on it', () => {
  applyThemeMode('dark');
  const { fg, green, amber, dangerInk } = tokens.color;
  // Upper limits are exclusive, so 0.1 already belongs to the second band; 0.09 has no look at
  // all.
  const fills = [0.09, 0.1, 0.3, 0.5, 1].map((joules) => perceptionLook(joules)?.fill);
  expect(fills).toEqual([undefined, fg, green, amber, dangerInk]);
  expect(perceptionLook(0.2)?.ink).toBe('#06120b');
  applyThemeMode('light');
  // The same energy takes the other ink here, since the ink follows the brightness of the current
  // theme's fill.
  expect(perceptionLook(0.2)?.ink).toBe('#eafff3');
});
