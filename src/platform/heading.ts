import * as ExpoLocation from 'expo-location';
import type { Heading } from './contracts';
import { location } from './location';

export const heading: Heading = {
  isAvailable: async () => true,
  async watch(listener) {
    if (!(await location.requestPermission())) return null;
    // True north needs a position fix; without one the magnetic reading is the next best.
    const subscription = await ExpoLocation.watchHeadingAsync(({ trueHeading, magHeading }) =>
      listener(trueHeading >= 0 ? trueHeading : magHeading),
    );
    return () => subscription.remove();
  },
};
