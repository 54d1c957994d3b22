import { useRef, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import type { TextKey } from '#/i18n/t';
import type { Shutter } from '#/platform/media/contract';
import { useOneAtATime } from '#/ui/hooks/useWriting';

/** Makes something of a photo, and gives what to tell the user, if anything. */
type Reader = (photo: string) => Promise<TextKey | null>;

/** Takes one photo at a time through `shutter`. `failure` is the message when there is no photo or its reader throws. */
export function useTargetPhoto(quality: number, failure: TextKey) {
  const shutter = useRef<Shutter>(null);
  const [busy, run] = useOneAtATime();
  const [message, setMessage] = useState<TextKey | null>(null);

  const shoot = (logType: string, read: Reader) =>
    run(async () => {
      setMessage(null);
      try {
        const photo = await shutter.current?.takePhoto(quality);
        setMessage(photo ? await read(photo) : failure);
      } catch (error) {
        logError(logType, error);
        setMessage(failure);
      }
    });

  return { shutter, busy, message, setMessage, shoot };
}
