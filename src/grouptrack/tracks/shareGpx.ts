/*
 * Exports recorded points as a GPX file and opens the platform's share dialog for it. The points
 * are grouped by operator, thinned, turned into text and written to the cache, and the share call
 * then takes the file by its path. A failure on the way is logged and comes back as a result, so
 * callers need no catch.
 */
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { share } from '#/platform/sharing/share';
import { cache } from '#/platform/storage/files';
import { buildGpx, gpxFilename } from './gpx';
import { groupByOperator, type TrackPoint } from './operators';
import { simplifyTrack } from './paths';

const FOLDER = 'grouptrack-export';

export type GpxShareResult = { ok: true; uri: string } | { ok: false; reason: 'empty' | 'error' };

/** Never throws. `startT` only names the file. */
export async function shareGpx(
  points: readonly TrackPoint[],
  name: string,
  startT: number,
  dialogTitle: string,
): Promise<GpxShareResult> {
  // Without this check, no points would still give a valid document with no track in it.
  if (points.length === 0) return { ok: false, reason: 'empty' };
  try {
    const tracks = groupByOperator(points).map((track) => ({
      ...track,
      points: simplifyTrack(track.points, conf.groupTrack.record.simplifyToleranceM),
    }));
    const file = `${gpxFilename(name, startT)}.gpx`;
    const path = `${FOLDER}/${file}`;
    // Must be finished before the share call, which gets the path and not the text.
    await cache.writeText(path, buildGpx(tracks, name));
    await share.file({ path, from: 'cache', name: file, mimeType: 'application/gpx+xml', title: dialogTitle });
    return { ok: true, uri: await cache.url(path) };
  } catch (error) {
    logError('grouptrack.export', error);
    return { ok: false, reason: 'error' };
  }
}
