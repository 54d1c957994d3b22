import { createStore } from '#/core/store';

export type StageMode = 'asset' | 'sim';

export interface StageState {
  open: boolean;
  mode: StageMode;
}

type CloseListener = (mode: StageMode) => void;

const stage = createStore<StageState>({ open: false, mode: 'asset' });
const closeListeners = new Set<CloseListener>();

export const openStage = (mode: StageMode) => stage.set({ open: true, mode });

export function closeStage(): void {
  const { open, mode } = stage.get();
  if (!open) return;
  stage.patch({ open: false });
  for (const listener of closeListeners) {
    try {
      listener(mode);
    } catch {}
  }
}

export function onStageClose(listener: CloseListener): () => void {
  closeListeners.add(listener);
  return () => {
    closeListeners.delete(listener);
  };
}

export const onStageChange = stage.subscribe;
export const isStageOpen = () => stage.get().open;
export const stageModeNow = () => stage.get().mode;
export const useStageOpen = () => stage.useSelector((state) => state.open);
export const useStageMode = () => stage.useSelector((state) => state.mode);
