/*
 * Lays the touch surfaces, buttons, effect pills and notes over the AR scene. `ViewerControls`
 * reads the stores and derives from them which stage the viewer is in: waiting for a floor,
 * waiting for the reveal, or showing the model. In studio mode, drags and pinches go through a
 * `PanResponder` and the pad moves and turns the view by way of the placement functions. The parts
 * pass nothing to each other; what one of them changes in a store reaches the others through the
 * hooks.
 */
import { useEffect, useState } from 'react';
import { PanResponder, Pressable, Text, View } from 'react-native';
import { watchForReveal } from '#/sim/ar/viewer/autoReveal';
import { REVEAL_AUTO, USE_PLANE_ANCHOR } from '#/sim/ar/viewer/constants';
import { AR_EFFECTS, resetFxReveal, setFx, startFxReveal } from '#/sim/ar/viewer/effects';
import { prismEligible } from '#/sim/ar/viewer/measures';
import { forceFloor, panStudio, rotateStudio } from '#/sim/ar/viewer/placement';
import { portalEligible } from '#/sim/ar/viewer/portal/creatures';
import { recorder } from '#/sim/ar/viewer/recording';
import {
  getCtrl,
  reveal,
  useFx,
  useFxReveal,
  usePlaced,
  useRevealed,
  useStudio,
  useSubject,
} from '#/sim/ar/viewer/state';
import { tapAdvance, useStory } from '#/sim/ar/viewer/story/player';
import { beginStudioGesture, claimsTouch } from '#/sim/ar/viewer/studioGesture';
import { GlyphCrosshair } from '#/sim/hud/glyphs';
import { hud } from '#/sim/hud/hudStyle';
import { MovePad } from '#/sim/hud/input/MovePad';
import { LAYER } from '#/sim/hud/layers';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { Pill } from './buttons';
import { Toolbar } from './Toolbar';

/**
 * `move` lives in this closure and belongs to the gesture in progress. There is no handler for the
 * start of a touch, so a plain tap is not claimed; `claimsTouch` decides once fingers move.
 */
function studioResponder() {
  let move: ReturnType<typeof beginStudioGesture> | undefined;
  return PanResponder.create({
    onMoveShouldSetPanResponder: (_, { numberActiveTouches, dx, dy }) => claimsTouch(numberActiveTouches, dx, dy),
    // Each grant begins a new gesture from the fingers now down, so nothing carries over from the
    // last one.
    onPanResponderGrant({ nativeEvent }) {
      move = beginStudioGesture(nativeEvent.touches);
    },
    onPanResponderMove: ({ nativeEvent }, { dx }) => move?.(nativeEvent.touches, dx),
  });
}

function StudioGestures() {
  // The initialiser runs once per mount. A responder made on each render would lose the gesture
  // under way. `collapsable={false}` below keeps Android from flattening away a view that draws
  // nothing.
  const [{ panHandlers }] = useState(studioResponder);
  return <View collapsable={false} style={s.gestures} {...panHandlers} />;
}

/**
 * `faceYaw` is read at the moment of the move, so the pad needs no subscription to the controls
 * and still pans by the current heading.
 */
function StudioDpad({ bottom }: { bottom: number }) {
  return (
    <MovePad
      bottom={bottom}
      onMove={(forward, right) => panStudio(forward, right, getCtrl().faceYaw)}
      onLook={rotateStudio}
    />
  );
}

function TapCatcher({ label, onPress }: { label: string; onPress(): void }) {
  return <Pressable accessibilityRole="button" accessibilityLabel={label} style={hud.fill} onPress={onPress} />;
}

/**
 * Pressing the selected effect turns it off. Either way `setFx` resets the reveal to idle, so the
 * second pill starts again at REVELAR. That pill needs both an effect and a placed model, and
 * offers the restart in every phase but idle.
 */
function EffectPills() {
  const fx = useFx();
  const idle = useFxReveal() === 'idle';
  const placed = usePlaced();
  return (
    <View style={[hud.group, s.effects]}>
      {AR_EFFECTS.map(({ id, label }) => (
        <Pill key={id} text={`◈ ${label}`} selected={id === fx} onPress={() => setFx(id === fx ? null : id)} />
      ))}
      {fx && placed && (
        <Pill
          text={idle ? '◈ REVELAR' : '↺ REINICIAR'}
          selected={!idle}
          onPress={idle ? startFxReveal : resetFxReveal}
        />
      )}
    </View>
  );
}

