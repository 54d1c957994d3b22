/*
 * Shows the subject's model, at the placed point when anchored and otherwise straight ahead of the
 * origin. The controls choose its clip until a story does, and the end of a clip is reported to
 * the story's player.
 */
import { useEffect, useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import { ArModel } from '#/platform/ar/sceneKit';
import { FLOOR_DROP } from '#/sim/ar/viewer/constants';
import { baseHeight, beyond, groundPush } from '#/sim/ar/viewer/measures';
import { setStatus, useCtrl, useModelSrc, useSubject } from '#/sim/ar/viewer/state';
import { onClipFinished, type StoryState, useStory } from '#/sim/ar/viewer/story/player';

function onError(error: unknown): void {
  setStatus('error');
  logError('artest.model', error);
}

export function ModelObject({ anchored = false, hidden = false }: { anchored?: boolean; hidden?: boolean }) {
  const source = useModelSrc();
  const subject = useSubject();
  const ctrl = useCtrl();
  const story = useStory();
  // A clip that has ended is taken off until the next beat: if that names the same clip, it would never start again.
  const [endedIn, setEndedIn] = useState<StoryState | null>(null);
  // After a clip ends, the next story state is first rendered without a clip. This effect then
  // clears the mark, and the clip comes back as a new one, even under the same name.
  useEffect(() => {
    if (endedIn !== story) setEndedIn(null);
  }, [endedIn, story]);
  if (!source) return null;

  // A negative index in the story leaves the choice to the controls. An index beyond the list
  // gives undefined, and the model gets no clip.
  const name: string | undefined = subject.clips[story.clipIndex >= 0 ? story.clipIndex : ctrl.clipIndex];
  const playback = {
    run: !hidden && (story.running || ctrl.playing),
    loop: !story.running || story.animLoop,
    onFinish() {
      setEndedIn(story);
      onClipFinished();
    },
  };
  const y = baseHeight(subject, ctrl);
  return (
    <ArModel
      key={`${ctrl.nonce} ${story.running ? 'story' : ctrl.clipIndex}`}
      source={source}
      position={anchored ? beyond(ctrl.faceYaw, groundPush(ctrl), y) : [0, y + FLOOR_DROP, -ctrl.distance]}
      rotation={[0, ctrl.faceYaw + ctrl.rotY, 0]}
      scale={ctrl.scale}
      visible={!hidden}
      clip={name === undefined || endedIn ? undefined : { name, ...playback }}
      onLoadStart={() => setStatus('loading')}
      onLoad={() => setStatus('ready')}
      onError={onError}
    />
  );
}
