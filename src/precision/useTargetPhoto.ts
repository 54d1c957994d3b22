import { useRef, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { TextKey } from '#/i18n/t';
import type { Shutter } from '#/platform/media/contract';
import { useOneAtATime } from '#/ui/hooks/useWriting';

/** Makes something of a photo, and gives what to tell the user, if anything. */
type Reader = (photo: string) => Promise<TextKey | null>;

/**
 * Takes one photo at a time through `shutter`. `failure` is the message when the photo is empty or its reader throws,
 * `tooEarly` that for a press before the preview runs.
 */
export function useTargetPhoto(quality: number, failure: TextKey, tooEarly: TextKey | null = null) {
  const shutter = useRef<Shutter>(null);
  const [busy, run] = useOneAtATime();
  const [message, setMessage] = useState<TextKey | null>(null);

  const shoot = (logType: string, read: Reader) =>
    run(async () => {
      setMessage(null);
      try {
        const photo = (await shutter.current?.takePhoto(quality)) ?? null;
        if (photo === null) setMessage(tooEarly);
        else setMessage(photo ? await read(photo) : failure);
      } catch (error) {
        logError(logType, error);
        setMessage(failure);
      }
    });

  return { shutter, busy, message, setMessage, shoot };
}
