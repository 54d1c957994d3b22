import { type Event, finalizeEvent } from 'nostr-tools/pure';
import { WebSocket } from 'ws';
import { buildControlEvent, buildLocationEvent } from '#/grouptrack/protocol/events';
import type { GroupInvite } from '#/grouptrack/protocol/invite';
import { clearSessionKey, loadKicked, loadSessionKey, newGroupId, newSessionKey } from '#/grouptrack/protocol/keys';
import { nowSec } from '#/grouptrack/tracks/time';
import { pointsFor } from '#/grouptrack/tracks/trackStore';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import type { Position } from '#/platform/sensors/contract';
import { location } from '#/platform/sensors/location';
import { secureStorage } from '#/platform/storage/secureStorage';
import { showAlert } from '#/platform/view/alert';
import { type RelayServer, startRelay } from '../../../server/relay/relay';
import { activeGroup, getActiveGroup, LAST_WORDS } from './activeGroup';
import { runGroupTask, stopGroupBackground } from './backgroundTask';
import { pingIntervalSec } from './feed';
import { repeatLastWords } from './lastWords';
import {
  clearEndedGroups,
  createGroup,
  end,
  endEveryGroup,
  joinGroup,
  removeGroup,
  resumeGroup,
  setRecording,
} from './manager';
import { RelayPool } from './relayPool';
import * as sessionStore from './sessionStore';
import { tellUntoldEnd } from './tellEnd';
import { actAsPhone } from './testing/phone';

// Whole sessions against a real relay.

Object.assign(globalThis, { WebSocket });

jest.mock('#/platform/view/alert', () => ({ showAlert: jest.fn() }));

let relay: RelayServer;
let phone: ReturnType<typeof actAsPhone>;

beforeEach(async () => {
  jest.mocked(showAlert).mockClear();
  relay = await startRelay();
  phone = actAsPhone();
});

afterEach(async () => {
  jest.useRealTimers();
  jest.restoreAllMocks();
  await end();
  await relay.close();
});

