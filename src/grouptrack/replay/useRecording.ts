import { useEffect, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { TrackPoint } from '#/grouptrack/tracks/operators';
import { pointsFor } from '#/grouptrack/tracks/trackStore';

/** What `digest` makes of a group's points; null while they load. A failure is logged and counts as no points. */
export function useRecording<Digest>(
  groupId: string,
  digest: (points: TrackPoint[]) => Digest,
  logType: string,
): Digest | null {
  const [result, setResult] = useState<Digest | null>(null);
  useEffect(() => {
    let wanted = true;
    pointsFor(groupId)
      .then((points) => wanted && setResult(digest(points)))
      .catch((error) => {
        logError(logType, error);
        if (wanted) setResult(digest([]));
      });
    return () => {
      wanted = false;
    };
  }, [groupId, digest, logType]);
  return result;
}
