import type { ViroAnchor, ViroARPlaneSelector } from '@reactvision/react-viro';
import { createContext, type ReactNode, use } from 'react';

const TRACKING_UNAVAILABLE = 1;
const NO_REASON = 1;

/** One run of ARCore. Viro tells only of changes, so what a later scene or selector must know is kept here. */
export class Session {
  hasPose = false;
  onTracks?: () => void;
  tracking: [state: number, reason: number] = [TRACKING_UNAVAILABLE, NO_REASON];
  readonly anchors = new Map<string, ViroAnchor>();
  selector: ViroARPlaneSelector | null = null;
}

export const SessionContext = createContext<{ session: Session; scene: ReactNode } | null>(null);

export function useSessionContext() {
  const context = use(SessionContext);
  if (!context) throw new Error('A scene component stands outside an ArNavigator');
  return context;
}
