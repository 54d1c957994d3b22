/*
 * Pins the values at which the live texts change their form, and the threshold and rounding of the
 * session report.
 */
import { buildGroupGpsTelemetry, type GroupGpsTelemetry, groupGpsWorthReporting } from '#/grouptrack/session/telemetry';
import { ageText, countdownText, rangeText } from './texts';

test('ages, distances and the time left change their form at the right moments', () => {
  const ages = (lang: 'de' | 'es') => [9, 10, 59, 60, 3599, 3600].map((age) => ageText(age, lang)).join(', ');
  expect(ages('de')).toBe('just now, 10s ago, 59s ago, 1 min ago, 59 min ago, 1h ago');
  expect(ages('es')).toBe('justo ahora, hace 10s, hace 59s, hace 1 min, hace 59 min, hace 1 h');
  expect([999.4, 1000, 1240].map(rangeText)).toEqual(['999 m', '1.0 km', '1.2 km']);
  // With the clock at 100, an expiry of 3825 leaves 3725 s, which is 1:02:05. An expiry of 0 is
  // already past and shows 0:00, not a negative time.
  expect([3825, 165, 109, 0].map((expiry) => countdownText(expiry, 100))).toEqual(['1:02:05', '1:05', '0:09', '0:00']);
});

test('a session is reported from half a minute on, with its kilometres', () => {
  expect([29, 30].map(groupGpsWorthReporting)).toEqual([false, true]);
  // Only the distance matters to the derived field, so the cast stands in for the other figures.
  expect(buildGroupGpsTelemetry({ distanceM: 1234 } as GroupGpsTelemetry).distanceKm).toBe(1.23);
});
