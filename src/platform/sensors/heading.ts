import * as ExpoLocation from 'expo-location';
import { Magnetometer } from 'expo-sensors';
import { attitude } from './attitude';
import { bearingOf, within360 } from './bearing';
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
    let declination: number | undefined;
    let isSensed = false;
    const tell = (deg: number) => listener(within360(deg + (declination ?? 0)), declination !== undefined);
    // The package follows the top edge alone, which points backwards as soon as the phone looks above the horizon. It is
    // asked for the way from magnetic to true north, and for the heading only where the sensors below are missing.
    const subscription = await ExpoLocation.watchHeadingAsync(({ trueHeading, magHeading }) => {
      if (trueHeading !== UNKNOWN) declination = trueHeading - magHeading;
      if (!isSensed) tell(magHeading);
    });
    const stopSensing = attitude.watch((angles) => {
      isSensed = true;
      tell(bearingOf(angles));
    });
    return () => {
      stopSensing();
      subscription.remove();
    };
  },
};