async function until(condition: () => unknown): Promise<void> {
  const deadline = performance.now() + 20_000;
  while (!(await condition())) {
    if (performance.now() > deadline) throw new Error(`Waited in vain for ${condition}`);
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}

const fix = (latitude: number, agoSec = 0): Position => ({
  ...{ latitude, longitude: 3, altitude: null, accuracy: 5 },
  at: Date.now() - agoSec * 1000,
});

const atRelay = (kind: number) => relay.events().find((event) => event.kind === kind);
const alerts = () => jest.mocked(showAlert).mock.calls.map(([title]) => title);
const storedDescriptor = () => secureStorage.get('halvorex.grouptrack.bg');
const aliases = () =>
  getActiveGroup()
    ?.feed.snapshot()
    .members.map(({ alias }) => alias) ?? [];

async function create(record = false) {
  const group = await createGroup({ name: 'North', alias: 'Dana', record, relays: [relay.url] });
  await until(phone.taskRuns);
  return { ...group, groupId: group.invite.groupId };
}

/** Another phone of the group. */
async function peer(alias: string, groupId: string) {
  const { sk, pubkey } = await newSessionKey();
  const group = { groupId, expiresAt: nowSec() + 600 };
  const location = (lat: number, t = nowSec()) =>
    buildLocationEvent(sk, { ...group, alias, role: 'member', payload: { lat, lon: 3, t } });
  const control = (fields: Partial<Parameters<typeof buildControlEvent>[1]>) =>
    buildControlEvent(sk, { ...group, status: 'active', name: '', recording: false, ...fields });
  const invite: GroupInvite = { v: 1, groupId, ownerPubkey: pubkey, name: 'N', exp: 0, rec: true, relays: [relay.url] };
  return { pubkey, location, control, invite };
}

/** Leaves what outlives the app's process on a phone: the storage and the registered task. */
async function killApp(): Promise<void> {
  const descriptor = await storedDescriptor();
  const silenced = jest.spyOn(RelayPool.prototype, 'publish').mockResolvedValue(true);
  await getActiveGroup()?.feed.stop();
  await stopGroupBackground();
  silenced.mockRestore();
  activeGroup.set(null);
  await secureStorage.set('halvorex.grouptrack.bg', descriptor ?? '');
  await backgroundLocation.start('', { intervalMs: 0, notification: { title: '', body: '', color: '' } });
}

test('a larger group pings more rarely', () => {
  expect([0, 49, 50, 149, 150, 200].map(pingIntervalSec)).toEqual([15, 15, 30, 45, 60, 60]);
});

describe('the feed', () => {
  test('runs without a relay, and one that starts late learns of a removal made meanwhile', async () => {
    relay.stop();
    const { feed, groupId } = await create(true);
    expect(feed.snapshot()).toMatchObject({ status: 'active', connected: false, self: null });
    const [rook, wolf] = [await peer('Rook', groupId), await peer('Wolf', groupId)];
    await feed.kick(rook.pubkey);
    await feed.kick(rook.pubkey);
    expect(await loadKicked(groupId)).toEqual([rook.pubkey]);

    relay.start();
    await until(() => atRelay(30421));
    expect(atRelay(30421)?.tags.slice(5)).toEqual([['p', rook.pubkey, '', 'kicked']]);
    await relay.inject(rook.location(40));
    await relay.inject(wolf.location(40));
    await until(() => aliases().length > 0);
    expect(aliases()).toEqual(['Wolf']);
    await end();
    expect((await pointsFor(groupId)).map(({ alias }) => alias)).toEqual(['Wolf']);
  });

  test('announces a removal again that every relay has refused, even if one takes the removal before it late', async () => {
    jest.useFakeTimers(timersOnly);
    const { feed } = await create();
    let answerFirst = (_accepted: boolean) => {};
    const late = new Promise<boolean>((resolve) => {
      answerFirst = resolve;
    });
    const publishing = jest
      .spyOn(RelayPool.prototype, 'publish')
      .mockReturnValueOnce(late)
      .mockResolvedValueOnce(false);
    const first = feed.kick('ab');
    await until(() => publishing.mock.calls.length === 1);
    await feed.kick('cd');
    answerFirst(true);
    await first;
    jest.advanceTimersByTime(15_000);
    await until(() => atRelay(30421)?.tags.some(([, pubkey]) => pubkey === 'cd'));
  });

  test('ignores an older control event, and one of another group, but stops on a removal', async () => {
    const owner = await peer('Owner', await newGroupId());
    const { feed } = await joinGroup(owner.invite, 'Rook');
    const older = owner.control({ status: 'closed' });
    await relay.inject(owner.control({ name: 'Renamed' }));
    await until(() => feed.snapshot().groupName === 'Renamed');
    for (const event of [older, owner.control({ status: 'closed', groupId: 'ff' }), owner.location(40)]) {
      await relay.inject(event);
    }
    await until(() => aliases().length > 0);
    expect(feed.snapshot().status).toBe('active');

    await relay.inject(owner.control({ kicked: [atRelay(30420)?.pubkey ?? ''] }));
    await until(() => feed.snapshot().status !== 'active');
    await feed.stop();
    expect([feed.snapshot().status, phone.isWatched(), phone.taskRuns()]).toEqual(['kicked', false, false]);
    expect(atRelay(30420)?.tags).toContainEqual(['bye']);
  });

  test('keeps the newer position when a relay replays an older one', async () => {
    const { feed, groupId } = await create();
    const [rook, wolf] = [await peer('Rook', groupId), await peer('Wolf', groupId)];
    const older = rook.location(40);
    await relay.inject(rook.location(41));
    await until(() => aliases().length === 1);
    // The newest arrival is verified first, so the replay has had its turn when Wolf shows.
    await Promise.all([relay.inject(wolf.location(50)), relay.inject(older)]);
    await until(() => aliases().length === 2);
    expect(feed.snapshot().members.map(({ lat }) => lat)).toEqual([41, 50]);
  });

  test('passes nobody off as fresh whom a phone saw before it slept', async () => {
    const { feed, groupId } = await create();
    await relay.inject((await peer('Rook', groupId)).location(40));
    await until(() => aliases().length > 0);
    const shown: number[] = [];
    feed.subscribe(({ members }) => shown.push(members.length));
    phone.setInFront(false);
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 600_000);
    phone.setInFront(true);
    expect(shown).toEqual([1, 0]);
  });

  test('announces nobody to a group that turns out closed while it starts', async () => {
    const owner = await peer('Owner', await newGroupId());
    jest.spyOn(location, 'requestPermission').mockImplementation(async () => {
      await until(async () => {
        await relay.inject(owner.control({ expiresAt: nowSec() - 1 }));
        return getActiveGroup()?.feed.snapshot().status === 'expired';
      });
      return true;
    });
    const { feed } = await joinGroup(owner.invite, 'Rook');
    expect(feed.snapshot().status).toBe('expired');
    await feed.stop();
    expect(phone.isWatched()).toBe(false);
    expect(atRelay(30420)?.tags).toContainEqual(['bye']);
  });
});

