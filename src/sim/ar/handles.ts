import { createRef } from 'react';
import { closeStage } from '#/core/navigation/stage';
import type { NavigatorHandle, SceneHandle } from '#/platform/ar/contract';

/** Both are empty until the stage has opened once. */
export const navRef = createRef<NavigatorHandle>();
export const sceneRef = createRef<SceneHandle>();

export const closeArTest = () => closeStage();
