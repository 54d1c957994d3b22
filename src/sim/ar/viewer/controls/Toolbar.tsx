/*
 * Draws the column of buttons that adjust the placed model and play its clips and stories. Each
 * press works out the next value from the rendered store state and hands it to `nudge`, `setCtrl`
 * or `setStoryIdx`; the store change then renders the column anew. Studio mode, a running story
 * and a recording in progress decide which buttons are there and what they do.
 */
import { View } from 'react-native';
import { beginStory } from '#/sim/ar/viewer/controller';
import { fmtScale, steppedDistance, steppedHeight, steppedScale } from '#/sim/ar/viewer/measures';
import { forceFloor, nudge, replaceOnPlane } from '#/sim/ar/viewer/placement';
import { recorder, startRec, stopRec } from '#/sim/ar/viewer/recording';
import {
  chosenStory,
  setCtrl,
  setStoryIdx,
  useCtrl,
  useStatus,
  useStoryIdx,
  useStudio,
  useSubject,
} from '#/sim/ar/viewer/state';
import { stopStory, useStory } from '#/sim/ar/viewer/story/player';
import { hud } from '#/sim/hud/hudStyle';
import { IconArrowsV, IconMotion, IconPause, IconPin, IconPlay, IconRange, IconResize, IconRotateCw } from '#/ui/icons';
import { themed } from '#/ui/theme';
import { Pill, RoundBtn, StepperCtrl } from './buttons';

/**
 * 24 presses make a full turn.
 */
const TURN_STEP_DEG = 15;

/**
 * The values shown are the ones stepped from, and the size of a step depends on where it starts:
 * scale 1 goes down to 0.9, distance 5 goes up to 7 but down to 4.5. Scale and height go through
 * `nudge`, whereas distance is set directly in the controls.
 */
function Steppers() {
  const { scale, height, distance } = useCtrl();
  return (
    <>
      <StepperCtrl
        icon={IconResize}
        label="TAMAÑO"
        value={fmtScale(scale)}
        onPlus={() => nudge({ scale: steppedScale(scale, 1) })}
        onMinus={() => nudge({ scale: steppedScale(scale, -1) })}
      />
      <StepperCtrl
        icon={IconArrowsV}
        label="ALTURA"
        value={height.toFixed(1)}
        onPlus={() => nudge({ height: steppedHeight(height, 1) })}
        onMinus={() => nudge({ height: steppedHeight(height, -1) })}
      />
      <StepperCtrl
        icon={IconRange}
        label="DISTANCIA"
        value={`${distance.toFixed(1)}m`}
        onPlus={() => setCtrl({ distance: steppedDistance(distance, 1) })}
        onMinus={() => setCtrl({ distance: steppedDistance(distance, -1) })}
      />
    </>
  );
}

/**
 * Cycles through the stories of the asset. With three of them, index 2 reads 3/3 and the next
 * press wraps to 0. Fewer than two leave nothing to choose, and a subject without an asset counts
 * as none.
 */
function StoryPill() {
  const subject = useSubject();
  const index = useStoryIdx();
  const story = chosenStory(subject, index);
  const count = subject.asset?.stories.length ?? 0;
  if (!story || count < 2) return null;
  return (
    <Pill
      text={`${story.is_default ? '★ ' : ''}${story.name ?? story.key} ${index + 1}/${count} ⟳`}
      style={s.storyPill}
      onPress={() => setStoryIdx((index + 1) % count)}
    />
  );
}

/**
 * While a story runs, the clip and story choices are gone and the story button turns into a stop.
 * That stop is never disabled; starting needs a ready model and is barred in studio mode. The last
 * button does two jobs: a press toggles playing, a long press starts or stops the recording, and
 * `busy` blocks both.
 */
function PlaybackButtons() {
  const { clips } = useSubject();
  const { clipIndex, playing } = useCtrl();
  const { running } = useStory();
  const { recording, busy } = recorder.use();
  const status = useStatus();
  const studio = useStudio();
  return (
    <>
      {!running && clips.length > 0 && (
        <RoundBtn
          icon={IconMotion}
          label="ANIMACIÓN"
          onPress={() => setCtrl({ clipIndex: (clipIndex + 1) % clips.length })}
        />
      )}
      {!running && <StoryPill />}
      <RoundBtn
        icon={running ? IconPause : IconPlay}
        label={running ? 'PARAR' : 'HISTORIA'}
        captioned
        danger={running}
        disabled={!running && (status !== 'ready' || studio)}
        onPress={running ? stopStory : beginStory}
      />
      <RoundBtn
        icon={playing ? IconPause : IconPlay}
        label={playing ? 'PAUSAR' : 'REPRODUCIR'}
        danger={recording}
        disabled={busy}
        onPress={() => setCtrl({ playing: !playing })}
        onLongPress={recording ? stopRec : startRec}
      />
    </>
  );
}

/**
 * `top` and `bottom` come from the caller, which knows what else stands above and below; the space
 * between them decides when the column wraps. The last button places the model again, by
 * `forceFloor` in studio mode and on a plane otherwise.
 */
export function Toolbar({ modelShown, top, bottom }: { modelShown: boolean; top: number; bottom: number }) {
  const studio = useStudio();
  // The turn is kept below 360: from 350, one step gives 365 and so 5.
  const { rotY } = useCtrl();
  return (
    <View style={[hud.group, s.column, { top, bottom }]}>
      {!studio && <Steppers />}
      <RoundBtn icon={IconRotateCw} label="GIRAR" onPress={() => nudge({ rotY: (rotY + TURN_STEP_DEG) % 360 })} />
      {modelShown && <PlaybackButtons />}
      <RoundBtn
        icon={IconPin}
        label={studio ? 'RE-CENTRAR' : 'RECOLOCAR'}
        captioned
        onPress={studio ? forceFloor : replaceOnPlane}
      />
    </View>
  );
}

const s = themed(() => ({
  // What a short screen has no room for goes into a second column. Reversed, the start is the right edge.
  column: {
    left: 12,
    right: 12,
    gap: 6,
    flexWrap: 'wrap-reverse',
    justifyContent: 'flex-end',
    alignContent: 'flex-start',
    alignItems: 'flex-start',
  },
  storyPill: { maxWidth: 240 },
}));