describe('the manager', () => {
  test.each([0, 9e15])('a joined session ends within three hours, when the invite says %d', async (exp) => {
    const { invite } = await peer('Owner', await newGroupId());
    const group = await joinGroup({ ...invite, exp }, 'Rook');
    expect(group.invite.exp).toBeGreaterThan(nowSec() + 3 * 3600 - 60);
    expect(group.invite.exp).toBeLessThanOrEqual(nowSec() + 3 * 3600);
  });

  test('a running group allows no second one and is not deleted; an ended one goes with its recording', async () => {
    const { groupId } = await create(true);
    phone.moveTo(fix(40));
    await expect(create()).rejects.toThrow('group_active');
    await expect(removeGroup(groupId)).rejects.toThrow('group_active');
    await end();
    expect(await pointsFor(groupId)).toHaveLength(1);
    await clearEndedGroups();
    expect([await sessionStore.get(groupId), await pointsFor(groupId)]).toEqual([null, []]);
  });

  test('an end leaves nothing behind, even if it comes during the start and the recorder fails', async () => {
    const starting = createGroup({ name: 'North', alias: 'Dana', relays: [relay.url] });
    const ending = end();
    const { invite, recorder } = await starting;
    jest.spyOn(recorder, 'stop').mockRejectedValue(new Error('Disk full'));
    await expect(ending).rejects.toThrow('Disk full');

    expect([getActiveGroup(), await loadSessionKey(invite.groupId), await storedDescriptor()]).toEqual([
      null,
      null,
      null,
    ]);
    expect([phone.taskRuns(), phone.isWatched()]).toEqual([false, false]);
    expect((await sessionStore.get(invite.groupId))?.status).toBe('ended');
  });
});

/**
 * Also for a test that publishes on a connection that was just cut: the library leaves the timer for the answer
 * running, to no effect, and a real one would keep Jest from ending.
 */
const timersOnly: Parameters<typeof jest.useFakeTimers>[0] = {
  advanceTimers: true,
  doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'],
};

