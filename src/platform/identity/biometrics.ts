/*
 * Puts the system's user check behind two promises: availability needs both hardware and
 * enrolment, and a prompt that ends without success gives false.
 */
import { authenticateAsync, hasHardwareAsync, isEnrolledAsync } from 'expo-local-authentication';
import type { Biometrics } from './contract';

export const biometrics: Biometrics = {
  isAvailable: async () => (await hasHardwareAsync()) && (await isEnrolledAsync()),
  async authenticate({ message, cancelLabel }) {
    const result = await authenticateAsync({ promptMessage: message, cancelLabel, disableDeviceFallback: false });
    return result.success;
  },
};
