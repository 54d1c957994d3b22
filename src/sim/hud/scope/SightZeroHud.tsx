/*
 * Lays out the screen on which a sight is zeroed: reticle, level, zoom, top bar, the current miss
 * and the elevation turret around the trigger. The zeroing store holds distance and clicks, and
 * the calibration holds the shot's values. From these come the miss, which feeds the text and the
 * auto button, and the window of holds, which feeds the reticle and the hint. Turret and auto
 * button write clicks back to the store, which renders the screen again; saving and cancelling go
 * through the zeroing engine.
 */
import { useMemo } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { conf } from '#/core/conf';
import { setupSummary } from '#/equipment/registry/labels';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { usePoseStable } from '#/sim/engine/field/poseState';
import { resetSim } from '#/sim/engine/session';
import { clearShotLog } from '#/sim/engine/shot/shotState';
import { exitZeroing, saveActiveSightZero } from '#/sim/engine/sight/zeroing';
import { setZeroClicks, stepZeroElev, useZeroing, type ZeroMiss, zeroMiss } from '#/sim/engine/sight/zeroingState';
import { levelWindow } from '#/sim/engine/sight/zeroSolver';
import { useCal } from '#/sim/engine/state';
import { HudButton } from '#/sim/hud/HudButton';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { ScopeLevel } from '#/sim/hud/readouts/LevelGauges';
import { useWriting } from '#/ui/hooks/useWriting';
import { IconExit, IconRotateCw } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { ZeroHoldHint, ZeroReticle } from './hold';
import { ScopeControls } from './ScopeControls';
import { ScopeZoom } from './ScopeZoom';
import { clickTexts, elevationMissText } from './texts';
import { ZStepper } from './ZStepper';

/** It takes some twenty trajectories, so it is kept while the clicks change. */
function useLevelWindow() {
  // The dependencies below are single values instead of the two store objects, because a click
  // changes the zeroing object but none of these fields.
  const { fps, hop, bb } = useCal();
  const { heightCm, distM, unit, clickValue } = useZeroing();
  return useMemo(() => {
    // The solver takes a fraction and metres: a hop of 80 becomes 0.8, a height of 7.5 cm becomes
    // 0.075.
    const shot = { fps, hopFrac: hop / 100, bbG: bb, sightHeightM: heightCm / 100 };
    return levelWindow(shot, distM, unit, clickValue, conf.sim.zeroHold);
  }, [fps, hop, bb, heightCm, distM, unit, clickValue]);
}

/**
 * The order of the cases matters: a distance out of reach is reported first, then a finished zero,
 * and only what is left shows a number.
 */
function MissText({ miss }: { miss: ZeroMiss }) {
  const lang = useLang();
  if (!miss.reachable) return <Text style={s.miss}>{t(lang, 'sim.zero_oor')}</Text>;
  if (miss.zeroed) return <Text style={[s.miss, s.zeroed]}>{t(lang, 'sim.zero_ok')}</Text>;
  // Only the elevation part is written out, with an arrow for its sign: 3.24 reads ↑3.2 and -3.24
  // reads ↓3.2.
  return (
    <Text style={s.miss}>
      {`${t(lang, 'sim.zero_elev')} ${elevationMissText(miss.missElevCm)} `}
      <Text style={s.missUnit}>cm</Text>
    </Text>
  );
}

/**
 * The heading lets touches through, while the corner groups hold the buttons. Clearing empties the
 * shot log, resetting restarts the sim, and cancelling leaves the zeroing without calling the
 * save.
 */
function TopBar({ distM }: { distM: number }) {
  const lang = useLang();
  const { top } = useSafeAreaInsets();
  const { amber, green } = tokens.color;
  return (
    <>
      <View style={[s.heading, { top: top + 10 }]}>
        <FitText style={s.title}>{t(lang, 'sim.zero_title')}</FitText>
        <Text style={s.distance}>{`${distM} m`}</Text>
      </View>
      <View style={[hud.group, s.corner, { top: top + 8, left: 10 }]}>
        <HudButton size={38} style={s.cornerButton} onPress={clearShotLog}>
          <Text style={s.cornerText}>{`✕ ${t(lang, 'sim.zero_clear')}`}</Text>
        </HudButton>
        <HudButton size={38} style={s.cornerButton} onPress={resetSim}>
          <IconRotateCw color={green} size={13} />
          <Text style={s.cornerText}>{t(lang, 'sim.reset')}</Text>
        </HudButton>
      </View>
      <View style={[hud.group, s.corner, { top: top + 8, right: 12 }]}>
        <HudButton size={38} style={s.cornerButton} onPress={exitZeroing}>
          <IconExit color={amber} size={15} />
          <Text style={[s.cornerText, { color: amber }]}>{t(lang, 'sim.zero_cancel')}</Text>
        </HudButton>
      </View>
    </>
  );
}