describe('no position is shared any more', () => {
  const ownEvent = () => relay.events().find(({ kind }) => kind === 30420);

  /** Gives a function that tells the positions sent since, whatever the relay made of them. */
  function tapTheWire() {
    const send = jest.spyOn(WebSocket.prototype, 'send');
    return () => send.mock.calls.map(([text]) => String(text)).filter((text) => text.includes('lat'));
  }

  async function publish(event: Event): Promise<void> {
    const pool = new RelayPool([relay.url]);
    expect(await pool.publish(event)).toBe(true);
    pool.close();
  }

  test.each([
    ['removed', 'runs'],
    ['removed', 'was killed'],
    ['closed', 'was killed'],
  ])('from a pocket that finds itself %s when the signal is back, and the app %s', async (news, app) => {
    jest.useFakeTimers(timersOnly);
    const owner = await peer('Owner', await newGroupId());
    const { feed } = await joinGroup(owner.invite, 'Rook');
    await until(phone.taskRuns);
    phone.setInFront(false);
    const pubkey = ownEvent()?.pubkey ?? '';
    if (app === 'was killed') await killApp();
    relay.stop();
    await runGroupTask({ positions: [fix(40)] });
    relay.start();
    const positionsSent = tapTheWire();
    await publish(owner.control(news === 'removed' ? { kicked: [pubkey] } : { status: 'closed' }));

    await runGroupTask({ positions: [fix(41)] });
    await until(() => ownEvent()?.tags.some(([name]) => name === 'bye'));
    if (app === 'runs') expect(feed.snapshot().status).toBe('kicked');
    expect(alerts()).toEqual([]);
    phone.setInFront(true);
    phone.setInFront(false);
    await tellUntoldEnd();
    await runGroupTask({ positions: [fix(42)] });
    expect([positionsSent(), phone.taskRuns(), await storedDescriptor()]).toEqual([[], false, null]);
    expect(alerts()).toEqual([news === 'removed' ? 'REMOVED' : 'GROUP FINALISED']);
    await until(async () => (await sessionStore.get(owner.invite.groupId))?.status === 'ended');
  });

  test('with a group whose end is already on the relay', async () => {
    const owner = await peer('Owner', await newGroupId());
    await publish(owner.control({ status: 'closed' }));
    const positionsSent = tapTheWire();
    jest.spyOn(location, 'watch').mockImplementation(async (_pace, listener) => {
      listener(fix(40));
      return () => {};
    });
    const { feed } = await joinGroup(owner.invite, 'Rook');
    await until(() => feed.snapshot().status === 'closed');
    await feed.stop();
    expect([positionsSent(), phone.taskRuns()]).toEqual([[], false]);
  });

  test('by a delivery that is being read as the feed stops', async () => {
    const { feed } = await create();
    phone.setInFront(false);
    const publishing = jest.spyOn(RelayPool.prototype, 'publish');
    await Promise.all([runGroupTask({ positions: [fix(40)] }), feed.stop()]);
    expect(publishing.mock.calls.map(([event]) => event.content)).toEqual(['']);
  });

  test('after a sign-out without signal, of a group that was not resumed', async () => {
    jest.useFakeTimers(timersOnly);
    const { groupId } = await create();
    await killApp();
    relay.stop();
    await endEveryGroup();
    relay.start();
    jest.advanceTimersByTime(10_000);
    expect([phone.taskRuns(), await storedDescriptor(), await loadSessionKey(groupId)]).toEqual([false, null, null]);
    expect(await sessionStore.activeResumable(nowSec())).toBeNull();
    await until(() => ownEvent()?.tags.some(([name]) => name === 'bye'));
  });

  test('of a group that is resumed when its hours have just passed', async () => {
    const { groupId, invite } = await create();
    await killApp();
    const row = await sessionStore.get(groupId);
    jest.spyOn(Date, 'now').mockReturnValue(invite.exp * 1000);
    const publishing = jest.spyOn(RelayPool.prototype, 'publish');
    if (row) await resumeGroup(row);
    await until(() => !getActiveGroup());
    expect(publishing.mock.calls.map(([{ tags }]) => tags.some(([name]) => name === 'bye'))).toEqual([true]);
    expect([phone.isWatched(), alerts()]).toEqual([false, ['TIME IS UP']]);
  });

  test('of a group that cannot be resumed', async () => {
    const { groupId } = await create();
    await killApp();
    await clearSessionKey(groupId);
    const row = await sessionStore.get(groupId);
    expect([row && (await resumeGroup(row)), phone.taskRuns()]).toEqual([null, false]);
  });

  test('by an owner whose app was killed while it finalised the group', async () => {
    const { groupId } = await create();
    const key = await loadSessionKey(groupId);
    const closing = { groupId, expiresAt: nowSec() + 600, name: '', recording: false, status: 'closed' } as const;
    await killApp();
    if (key) await publish(buildControlEvent(key.sk, closing));
    const row = await sessionStore.get(groupId);
    if (row) await resumeGroup(row);
    await until(() => !getActiveGroup());
    expect([phone.taskRuns(), alerts()]).toEqual([false, []]);
    expect(atRelay(30421)?.tags).toContainEqual(['status', 'closed']);
  });

  test('by anyone, when the owner finalised after a restart before which the clock was ahead', async () => {
    const { feed, groupId } = await create();
    const key = await loadSessionKey(groupId);
    const before = {
      kind: 30421,
      created_at: nowSec() + 240,
      tags: [
        ['d', groupId],
        ['name', 'South'],
      ],
      content: '',
    };
    if (key) await publish(finalizeEvent(before, key.sk));
    await until(() => feed.snapshot().groupName === 'South');
    await feed.closeGroup();
    expect(atRelay(30421)?.tags).toContainEqual(['status', 'closed']);
  });

  test('by anyone, when the owner finalises over a bad line and closes the app before a relay answers', async () => {
    const { feed } = await create();
    let answer = (_accepted: boolean) => {};
    const answered = new Promise<boolean>((resolve) => {
      answer = resolve;
    });
    jest.spyOn(RelayPool.prototype, 'publish').mockReturnValue(answered);
    const closing = feed.closeGroup();
    await until(async () => (await secureStorage.get(LAST_WORDS))?.includes('closed')).finally(() => answer(true));
    await closing;
    expect(await secureStorage.get(LAST_WORDS)).toBeNull();
  });

  test.each(['stays open', 'is closed'])(
    'by anyone, when the owner finalised without signal and the app %s',
    async (app) => {
      jest.useFakeTimers(timersOnly);
      const { feed } = await create();
      relay.stop();
      await feed.closeGroup();
      await end();
      relay.start();
      if (app === 'stays open') jest.advanceTimersByTime(10_000);
      else {
        jest.clearAllTimers();
        void repeatLastWords();
      }
      await until(() => atRelay(30421) && ownEvent()?.tags.some(([name]) => name === 'bye'));
      await until(async () => (await secureStorage.get(LAST_WORDS)) === null);
      expect(atRelay(30421)?.tags).toContainEqual(['status', 'closed']);
      expect(alerts()).toEqual([]);
    },
  );
});

