/** @jest-environment jsdom */
import { button, currentRoute, press, renderScreen, settle, shownText } from '#/app/testing/render';
import { getActiveGroup } from '#/grouptrack/session/activeGroup';
import { createGroup, end, joinGroup } from '#/grouptrack/session/manager';
import { RelayPool } from '#/grouptrack/session/relayPool';
import { activeResumable, record } from '#/grouptrack/session/sessionStore';
import { actAsPhone } from '#/grouptrack/session/testing/phone';
import { nowSec } from '#/grouptrack/tracks/time';
import { backgroundLocation } from '#/platform/sensors/backgroundLocation';
import { location } from '#/platform/sensors/location';
import { links } from '#/platform/sharing/links';
import { batterySaver } from '#/platform/system/batterySaver';
import { GroupConsent } from './GroupConsent';
import { GroupGps } from './GroupGps';
import { GroupLive } from './GroupLive';

jest.mock('#/grouptrack/map/TacticalMap', () => ({ TacticalMap: () => null }));

const START = 'I UNDERSTAND — START SHARING';

let phone: ReturnType<typeof actAsPhone>;

beforeEach(() => {
  phone = actAsPhone();
  jest.spyOn(RelayPool.prototype, 'subscribe').mockReturnValue(() => {});
  jest.spyOn(RelayPool.prototype, 'publish').mockResolvedValue(true);
});

test('on a phone, sharing starts only with background location and after the battery dialog', async () => {
  const allowsAlways = (allowed: boolean) => {
    jest.spyOn(backgroundLocation, 'hasPermission').mockResolvedValue(allowed);
    jest.spyOn(backgroundLocation, 'requestPermission').mockResolvedValue(allowed);
  };
  const appSettings = jest.spyOn(links, 'openAppSettings').mockResolvedValue();
  const exemption = jest.spyOn(batterySaver, 'askForExemption').mockResolvedValue(true);
  const batteryList = jest.spyOn(batterySaver, 'openSettings').mockResolvedValue();
  allowsAlways(false);
  await renderScreen('GroupConsent', GroupConsent, { params: { mode: 'create' }, user: { name: '' } });
  expect(shownText()).toContain('You will appear as: OP');

  jest.spyOn(location, 'requestPermission').mockResolvedValueOnce(false);
  await press('ALLOW ALL THE TIME');
  expect(shownText()).toContain('Location permission is needed');
  await press('ALLOW ALL THE TIME');
  expect(appSettings).toHaveBeenCalledTimes(1);

  allowsAlways(true);
  const isPrecise = jest.spyOn(location, 'isPrecise').mockResolvedValue(false);
  jest.spyOn(location, 'hasPermission').mockResolvedValueOnce(false);
  await press('ALLOW ALL THE TIME');
  expect(shownText()).toContain('Allow the precise one to start');
  expect(appSettings).toHaveBeenCalledTimes(1);
  await press('ALLOW ALL THE TIME');
  expect(appSettings).toHaveBeenCalledTimes(2);
  isPrecise.mockResolvedValue(true);
  await press('ALLOW ALL THE TIME');
  expect(button(START).getAttribute('aria-disabled')).toBe('true');

  await press('ALLOW IN BACKGROUND');
  await press('✓ ALLOWED · REVIEW');
  expect([exemption.mock.calls.length, batteryList.mock.calls.length]).toEqual([1, 1]);

  isPrecise.mockResolvedValueOnce(false);
  await press(START);
  expect(shownText()).toContain('Allow the precise one to start');
  await press('ALLOW ALL THE TIME');
  allowsAlways(false);
  await press(START);
  expect(shownText()).toContain('Background location is off');
  expect(getActiveGroup()).toBeNull();
});

test('a stored group whose hours are over or whose key is gone ends quietly', async () => {
  const row = { created_at: 1, last_active_at: 1, owner_pubkey: 'o', my_pubkey: 'o', alias: '', relays: [] };
  const running = { ...row, status: 'active', recording: false } as const;
  await record({ ...running, group_id: 'ab', role: 'owner', name: 'N', expires_at: 9e9 });
  await record({ ...running, group_id: 'ac', role: 'member', name: 'Old', expires_at: 2 });
  await renderScreen('GroupGps', GroupGps);
  expect(shownText()).toMatch(/Owner · active.*Member · ended/);
  await press('BACK TO THE GROUPN');
  expect(shownText()).toMatch(/CREATE GROUP.*Owner · ended/);
});

const invite = { v: 1, groupId: 'cd', ownerPubkey: 'o', name: 'North', exp: 0, rec: false, relays: [] };

test('the live screen says so when the phone no longer knows where it is', async () => {
  await joinGroup(invite, 'Rook');
  await renderScreen('GroupLive', GroupLive);
  const statusAfter = async (fixAgeSec: number) => {
    const place = { latitude: 40, longitude: 3, altitude: null, accuracy: 5 };
    await settle(async () => phone.moveTo({ ...place, at: Date.now() - fixAgeSec * 1000 }));
    return shownText().match(/TRANSMITTING[^\d]*/)?.[0];
  };
  expect([await statusAfter(0), await statusAfter(90)]).toEqual(['TRANSMITTING', 'TRANSMITTING · waiting for GPS']);
  await settle(end);
});

test('a member who leaves is not told that the owner ended the group', async () => {
  await joinGroup(invite, 'Rook');
  await renderScreen('GroupLive', GroupLive);
  expect(shownText()).toContain('TRANSMITTING · waiting for GPS');
  await press('LEAVE');
  await press('LEAVE', 1);
  await settle();
  expect(getActiveGroup()).toBeNull();
  expect([currentRoute()?.name, shownText()]).toEqual(['Tabs', '']);
});

test('a finalised group cannot be resumed, even if the app is closed before a relay answers', async () => {
  await createGroup({ name: 'North', alias: 'Dana' });
  await renderScreen('GroupLive', GroupLive);
  const answers: ((accepted: boolean) => void)[] = [];
  jest.spyOn(RelayPool.prototype, 'publish').mockReturnValue(new Promise((resolve) => answers.push(resolve)));
  await press('FINALISE');
  await press('FINALISE', 1);
  await settle();
  expect(await activeResumable(nowSec())).toBeNull();
  answers[0](true);
});
