/*
 * Checks the log bus by what reaches a sink: which events pass the level rules, how logged values
 * become messages, what is redacted and how long the kept lists grow. Each test builds its own bus
 * with a fixed clock and two sinks, and reads the events that the second one collected. The first
 * sink fails on every write and flush, so whatever arrives has also got past a failure.
 */
import { LogBus, type LogBusOptions, type LogEvent } from './logBus';

/**
 * A `config` in `options` replaces the default one whole, since the spread is shallow: the `sim`
 * levels are then gone too.
 */
function bus(options: Partial<LogBusOptions> = {}) {
  const events: LogEvent[] = [];
  const broken = {
    name: 'broken',
    write: () => {
      throw new Error('sink');
    },
    flush: () => Promise.reject(new Error('sink')),
  };
  const sink = { name: 'list', write: (event: LogEvent) => events.push(event), flush: jest.fn(async () => {}) };
  const log = new LogBus({
    sinks: [broken, sink],
    now: () => Date.UTC(2026, 0, 2, 3, 4, 5, 6),
    config: { minLevel: 'error', types: { sim: 'debug', 'sim.telemetry': 'info' } },
    ...options,
  });
  return { log, events, sink };
}

test('the longest matching prefix decides', () => {
  const { log, events } = bus();
  // `sim.telemetry` (info) beats the shorter `sim` (debug), so debug is held back here but passes
  // for `sim.fire`. `simulator` has no dot after `sim` and falls back to the minimum, error.
  log.debug('sim.telemetry.session');
  log.debug('sim.fire');
  log.info('sim.telemetry');
  log.trace('sim.fire');
  log.debug('simulator');
  log.warn('auth');
  log.error('auth');
  expect(events.map(({ type, level }) => `${type} ${level}`)).toEqual([
    'sim.fire debug',
    'sim.telemetry info',
    'auth error',
  ]);

  // With debug allowed, the same call now gives the fourth event. Once both prefixes are cleared
  // it meets the minimum, error, and is the fifth to be suppressed.
  log.setLevel('sim.telemetry', 'debug');
  log.debug('sim.telemetry.session');
  log.clearLevel('sim.telemetry');
  log.clearLevel('sim');
  log.debug('sim.telemetry.session');
  log.setMinLevel('warn');
  log.warn('auth');
  expect(events).toHaveLength(5);
  expect(log.stats()).toMatchObject({ emitted: 5, suppressed: 5, dropped: 0, sinks: ['broken', 'list'] });
});

const cyclic: Record<string, unknown> = {};
cyclic.self = cyclic;

test.each([
  ['text', 'text'],
  [{ a: [1] }, '{"a":[1]}'],
  [cyclic, '[object Object]'],
  [undefined, undefined],
  [{ password: 'hunter2', name: 'x' }, '{"password":"[redacted]","name":"x"}'],
  [new Error('GET /x?token=abc&lang=en failed'), 'GET /x?token=[redacted]&lang=en failed'],
  ['sent Authorization: Bearer abc.def', 'sent Authorization: Bearer [redacted]'],
])('%p is logged as %p', (value, message) => {
  const { log, events } = bus();
  log.error('x', value);
  expect(events[0].message).toBe(message);
  expect(events[0].stack !== undefined).toBe(value instanceof Error);
  expect(events[0].at).toBe('2026-01-02T03:04:05.006Z');
});

test('no secret reaches a sink or the trail, and a cyclic context costs only itself', () => {
  const { log, events } = bus();
  // The minimum, error, suppresses this info event, but the action still enters the trail and so
  // the breadcrumbs of the errors below.
  log.action('login', 'tapped', { userToken: 'abc', lat: 1 });
  log.error('x', 'failed', { deep: [{ Password: 'abc' }], lat: 1 });
  log.error('y', 'failed', cyclic);
  expect(JSON.stringify([events, log.trail(), log.recentEvents()])).not.toContain('abc');
  expect(events[0]).toMatchObject({ context: { deep: [{ Password: '[redacted]' }], lat: 1 } });
  expect(events[1]).toMatchObject({ message: 'failed', context: undefined });
});

test('errors carry the newest actions, oldest first; lists stay bounded', () => {
  const { log, events } = bus({ config: { minLevel: 'info', recent: 100, breadcrumbs: 50 } });
  // Trace is below the minimum, so none of the 60 becomes an event, yet the trail takes each and
  // ends with steps 11 to 60.
  for (let step = 1; step <= 60; step++) log.action('tap', `step ${step}`, undefined, 'trace');
  log.info('x');
  log.error('x');
  expect(events[0].breadcrumbs).toBeUndefined();
  expect(events[1].breadcrumbs?.map(({ message }) => message)).toEqual(
    Array.from({ length: 50 }, (_, index) => `step ${index + 11}`),
  );
  // 99 more infos make 101 events. The list of 100 has let go of the first, the info `x`, which
  // leaves the error as the oldest.
  for (let count = 3; count <= 101; count++) log.info(`event ${count}`);
  expect(log.stats()).toMatchObject({ emitted: 101, recent: 100, breadcrumbs: 50, byLevel: { info: 100, error: 1 } });
  expect(log.recentEvents()[0]).toMatchObject({ level: 'error' });
});

test('benign events are dropped first, and a failing sink does not stop the next', async () => {
  const { log, events, sink } = bus({ benign: ({ err }) => err === 'offline' });
  log.error('x', 'offline');
  log.error('x', 'real');
  expect(events.map(({ message }) => message)).toEqual(['real']);
  expect(log.stats()).toMatchObject({ dropped: 1, emitted: 1 });
  await log.flush();
  expect(sink.flush).toHaveBeenCalled();
});
