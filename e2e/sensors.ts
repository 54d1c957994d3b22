import type { Page } from '@playwright/test';

const MOTION = ['accelerometer', 'linear-acceleration', 'gyroscope'] as const;

/** Gives the browser motion sensors. What comes back sets gravity along the phone's length and through its screen. */
export async function feelGravity(page: Page): Promise<(y: number, z: number) => Promise<void>> {
  const sensors = await page.context().newCDPSession(page);
  for (const type of MOTION) await sensors.send('Emulation.setSensorOverrideEnabled', { enabled: true, type });
  return async (y, z) => {
    const reading = { xyz: { x: 0, y, z } };
    for (const type of MOTION) await sensors.send('Emulation.setSensorOverrideReadings', { type, reading });
  };
}

/** Gives the browser a compass. What comes back points the top of the flat phone at a bearing. */
export async function feelNorth(page: Page): Promise<(deg: number) => Promise<void>> {
  const sensors = await page.context().newCDPSession(page);
  const type = 'absolute-orientation';
  await sensors.send('Emulation.setSensorOverrideEnabled', { enabled: true, type });
  return async (deg) => {
    const half = (-deg * Math.PI) / 360;
    const reading = { quaternion: { x: 0, y: 0, z: Math.sin(half), w: Math.cos(half) } };
    await sensors.send('Emulation.setSensorOverrideReadings', { type, reading });
  };
}