describe('the background task', () => {
  const publishedLat = () => JSON.parse(atRelay(30420)?.content || '{}').lat;
  const recorded = async (groupId: string) =>
    (await pointsFor(groupId)).map(({ alias, lat }) => `${alias} ${lat}`).sort();

  /** Sends the event until the task's own connection, which opens by itself, has recorded it. */
  const overhear = (event: Event, groupId: string) =>
    until(async () => {
      await relay.inject(event);
      return (await pointsFor(groupId)).some(({ pubkey }) => pubkey === event.pubkey);
    });

  test('publishes the last of the delivered positions, only from the background', async () => {
    jest.useFakeTimers(timersOnly);
    const { groupId } = await create();
    expect(backgroundLocation.start).toHaveBeenCalledWith('halvorex-grouptrack-bg', {
      intervalMs: 30_000,
      notification: { title: 'Halvorex', body: 'Sharing live position', color: '#57f08a' },
    });
    await runGroupTask({ positions: [fix(40)] });
    expect(publishedLat()).toBeUndefined();

    phone.setInFront(false);
    await runGroupTask({ positions: [fix(41, 20), fix(42, 10), fix(43)] });
    expect(publishedLat()).toBe(43);
    expect(atRelay(30420)?.tags).toContainEqual(['role', 'owner']);
    expect(await recorded(groupId)).toEqual([]);
    expect(getActiveGroup()?.feed.snapshot().self?.lat).toBe(43);

    // No timer would open the connection again.
    relay.stop();
    await runGroupTask({ positions: [fix(44)] });
    relay.start();
    await runGroupTask({ positions: [fix(45)] });
    expect(publishedLat()).toBe(45);
  });

  test('records for a member who switched that on, and the count goes on from there', async () => {
    const groupId = await newGroupId();
    const owner = await peer('Owner', groupId);
    const { recorder } = await joinGroup(owner.invite, 'Rook');
    await setRecording(true);
    phone.moveTo(fix(40, 100));

    phone.setInFront(false);
    await runGroupTask({ positions: [fix(41)] });
    // A peer that gives no time is recorded with its event's.
    await overhear(owner.location(50, 0), groupId);
    expect(await recorded(groupId)).toEqual(['Owner 50', 'Rook 41']);
    expect((await pointsFor(groupId))[0].t).toBeGreaterThan(nowSec() - 60);
    expect(aliases()).toEqual([]);

    let points = 0;
    recorder.subscribe((stats) => {
      points = stats.points;
    });
    phone.setInFront(true);
    await until(() => aliases().length > 0 && points >= 3);
    await end();
    expect(await recorded(groupId)).toEqual(['Owner 50', 'Rook 40', 'Rook 41']);
    expect((await sessionStore.get(groupId))?.recording).toBe(true);
  });

  test('is started, and the group stored, before any relay has answered', async () => {
    let answer = (_accepted: boolean) => {};
    jest.spyOn(RelayPool.prototype, 'publish').mockReturnValue(
      new Promise((resolve) => {
        answer = resolve;
      }),
    );
    const creating = create();
    await until(phone.taskRuns).finally(() => answer(false));
    expect(await sessionStore.get(getActiveGroup()?.invite.groupId ?? '')).not.toBeNull();
    await creating;
  });

  test('stops itself once the session has expired', async () => {
    const { invite } = await create();
    phone.setInFront(false);
    jest.spyOn(Date, 'now').mockReturnValue(invite.exp * 1000);
    await runGroupTask({ positions: [fix(40)] });
    expect([phone.taskRuns(), await storedDescriptor(), phone.isWatched()]).toEqual([false, null, true]);
    phone.setInFront(true);
    await setRecording(false);
    expect(backgroundLocation.start).toHaveBeenCalledTimes(1);
  });

  test('ends a group whose hours are over for an app that was killed, and its player is told', async () => {
    const { groupId, invite } = await create();
    await killApp();
    phone.setInFront(false);
    jest.spyOn(Date, 'now').mockReturnValue(invite.exp * 1000);
    await runGroupTask({ positions: [fix(40)] });
    expect([phone.taskRuns(), (await sessionStore.get(groupId))?.status, alerts()]).toEqual([false, 'ended', []]);
    await tellUntoldEnd();
    await tellUntoldEnd();
    expect(alerts()).toEqual(['TIME IS UP']);
  });

  test('is started anew when the app goes back to a group that it was killed in', async () => {
    const { groupId } = await create();
    await killApp();
    jest.mocked(backgroundLocation.start).mockClear();
    const row = await sessionStore.get(groupId);
    if (row) await resumeGroup(row);
    expect(backgroundLocation.start).toHaveBeenCalledTimes(1);
  });

  test('is started anew once there is a position, if the location was off before', async () => {
    jest.mocked(backgroundLocation.start).mockResolvedValueOnce(false);
    await createGroup({ name: 'North', alias: 'Dana', relays: [relay.url] });
    expect(backgroundLocation.start).toHaveBeenCalledTimes(1);
    phone.moveTo(fix(40));
    await until(phone.taskRuns);
    expect(backgroundLocation.start).toHaveBeenCalledTimes(2);
  });

  test('works in an app that was started for it alone', async () => {
    const { skHex, pubkey } = await newSessionKey();
    const descriptor = { groupId: 'ab', skHex, pubkey, alias: 'Rook', relays: [relay.url], expiresAt: nowSec() + 60 };
    const more = { isOwner: false, recording: true, notifTitle: '', notifBody: '' };
    await secureStorage.set('halvorex.grouptrack.bg', JSON.stringify({ ...descriptor, ...more }));
    phone.setInFront(false);
    await runGroupTask({ positions: [fix(40)] });
    expect([atRelay(30420)?.pubkey, publishedLat(), await recorded('ab')]).toEqual([pubkey, 40, ['Rook 40']]);
    phone.setInFront(true);
    await runGroupTask({ positions: [fix(41)] });
    expect(publishedLat()).toBe(41);
    await stopGroupBackground();
  });
});

