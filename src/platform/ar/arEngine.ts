import { version } from '@reactvision/react-viro/package.json';
import { NativeModules } from 'react-native';
import type { ArEngine } from './contract';
import { threeEngine } from './threeEngine';

type Availability = 'SUPPORTED' | 'UNSUPPORTED' | 'UNKNOWN' | 'TRANSIENT';

const RETRY_MS = 200;
const RETRIES = 10;

/** Asked directly, so that a phone without ARCore never loads the library. Missing where the build or the CPU lacks it. */
const viro: { isARSupportedOnDevice(answer: (availability: Availability) => void): void } | undefined =
  NativeModules.VRTARSceneNavigatorModule;

async function isSupported(retries = RETRIES): Promise<boolean> {
  const availability = await new Promise<Availability>((resolve) => viro?.isARSupportedOnDevice(resolve));
  // ARCore is still looking the phone up.
  if (availability !== 'TRANSIENT' || retries === 0) return availability === 'SUPPORTED';
  await new Promise<void>((resolve) => setTimeout(resolve, RETRY_MS));
  return isSupported(retries - 1);
}

export const arEngine: ArEngine = viro ? { name: 'Viro', version, isSupported } : threeEngine;
