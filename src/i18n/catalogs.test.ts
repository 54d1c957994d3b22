import { en } from './catalogs/en';

const texts = Object.entries(en).flatMap(([namespace, entries]) =>
  Object.entries(entries).map(([key, text]) => ({ key: `${namespace}.${key}`, text })),
);

const GUIDE_BODY = /^tools\.chrono_help_s\d_body$/;

test('the namespaces and the number of their keys, which every translation follows', () => {
  expect(Object.entries(en).map(([namespace, entries]) => [namespace, Object.keys(entries).length])).toEqual([
    ['common', 31],
    ['auth', 53],
    ['tabs', 5],
    ['base', 8],
    ['profile', 50],
    ['about', 13],
    ['screens', 5],
    ['notifs', 10],
    ['command', 7],
    ['messaging', 26],
    ['notifprefs', 13],
    ['tools', 362],
    ['equipment', 176],
    ['precision', 66],
    ['grouptrack', 120],
    ['games', 51],
    ['signup', 23],
    ['field', 31],
    ['forms', 6],
    ['sim', 167],
    ['telemetry', 38],
    ['signals', 98],
    ['emergency', 20],
  ]);
});

test.each([
  ['is empty', (text: string) => text === ''],
  ['begins or ends with a blank', (text: string) => text !== text.trim()],
  ['holds a double blank', (text: string, key: string) => text.includes('  ') && key !== 'tools.chrono_m_optical'],
  ['holds three dots for an ellipsis', (text: string) => text.includes('...')],
  [
    'breaks a line or marks bold outside the guide',
    (text: string, key: string) => /\n|\*/.test(text) && !GUIDE_BODY.test(key),
  ],
])('no text %s', (_, breaksRule) => {
  expect(texts.filter(({ key, text }) => breaksRule(text, key))).toEqual([]);
});

test('the guide has its paragraphs and bold spans', () => {
  const bodies = texts.filter(({ key }) => GUIDE_BODY.test(key)).map(({ text }) => text.split('\n\n'));
  const boldSpans = bodies.map((paragraphs) => paragraphs.map((part) => part.match(/\*\*[^*]+\*\*/g)?.length ?? 0));
  expect(boldSpans).toEqual([
    [0, 2, 1],
    [1, 1],
    [1, 1],
    [1, 2, 2],
    [1, 0],
  ]);
  for (const paragraph of bodies.flat()) expect(paragraph.replace(/\*\*[^*]+\*\*/g, '')).not.toMatch(/[\n*]/);
});

test('the placeholders that the screens fill', () => {
  const placeholders = texts.flatMap(({ key, text }) => {
    const found = text.match(/\{\w+\}|:(email|sec|min)\b/g);
    return found ? [`${key} ${found.join(' ')}`] : [];
  });
  expect(placeholders.sort()).toEqual([
    'auth.code_resend_in :sec',
    'auth.code_sent_to :email',
    'auth.password_short :min',
    'emergency.fallback_note {n} {m}',
    'equipment.history_entries_n {n}',
    'equipment.maint_due {n}',
    'equipment.receive_provenance {n}',
    'equipment.rounds_since {n}',
    'equipment.setup_derive_replaces {fps}',
    'equipment.setup_fps_from {fps} {mass}',
    'equipment.sight_zero_clear_confirm {m}',
    'equipment.sight_zeros_n {n} {total}',
    'games.rental_left {n}',
    'games.window_open_until {d}',
    'games.window_opens {d}',
    'grouptrack.consent_p1 {h}',
    'grouptrack.group_delete_body {name}',
    'grouptrack.kick_body {alias}',
    'signals.count {n}',
    'sim.zero_hold_hint {cant}',
    'tools.bat_max_current {x}',
    'tools.chrono_dist_range {min} {max}',
    'tools.chrono_inconsistent {n} {m}',
    'tools.chrono_m_optical {fps}',
    'tools.chrono_marker_print_label {mm}',
    'tools.chrono_marker_size {mm}',
    'tools.chrono_opt_current {off} {ref}',
    'tools.chrono_out_dropped {n}',
    'tools.chrono_samples_hint {min} {n} {min}',
    'tools.fps_derived_from {fps} {mass}',
    'tools.hop_drift {m}',
    'tools.hop_energy_rem {m}',
    'tools.hop_mem_stale {fps}',
    'tools.hop_recommended {pct}',
    'tools.hop_tip_elevate {deg} {m}',
    'tools.hop_tip_heavier_reaches {g} {m}',
    'tools.hop_tip_no_power {m} {j} {eff}',
    'tools.hop_tip_wind {cm} {side}',
    'tools.hop_tof {m}',
  ]);
});

// Common words inside other words ("goggles", "indoors") would bury the signal that a player searches in a hurry.
test.each([
  ['door', ['breacher', 'door', 'enter']],
  ['go', ['around', 'enter', 'go']],
  ['dog', ['dog']],
])('searching the hand signals for "%s" finds only %j', (query, expected) => {
  const found = Object.entries(en.signals).flatMap(([key, text]) => {
    const signal = /^sig_(\w+)_(title|desc)$/.exec(key);
    return signal && text.toLowerCase().includes(query) ? [signal[1]] : [];
  });
  expect([...new Set(found)]).toEqual(expected);
});