test('the banner follows each position: whether a relay has taken it', async () => {
  jest.useFakeTimers(timersOnly);
  const { feed } = await create();
  const connected = [feed.snapshot().connected];
  jest.spyOn(RelayPool.prototype, 'publish').mockResolvedValueOnce(false).mockResolvedValue(true);
  for (let ping = 0; ping < 2; ping++) {
    await jest.advanceTimersByTimeAsync(15_000);
    connected.push(feed.snapshot().connected);
  }
  expect(connected).toEqual([true, false, true]);
});

test('a group ends by itself when its hours are over, and sends no position from then on', async () => {
  jest.useFakeTimers(timersOnly);
  const { feed, invite } = await create();
  const publishing = jest.spyOn(RelayPool.prototype, 'publish').mockResolvedValue(true);
  for (const lat of [40, 41]) phone.moveTo(fix(lat));
  jest.advanceTimersByTime(15_000);
  jest.setSystemTime(invite.exp * 1000);
  jest.advanceTimersByTime(15_000);
  await feed.stop();
  expect(publishing.mock.calls.map(([event]) => JSON.parse(event.content || '{}').lat)).toEqual([40, 41, undefined]);
  expect([phone.taskRuns(), phone.isWatched(), alerts()]).toEqual([false, false, ['TIME IS UP']]);
});