/** A zero that can't be saved leaves the zeroing open, with its clicks, for another try. */
function SaveButton() {
  const lang = useLang();
  // The button is disabled while `saving` is set, so a second press can't start another write in
  // that time.
  const [saving, write] = useWriting('sim.zeroing.save');
  return (
    <HudButton size={46} disabled={saving} style={[s.action, s.save]} onPress={() => write(saveActiveSightZero)}>
      <FitText style={[s.actionText, s.saveText]}>{t(lang, 'sim.zero_save')}</FitText>
    </HudButton>
  );
}

export function SightZeroHud() {
  const lang = useLang();
  const zeroing = useZeroing();
  const stable = usePoseStable();
  const window = useLevelWindow();
  const cal = useCal();
  // Worked out anew on each render. `useZeroing` and `useCal` above cause those renders, so the
  // miss follows each click and each changed value of the calibration.
  const miss = zeroMiss(cal);
  // Sets both turrets at once to the ideal clicks from the same miss that is displayed. Windage
  // has no stepper on this screen, so this button is where it gets set. Without a reachable
  // solution the button is disabled.
  const auto = (
    <HudButton
      size={46}
      disabled={!miss.reachable}
      style={s.action}
      onPress={() => setZeroClicks(miss.idealElev, miss.idealWindage)}
    >
      <Text style={s.actionText}>{t(lang, 'sim.zero_auto')}</Text>
    </HudButton>
  );
  // Reticle and hint get the same window, so they judge the hold alike. The level and the hint
  // wait for a stable pose, but the reticle is drawn regardless, so the scope's mask doesn't come
  // and go with the pose.
  return (
    <>
      <ZeroReticle window={window} />
      {stable && <ScopeLevel />}
      {stable && <ZeroHoldHint window={window} />}
      <ScopeZoom atTop />
      <TopBar distM={zeroing.distM} />
      <View style={[hud.panel, s.missBox]}>
        <MissText miss={miss} />
        {/* What the replica leaves open is as in the player's own settings. */}
        <Text style={s.shot}>{setupSummary({ fps: cal.fps, bbMassG: cal.bb, hopPct: cal.hop })}</Text>
      </View>
      <ScopeControls left={<SaveButton />} right={auto}>
        <ZStepper
          label={t(lang, 'sim.zero_elev')}
          {...clickTexts(zeroing.elev, zeroing)}
          onDown={() => stepZeroElev(-1)}
          onUp={() => stepZeroElev(1)}
        />
      </ScopeControls>
    </>
  );
}

const s = themed(() => {
  const { color } = tokens;
  // Shared by the heading and the miss box; without `pointerEvents: 'none'` they would take
  // touches meant for the scene. `as const` keeps the strings as literals, which the style types
  // need.
  const readout = { position: 'absolute', alignSelf: 'center', alignItems: 'center', pointerEvents: 'none' } as const;
  // The heading may take 38% of the width and each corner 27%, 92% together, so the three can't
  // meet in the middle while the margins fit into the remaining 8%.
  return {
    heading: { ...readout, maxWidth: '38%' },
    title: { maxWidth: '100%', ...textStyle.caption, lineHeight: 14, letterSpacing: 2, color: onScene.green },
    distance: { ...textStyle.subtitle, fontWeight: '700', color: onScene.fg },
    corner: { zIndex: LAYER.scopeCorners, maxWidth: '27%', gap: 6 },
    // A long label moves below its sign.
    cornerButton: { flexWrap: 'wrap', alignContent: 'center', columnGap: 4, paddingHorizontal: 6 },
    cornerText: { flexShrink: 1, ...textStyle.caption, fontWeight: '700', color: color.green },
    // Larger letters make it grow upwards, away from the hint below and the crosshair.
    missBox: {
      ...readout,
      bottom: '62%',
      marginBottom: 6,
      paddingHorizontal: 10,
      paddingVertical: 4,
      borderWidth: 0,
    },
    miss: { ...textStyle.value, fontWeight: '700', color: color.amber },
    zeroed: { color: color.green },
    shot: { textAlign: 'center', ...textStyle.caption, lineHeight: 14, color: color.fg },
    missUnit: { ...textStyle.caption, fontWeight: '400', color: color.dim },
    action: { alignSelf: 'stretch', paddingHorizontal: 4 },
    actionText: {
      flexShrink: 1,
      ...textStyle.detail,
      fontWeight: '700',
      letterSpacing: 1,
      textAlign: 'center',
      color: color.green,
    },
    save: { backgroundColor: onScene.green, borderColor: onScene.green },
    saveText: { color: color.onGreen },
  };
});
