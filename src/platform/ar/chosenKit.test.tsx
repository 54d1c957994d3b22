/** @jest-environment jsdom */
import { useState } from 'react';
import { cache } from '#/platform/storage/files';
import { renderScene } from '#/platform/testing/renderScene';
import { startMark } from './arCoreStart';
import type { NavigatorProps, SceneKit } from './contract';
import { Session } from './viro/session';
import { useStartWatch } from './viro/startWatch';

let mockShown = '';
let session: Session;

function Starting({ onUnavailable }: NavigatorProps) {
  [session] = useState(() => new Session());
  useStartWatch(session, onUnavailable);
  mockShown = 'Viro';
  return null;
}
const mockViro = (props: NavigatorProps) => props.active && <Starting {...props} />;

jest.mock('./arEngine', () => ({ arEngine: { isSupported: async () => true } }));
jest.mock('#/platform/media/camera', () => ({ camera: { permission: async () => 'granted' } }));
jest.mock('./viro/kit', () => ({ viroKit: { ArNavigator: mockViro } }));
jest.mock('./three/kit', () => ({
  threeKit: {
    ArNavigator({ active }: NavigatorProps) {
      if (active) mockShown = 'three.js';
      return null;
    },
  },
}));

// By its full name, or Jest would take the browser's.
const { chosenKit } = jest.requireActual<{ chosenKit: SceneKit }>('./chosenKit.tsx');

const view = (active: boolean) => (
  <chosenKit.ArNavigator active={active} zoom={{ magnification: 1, shiftX: 0, shiftY: 0 }} onUnavailable={jest.fn()}>
    {null}
  </chosenKit.ArNavigator>
);

test('a dark room costs ARCore one opening, and a crash in its start all that follow', async () => {
  jest.useFakeTimers();
  const stage = await renderScene(view(true));
  async function reopen(): Promise<void> {
    await stage.show(view(false));
    await stage.show(view(true));
  }
  session.hasPose = true;
  await stage.advance(10_000);
  expect(mockShown).toBe('three.js');

  await cache.writeText('arcore-starting', 'an older build');
  await reopen();
  expect(await startMark.wasLeft()).toBe(true);
  session.onTracks?.();
  await stage.advance(10_000);
  expect(mockShown).toBe('Viro');
  expect(await startMark.wasLeft()).toBe(false);

  await stage.show(view(false));
  startMark.set();
  await reopen();
  expect(mockShown).toBe('three.js');
});
