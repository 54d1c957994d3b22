import { circularMean, type HeadingSample } from '#/ballistics/angles';
import { conf } from '#/core/conf';
import { log } from '#/core/diagnostics/log';
import { heading } from '#/platform/sensors/heading';

export interface HeadingCapture {
  deg: number;
  /** 1 when the phone was held still, near 0 when the readings scatter. */
  r: number;
  /** At least one reading was from true north. */
  isTrue: boolean;
}

/** Keeps the first readings in the mean when the timer is late. */
const GRACE_MS = 500;

/** Where the phone points, averaged over a moment. The compass itself asks for the permission that it needs. */
export async function captureHeading(): Promise<HeadingCapture | null> {
  const { captureMs } = conf.sim.heading;
  const samples: HeadingSample[] = [];
  let isTrue = false;
  try {
    const stop = await heading.watch((deg, trueNorth = false) => {
      samples.push({ t: Date.now(), deg });
      isTrue ||= trueNorth;
    });
    if (stop === null || stop === 'denied') return null;
    await new Promise<void>((resolve) => setTimeout(resolve, captureMs));
    stop();
    const mean = circularMean(samples, captureMs + GRACE_MS, Date.now());
    return mean && { ...mean, isTrue };
  } catch (error) {
    log.warn('sim.heading.capture', error);
    return null;
  }
}
