import type { Page } from '@playwright/test';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { openRoute } from './app';

interface Driver {
  appendBatch(groupId: string, points: TrackPoint[]): Promise<void>;
  recordSession(row: object): Promise<void>;
}

/** Stores the recording of a group that has ended, and shows the list of recordings. */
export async function addRecording(page: Page, name: string, points: TrackPoint[]): Promise<void> {
  // The stores come with the screen's code.
  await openRoute(page, 'GroupTracks');
  await page.getByRole('heading', { name: 'RECORDED TRACKS' }).waitFor();
  await openRoute(page, 'Base');
  const [{ t, pubkey }] = points;
  const row = {
    ...{ group_id: `group-${t}`, name, role: 'owner', alias: '', owner_pubkey: pubkey, my_pubkey: pubkey, relays: [] },
    ...{ created_at: t, expires_at: t, last_active_at: t, status: 'ended', recording: true },
  };
  await page.evaluate(
    async ({ row, points }) => {
      const { halvorex } = window as unknown as { halvorex: Driver };
      await halvorex.recordSession(row);
      await halvorex.appendBatch(row.group_id, points);
    },
    { row, points },
  );
  await openRoute(page, 'GroupTracks');
}

export const mapOf = (page: Page) => page.frameLocator('iframe');
