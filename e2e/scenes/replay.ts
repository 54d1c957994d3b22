/*
 * Feeds made-up group recordings to the app and shows their list, the replay on the map and the
 * case of a group without tracks. The games come from a generator with a fixed start, so they lie
 * at the same moment in each run.
 */
import { playGame } from '../../scripts/samples/tracks/game';
import { button, openRoute } from '../app';
import { addRecording, mapOf } from '../recording';
import type { Scene } from '../scene';

/**
 * Date.parse gives milliseconds, while the tracks count in seconds.
 */
const MORNING = Date.parse('2026-12-26T09:30:00Z') / 1000;
const squad = () => playGame({ members: 5, minutes: 65, startT: MORNING, stepSec: 15 });

export const scenes: Scene[] = [
  {
    name: 'GroupTracks-recordings',
    from: 'guest',
    async show(page, { picture }) {
      // An unnamed recording from 6 days earlier, 518,400 seconds, gives the list a second and
      // older entry.
      await addRecording(page, '', playGame({ members: 2, minutes: 20, startT: MORNING - 6 * 86_400, stepSec: 15 }));
      await addRecording(page, 'Pine Ridge', squad());
      await button(page, /Pine Ridge/).click();
      await picture('open');
      await button(page, 'DELETE').scrollIntoViewIfNeeded();
      await picture('actions');
      await button(page, 'DELETE').click();
    },
  },
  {
    name: 'GroupTrackMap-replay',
    from: 'guest',
    async show(page, { picture }) {
      const flip = (name: string) => page.getByRole('switch', { name }).click();
      await addRecording(page, 'Pine Ridge', squad());
      await button(page, /Pine Ridge/).click();
      await button(page, 'VIEW PATH').click();
      // The labels are drawn by the map itself, so their arrival shows that the tracks have been
      // laid out.
      await mapOf(page).locator('.stop-label').first().waitFor();
      await picture('opened');
      for (const name of ['STOPS', 'CROSS', 'HEAT', '▤']) await flip(name);
      await picture('overlays');
      await page.getByRole('slider').click();
      await picture('paused');
      await button(page, 'Back to the start').click();
      await button(page, /OPERATORS/).click();
      await button(page, /Wolf/).click();
      // STOPS and CROSS are flipped a second time, which returns them to their first state. HEAT
      // and ▤ stay as the loop above left them.
      for (const name of ['STOPS', 'CROSS', 'SPEED']) await flip(name);
      await picture('isolated');
      await button(page, /OPERATORS/).click();
    },
  },
  {
    name: 'GroupTrackMap-empty',
    from: 'guest',
    show: (page) => openRoute(page, 'GroupTrackMap', { groupId: 'gone', name: '' }),
  },
];
