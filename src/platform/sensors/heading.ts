import * as ExpoLocation from 'expo-location';
import { Magnetometer } from 'expo-sensors';
import type { Heading } from './contract';
import { location } from './location';

/** What the package gives for the true heading as long as it has no position. */
const UNKNOWN = -1;

export const heading: Heading = {
  isAvailable: () => Magnetometer.isAvailableAsync(),
  async watch(listener) {
    if (!(await heading.isAvailable())) return null;
    // Without it the package stays silent, even about magnetic north.
    if (!(await location.requestPermission())) return 'denied';
    const subscription = await ExpoLocation.watchHeadingAsync(({ trueHeading, magHeading }) => {
      if (trueHeading === UNKNOWN) listener(magHeading, false);
      // Where the declination is westerly, headings just past north come as negative numbers.
      else listener((trueHeading + 360) % 360, true);
    });
    return () => subscription.remove();
  },
};
