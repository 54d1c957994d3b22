/*
 * Judges whether the device is held within the window allowed for zeroing, and shows the verdict
 * twice: as the crosshair's colour and as a written hint. Both components take the window from
 * their parent and read the aim themselves.
 */
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { cantDeg, elevationDeg } from '#/sim/engine/field/frame';
import { useAim } from '#/sim/engine/field/poseState';
import { holdInWindow, type LevelWindow } from '#/sim/engine/sight/zeroSolver';
import { hud } from '#/sim/hud/hudStyle';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { ScopeView } from './ScopeView';

/**
 * Takes elevation from the forward vector and cant from both vectors, then tests the two against
 * the window. As a hook it renders its caller again when the aim changes, which keeps those
 * renders out of the parent.
 */
function useHoldOk(window: LevelWindow): boolean {
  const { fwd, up } = useAim();
  return holdInWindow(elevationDeg(fwd), cantDeg(fwd, up), window);
}

export function ZeroReticle({ window }: { window: LevelWindow }) {
  return <ScopeView holdOk={useHoldOk(window)} />;
}

export function ZeroHoldHint({ window }: { window: LevelWindow }) {
  const lang = useLang();
  // The same test as the reticle's, so the hint goes when the crosshair lights up. A tolerance of
  // 2 is written as "2.0".
  if (useHoldOk(window)) return null;
  return (
    <View style={[hud.panel, s.hint]}>
      <Text style={s.text}>{fill(t(lang, 'sim.zero_hold_hint'), { cant: window.cantTolDeg.toFixed(1) })}</Text>
    </View>
  );
}

const s = themed(() => ({
  hint: {
    position: 'absolute',
    top: '38%',
    alignSelf: 'center',
    maxWidth: '76%',
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 0,
    pointerEvents: 'none',
  },
  text: { ...textStyle.caption, textAlign: 'center', color: tokens.color.amber },
}));
