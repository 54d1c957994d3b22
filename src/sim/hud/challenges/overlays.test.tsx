/** @jest-environment jsdom */
import { act } from 'react';
import { press, render, settle, shownText } from '#/app/testing/render';
import { audio } from '#/sim/audio/bus';
import { startChallenge } from '#/sim/challenges/attempt';
import { headshotStore } from '#/sim/challenges/attemptStore';
import { level, packOf, rawLevel } from '#/sim/challenges/testing/levels';
import { setActiveWeapon } from '#/sim/engine/loadout';
import { openShootingSim } from '#/sim/engine/session';
import { setScoped } from '#/sim/engine/sight/scope';
import { simRestored } from '#/sim/engine/startup';
import { SimSurface } from '#/sim/hud/SimSurface';
import { installedStore } from '#/sim/packs/installed';
import { HeadshotFlash } from './flashes';
import { ScenariosPanel } from './ScenariosPanel';

// The replacement resolves to null, so the real heading capture does not run in these tests.
jest.mock('#/sim/engine/headingCapture', () => ({ captureHeading: async () => null }));

test('leaving an attempt through the scope shows the launcher, also to the owner of a scoped replica', async () => {
  // Without an argument, mockImplementation makes preload do nothing, so the test loads no sounds.
  jest.spyOn(audio, 'preload').mockImplementation();
  // Awaited before the first render, so the startup work behind this promise cannot land in the
  // middle of the steps below.
  await simRestored;
  await render(<SimSurface />);
  await settle(openShootingSim);
  await settle(() => setActiveWeapon('snipper'));
  await settle(() => startChallenge(level(100)));
  // Raised after the attempt has started, so the button below is pressed with the scope up.
  await settle(() => setScoped(true));
  await press('CHALLENGES');
  expect(shownText()).toContain('BALLOONS');
});

test('the headshot word stays for a second after the latest one', async () => {
  // Set before rendering, so the component takes 3 as already told and the first look finds no
  // word.
  headshotStore.set(3);
  await render(<HeadshotFlash />);
  // Must come before the count of 4, whose timeout would otherwise run on the real clock.
  jest.useFakeTimers();
  const after = (ms: number) => {
    act(() => jest.advanceTimersByTime(ms));
    return shownText();
  };
  const seen = [after(0)];
  // The 5 arrives 400 ms after the 4 and restarts the second.
  for (const count of [4, 5]) {
    act(() => headshotStore.set(count));
    seen.push(after(400));
  }
  // These looks fall 999 and 1000 ms after the 5. The first is also 1399 ms after the 4, so the
  // word is there only if the timer was restarted.
  seen.push(after(599), after(1));
  // Restored before the expectation, so a failure does not leave fake timers to the next test.
  jest.useRealTimers();
  expect(seen).toEqual(['', 'HEADSHOT', 'HEADSHOT', 'HEADSHOT', '']);
});

test('a level that lacks its distances keeps its row, and does not start', async () => {
  const onPlay = jest.fn();
  // The faulty level comes first, so the good one must still be numbered 02.
  installedStore.set([packOf('Yard', rawLevel({ id: 'faulty', distMax: undefined }), rawLevel())]);
  await render(<ScenariosPanel prefs={new Map()} onPlay={onPlay} />);
  await press('Yard2 scenarios · v1›');
  await press('01Scenario 01');
  await press('02Scenario 0220 m★★★');
  // Comparing the whole list of calls also catches a start from the faulty row, and the id shows
  // the pack's prefix.
  expect(onPlay.mock.calls).toEqual([[expect.objectContaining({ id: 'Yard/own' })]]);
});