/** `badgeTop` keeps the sign of a running recording clear of what else stands at the top. */
export function Notes({ badgeTop = 52 }: { badgeTop?: number }) {
  const { recording, message } = recorder.use();
  // An empty caption means there is none. Comparing it yields a boolean, so no bare string ends up
  // inside a `View`, which React Native rejects.
  const { caption } = useStory();
  return (
    <View style={[hud.fill, hud.inert, s.notes]}>
      {recording && (
        <View style={[hud.panel, s.badge, { top: badgeTop }]}>
          <View style={s.dot} />
          <Text style={s.rec}>REC</Text>
        </View>
      )}
      {caption !== '' && (
        <Text aria-live="polite" style={[hud.panel, s.note, s.caption]}>
          {caption}
        </Text>
      )}
      {message && (
        <Text role="alert" style={[hud.panel, s.note, s.toast]}>
          {message}
        </Text>
      )}
    </View>
  );
}

/** What lies over the viewer's scene. Its parent keeps it inside the safe area. */
export function ViewerControls() {
  const subject = useSubject();
  const studio = useStudio();
  const placed = usePlaced();
  // A subject that is not eligible for the prism has nothing to reveal and counts as shown from
  // the start. The hook stands on the left of `||` so that it is called on every render.
  const modelShown = useRevealed() || !prismEligible(subject);
  const { awaitingTap } = useStory();
  // The pills start at 44 from the top, so the toolbar begins at 120 instead of 52 when they are
  // there.
  const hasEffects = portalEligible(subject.key, subject.label);
  const awaitsFloor = USE_PLANE_ANCHOR && !placed;
  // Studio mode skips the wait for a reveal.
  const awaitsReveal = USE_PLANE_ANCHOR && placed && !studio && !modelShown;
  // The pad takes the bottom edge, so the toolbar then ends 190 above it instead of 22.
  const hasPad = studio && placed;

  // What `watchForReveal` returns is the effect's cleanup. React runs it as soon as `awaitsReveal`
  // turns false, on a tap for instance, or on unmount.
  useEffect(() => (REVEAL_AUTO && awaitsReveal ? watchForReveal() : undefined), [awaitsReveal]);

  // Later siblings lie above earlier ones. The surfaces that fill the screen therefore come first;
  // placed after the toolbar, they would take its presses.
  return (
    <>
      {awaitsReveal && <TapCatcher label="MATERIALIZAR" onPress={reveal} />}
      {awaitingTap && <TapCatcher label="SEGUIR" onPress={tapAdvance} />}
      {studio && <StudioGestures />}
      {awaitsFloor ? (
        <View style={[hud.centred, s.forceFloor]}>
          <Pill lead={{ text: '¿NO DETECTA?', sign: GlyphCrosshair }} text="FORZAR PISO" onPress={forceFloor} />
        </View>
      ) : (
        <Toolbar modelShown={modelShown} top={hasEffects ? 120 : 52} bottom={hasPad ? 190 : 22} />
      )}
      {hasEffects && <EffectPills />}
      {hasPad && <StudioDpad bottom={22} />}
      <Notes badgeTop={awaitsFloor ? 96 : undefined} />
    </>
  );
}

/**
 * The side margin of 76 in `note` follows from the toolbar: 12 to the edge and 52 for a button
 * make 64, and a caption reaches 9 further, to 73.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    // A browser would zoom the page with the pinch.
    gestures: { ...hud.fill, touchAction: 'none' },
    effects: { top: 44, right: 12, gap: 6, alignItems: 'flex-end' },
    forceFloor: { top: 56 },
    notes: { zIndex: LAYER.trigger, alignItems: 'center' },
    badge: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingVertical: 5,
      paddingHorizontal: 10,
      borderRadius: radius.pill,
    },
    dot: { width: 10, height: 10, backgroundColor: color.danger, borderRadius: 5 },
    rec: { ...textStyle.detail, fontWeight: '700', color: color.fg },
    // Clear of the toolbar.
    note: {
      position: 'absolute',
      marginHorizontal: 76,
      paddingVertical: 8,
      paddingHorizontal: 12,
      color: color.fg,
      textAlign: 'center',
    },
    caption: { bottom: 92, ...textStyle.paragraph },
    toast: { bottom: 24, ...textStyle.detail },
  };
});
