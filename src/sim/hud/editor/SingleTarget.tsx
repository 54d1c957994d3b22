/*
 * Edits the draft of one target and places it on the field. The draft belongs to the caller: each
 * control passes setDraft a function that makes the next draft from the current one. The distance
 * also feeds the tips, which judge with the current calibration whether a shot would get there.
 * Adding leaves the draft as it is, so another press places the same target again.
 */
import { type Dispatch, type SetStateAction, useMemo } from 'react';
import { Text, View } from 'react-native';
import { tipText } from '#/ballistics/tipText';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useCal } from '#/sim/engine/state';
import { TARGET_BASE_STEP, TARGET_DIST_STEP, TARGET_LAT_STEP } from '#/sim/engine/tuning';
import { HudButton, StepButton } from '#/sim/hud/HudButton';
import { IconPlus } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { cycleKind, cycleMotion, kindName, moved, placeDraft, sideText, type TargetDraft } from './draft';
import { targetViability } from './viability';

interface AdjProps {
  label: string;
  v: number;
  step: number;
  /**
   * Gets the step with its sign, so a step of 5 arrives as 5 or -5. The limits are kept by whoever
   * handles it.
   */
  on: (signedStep: number) => void;
  /** Shown in place of the value. */
  disp?: string;
}

/**
 * The value falls back to v only when disp is absent, so an empty disp would show as empty.
 */
function Adj({ label, v, step, on, disp }: AdjProps) {
  const button = (by: 1 | -1) => <StepButton of={label} by={by} size={36} onStep={() => on(by * step)} />;
  return (
    <View style={s.adj}>
      <Text style={s.adjLabel}>{label}</Text>
      <Text style={s.adjValue}>{disp ?? v}</Text>
      {button(-1)}
      {button(1)}
    </View>
  );
}

function Cycler({ text, onPress }: { text: string; onPress: () => void }) {
  return (
    <HudButton size={36} style={s.cycler} onPress={onPress}>
      <Text style={s.cyclerText}>{text}</Text>
      <Text style={s.next}>▸</Text>
    </HudButton>
  );
}

function Tips({ dist }: { dist: number }) {
  const lang = useLang();
  const { fps, hop, bb, zeroM } = useCal();
  // The verdict flies several trajectories, so it is kept until one of these numbers changes.
  // Listing the numbers rather than the calibration object means that a new object with equal
  // values costs nothing.
  const { tips } = useMemo(() => targetViability(fps, hop, bb, zeroM, dist), [fps, hop, bb, zeroM, dist]);
  // Has to stay below the hooks, since React needs the same hooks to run on each render. A target
  // in range that needs little or no holdover has no tips.
  if (tips.length === 0) return null;
  const { dangerInk, amber, green } = tokens.color;
  const inks = { bad: dangerInk, warn: amber, good: green };
  return (
    <View style={s.tips}>
      {tips.map((tip) => (
        <View key={tip.key} style={s.tip}>
          <View style={[s.dot, { backgroundColor: inks[tip.severity] }]} />
          <Text style={s.tipText}>{tipText(lang, tip)}</Text>
        </View>
      ))}
    </View>
  );
}

interface Props {
  draft: TargetDraft;
  /**
   * Has to accept an updater function, not just a finished draft.
   */
  setDraft: Dispatch<SetStateAction<TargetDraft>>;
  /** The field has no room for another target. */
  full: boolean;
}

export function SingleTarget({ draft, setDraft, full }: Props) {
  const lang = useLang();
  const { choice, dist, lateral, base, motionId } = draft;
  // Works from the draft as it is when the update runs. Two quick presses of 5 from 20 therefore
  // give 30, where a value captured at render would give 25.
  const move = (field: 'dist' | 'lateral' | 'base') => (metres: number) => setDraft((now) => moved(now, field, metres));
  return (
    <>
      <Cycler text={kindName(lang, choice)} onPress={() => setDraft(cycleKind)} />
      <Adj label={t(lang, 'sim.target_dist')} v={dist} step={TARGET_DIST_STEP} on={move('dist')} />
      <Adj
        label={t(lang, 'sim.target_lateral')}
        v={lateral}
        disp={sideText(lateral)}
        step={TARGET_LAT_STEP}
        on={move('lateral')}
      />
      <Tips dist={dist} />
      {choice.kind === 'balloon' && (
        <>
          <Adj label={t(lang, 'sim.target_height')} v={base} step={TARGET_BASE_STEP} on={move('base')} />
          <Cycler text={`${t(lang, 'sim.target_motion')}: ${motionId}`} onPress={() => setDraft(cycleMotion)} />
        </>
      )}
      <HudButton size={38} disabled={full} style={s.add} onPress={() => placeDraft(draft)}>
        <IconPlus color={tokens.color.green} size={12} />
        <Text style={s.addText}>{t(lang, 'sim.target_add')}</Text>
      </HudButton>
    </>
  );
}

/**
 * The dot's top margin of 5 centres its 5 points on the first text line, which is 14 high. Its
 * radius is half its width, which makes it round.
 */
const s = themed(() => {
  const { color } = tokens;
  return {
    adj: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    adjLabel: { flex: 1, ...textStyle.label, color: color.dim },
    adjValue: { ...textStyle.data, fontWeight: '700', color: color.fg },
    cycler: { justifyContent: 'space-between', gap: 6, paddingHorizontal: 10 },
    cyclerText: { flexShrink: 1, ...textStyle.detail, fontWeight: '700', color: color.fg },
    next: { ...textStyle.value, color: color.green },
    tips: { gap: 4, paddingLeft: 6, borderLeftWidth: 2, borderLeftColor: color.danger },
    tip: { flexDirection: 'row', gap: 5 },
    dot: { width: 5, height: 5, marginTop: 5, borderRadius: 2.5 },
    tipText: { flex: 1, ...textStyle.caption, lineHeight: 14, color: color.fg },
    add: { gap: 6, backgroundColor: alpha(color.green, 0.16), borderColor: color.green },
    addText: { ...textStyle.detail, fontWeight: '700', letterSpacing: 1, color: color.green },
  };
});
