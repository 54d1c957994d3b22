/*
 * Lists the zeros saved with the source sight as a column of radio chips, and sets the scope's
 * zero distance when one is pressed. The list comes from the sight and the values in use from the
 * calibration; comparing the two decides which chip is selected and which is marked stale.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isZeroStale } from '#/equipment/registry/sightZeros';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useChallenge } from '#/sim/challenges/attemptStore';
import { setScopeZeroM, useSourceSight } from '#/sim/engine/sight/scope';
import { useCal } from '#/sim/engine/state';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

/** The zeros saved with the replica's sight. */
export function ScopeZeroPicker() {
  const lang = useLang();
  const { top } = useSafeAreaInsets();
  const { level } = useChallenge();
  const { fps, hop, bb, zeroM } = useCal();
  const sight = useSourceSight();
  // Nothing is shown during a challenge level, without a sight or with an empty list. The hooks
  // all run above this return, so their order stays the same between renders.
  if (level || !sight?.zeros.length) return null;

  // The calibration's values under the names that `isZeroStale` takes; only the height comes from
  // the sight.
  const current = { fps, hopPct: hop, bbMassG: bb, heightCm: sight.heightCm };
  return (
    <View accessibilityRole="radiogroup" style={[hud.group, s.column, { top: top + 90 }]}>
      <Text style={s.header}>{t(lang, 'sim.zero_pick')}</Text>
      {sight.zeros.map((zero) => {
        // Distances count as equal when less than half a metre apart: 30.4 selects the 30 m chip,
        // while 30.5 selects neither 30 nor 31.
        const selected = Math.abs(zeroM - zero.distM) < 0.5;
        const stale = isZeroStale(zero, current);
        // The distance serves as the key, so it has to be unique within a sight. A stale zero can
        // still be chosen; its style comes last, so a chip that is both keeps the green fill but
        // gets the amber border.
        return (
          <Press
            key={zero.distM}
            accessibilityRole="radio"
            aria-checked={selected}
            reach={3}
            style={[s.chip, selected && s.selected, stale && s.stale]}
            onPress={() => setScopeZeroM(zero.distM)}
          >
            <Text style={[s.distance, selected && s.selectedText]}>{`${zero.distM}m`}</Text>
            {stale && <Text style={s.staleText}>{t(lang, 'equipment.sight_zero_stale')}</Text>}
          </Press>
        );
      })}
    </View>
  );
}

const s = themed(() => ({
  column: { zIndex: LAYER.scopeCorners, left: 10, gap: 6 },
  header: { ...textStyle.micro, letterSpacing: 1.5, textAlign: 'center', color: onScene.dim },
  chip: {
    minWidth: 50,
    minHeight: 38,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    backgroundColor: alpha(onScene.panel, 0.86),
    borderWidth: 1,
    borderColor: onScene.border,
    borderRadius: tokens.radius.sm,
  },
  selected: { backgroundColor: alpha(onScene.green, 0.22), borderColor: onScene.green },
  stale: { borderColor: onScene.amber },
  distance: { ...textStyle.data, color: onScene.fg },
  selectedText: { fontWeight: '700', color: onScene.green },
  staleText: { fontFamily: tokens.font.mono, fontSize: 8, color: onScene.amber },
}));
