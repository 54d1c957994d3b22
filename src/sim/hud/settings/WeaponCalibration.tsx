import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { setCal } from '#/sim/engine/loadout';
import { calibratingStore, playWeaponClip, useActiveWeapon, useCal } from '#/sim/engine/state';
import { round } from '#/sim/engine/tuning';
import { finishWeaponCalibration, resetWeaponCal } from '#/sim/engine/weapon';
import { WEAPONS } from '#/sim/engine/weaponProfiles';
import { useClosedByBack } from '#/sim/hud/backRule';
import { GlyphArrow, GlyphTiltDown, GlyphTiltUp, GlyphTurnLeft } from '#/sim/hud/glyphs';
import { HudButton } from '#/sim/hud/HudButton';
import { hud } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { ShotOriginMark } from '#/sim/hud/readouts/aimMarks';
import { Press } from '#/ui/controls/Press';
import { IconMinus, IconPlus, IconRotateCw } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { stepModelSize } from './steps';

const MOVE_M = 0.005;
const TURN_DEG = 2;
const CLIPS = ['idle', 'shot', 'reload'] as const;

interface CalBtnProps {
  label: string;
  glyph: ReactNode;
  wide?: boolean;
  onPress: () => void;
}

function CalBtn({ label, glyph, wide, onPress }: CalBtnProps) {
  return (
    <HudButton label={label} size={54} reach={3} style={wide && s.wide} onPress={onPress}>
      {glyph}
    </HudButton>
  );
}

const Caption = ({ text }: { text: string }) => <Text style={s.caption}>{text}</Text>;

function useNudge() {
  const cal = useCal();
  return (field: 'px' | 'py' | 'rx' | 'ry', by: number) => () => setCal({ [field]: round(cal[field] + by) });
}

function MoveCross() {
  const move = t(useLang(), 'sim.wcal_move');
  const nudge = useNudge();
  const color = tokens.color.green;
  return (
    <View style={s.stack}>
      <CalBtn label={`${move} ↑`} glyph={<GlyphArrow to="up" color={color} />} onPress={nudge('py', MOVE_M)} />
      <View style={s.row}>
        <CalBtn label={`${move} ←`} glyph={<GlyphArrow to="left" color={color} />} onPress={nudge('px', -MOVE_M)} />
        <View style={s.hub}>
          <Caption text={move} />
        </View>
        <CalBtn label={`${move} →`} glyph={<GlyphArrow to="right" color={color} />} onPress={nudge('px', MOVE_M)} />
      </View>
      <CalBtn label={`${move} ↓`} glyph={<GlyphArrow to="down" color={color} />} onPress={nudge('py', -MOVE_M)} />
    </View>
  );
}

function SizeButtons() {
  const size = t(useLang(), 'sim.wcal_size');
  const scale = useCal().s;
  const resize = (by: 1 | -1) => () => setCal({ s: stepModelSize(scale, by) });
  const color = tokens.color.green;
  return (
    <View style={s.stack}>
      <Caption text={size} />
      <CalBtn wide label={`${size} +`} glyph={<IconPlus color={color} />} onPress={resize(1)} />
      <CalBtn wide label={`${size} −`} glyph={<IconMinus color={color} />} onPress={resize(-1)} />
    </View>
  );
}

function AdvancedRows() {
  const lang = useLang();
  const profile = WEAPONS[useActiveWeapon()];
  const nudge = useNudge();
  const color = tokens.color.green;
  const tilt = t(lang, 'sim.wcal_pitch');
  const rotate = t(lang, 'sim.wcal_rotate');
  return (
    <>
      <View style={s.spread}>
        <CalBtn wide label={`${tilt} +`} glyph={<GlyphTiltUp color={color} />} onPress={nudge('rx', TURN_DEG)} />
        <Caption text={tilt} />
        <CalBtn wide label={`${tilt} −`} glyph={<GlyphTiltDown color={color} />} onPress={nudge('rx', -TURN_DEG)} />
      </View>
      <View style={s.spread}>
        <CalBtn wide label={`${rotate} −`} glyph={<GlyphTurnLeft color={color} />} onPress={nudge('ry', -TURN_DEG)} />
        <Caption text={rotate} />
        <CalBtn wide label={`${rotate} +`} glyph={<IconRotateCw color={color} />} onPress={nudge('ry', TURN_DEG)} />
      </View>
      <Caption text={t(lang, 'sim.wcal_anim')} />
      <View style={s.spread}>
        {CLIPS.map((clip) => (
          <HudButton key={clip} size={44} style={s.action} onPress={() => playWeaponClip(profile[`${clip}Clip`])}>
            <Text style={s.actionText}>{t(lang, `sim.wcal_anim_${clip}`)}</Text>
          </HudButton>
        ))}
      </View>
    </>
  );
}

function Header() {
  const lang = useLang();
  const weapon = useActiveWeapon();
  return (
    <View style={[hud.panel, hud.inert, s.header]}>
      <Text style={s.title}>{t(lang, 'sim.wcal_title')}</Text>
      <Text style={s.weapon}>{WEAPONS[weapon].label}</Text>
      <Text style={s.sub}>{t(lang, 'sim.wcal_sub')}</Text>
      <Text style={s.note}>{t(lang, 'sim.wcal_stability')}</Text>
    </View>
  );
}

/** Places the marker's model on the screen. Each press is saved at once. */
export function WeaponCalibration() {
  const lang = useLang();
  const { top, bottom } = useSafeAreaInsets();
  const [advanced, setAdvanced] = useState(false);
  // Only DONE counts as calibrated: after back the next visit asks again.
  useClosedByBack(true, LAYER.markerCalibration, () => calibratingStore.set(false));
  return (
    <View style={[hud.fill, s.overlay, { paddingTop: top + 12, paddingBottom: bottom + 12 }]}>
      <ShotOriginMark />
      <Header />
      <View style={s.band}>
        <MoveCross />
        <SizeButtons />
      </View>
      <View style={s.stack}>
        <Press
          accessibilityRole="button"
          aria-expanded={advanced}
          style={[hud.panel, s.toggle]}
          onPress={() => setAdvanced(!advanced)}
        >
          <FitText style={s.actionText}>{`${advanced ? '▾' : '▸'} ${t(lang, 'sim.wcal_advanced')}`}</FitText>
        </Press>
        {advanced && <AdvancedRows />}
        <View style={s.spread}>
          <HudButton size={48} style={s.action} onPress={resetWeaponCal}>
            <Text style={[s.actionText, s.reset]}>{t(lang, 'sim.wcal_reset')}</Text>
          </HudButton>
          <HudButton size={48} style={[s.action, s.done]} onPress={finishWeaponCalibration}>
            <Text style={[s.actionText, s.doneText]}>{t(lang, 'sim.wcal_done')}</Text>
          </HudButton>
        </View>
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    overlay: {
      zIndex: LAYER.markerCalibration,
      gap: 10,
      paddingHorizontal: 12,
      backgroundColor: alpha(color.bg, 0.32),
    },
    // On a short screen the note gives way, never a button.
    header: {
      flexShrink: 1,
      overflow: 'hidden',
      alignItems: 'center',
      gap: 2,
      padding: 10,
      backgroundColor: color.panel,
    },
    title: { ...textStyle.caption, letterSpacing: 2, color: color.green },
    weapon: { ...textStyle.headline, fontWeight: '700', color: color.fg },
    sub: { ...textStyle.hint, textAlign: 'center', color: color.dim },
    note: {
      marginTop: 6,
      padding: 8,
      ...textStyle.label,
      lineHeight: 15,
      color: color.fg,
      borderWidth: 1,
      borderColor: alpha(color.amber, 0.6),
      borderRadius: radius.xs,
    },
    band: { flexGrow: 1, flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between' },
    stack: { alignItems: 'center', gap: 6 },
    row: { flexDirection: 'row', alignItems: 'center' },
    hub: { minWidth: 66, alignItems: 'center' },
    spread: {
      flexWrap: 'wrap',
      alignSelf: 'stretch',
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 8,
    },
    wide: { minWidth: 68 },
    caption: {
      paddingHorizontal: 5,
      paddingVertical: 2,
      ...textStyle.caption,
      letterSpacing: 1,
      color: color.fg,
      backgroundColor: alpha(color.panel, 0.86),
      borderRadius: radius.xs,
    },
    // To the side, where it leaves the shot's origin in sight.
    toggle: { alignSelf: 'flex-start', maxWidth: '44%', paddingHorizontal: 14, paddingVertical: 9 },
    action: { flexGrow: 1, minWidth: 90, paddingHorizontal: 8 },
    actionText: { ...textStyle.detail, fontWeight: '700', letterSpacing: 1, textAlign: 'center', color: color.green },
    reset: { color: color.amber },
    done: { backgroundColor: color.greenMuted, borderColor: color.greenMuted },
    doneText: { color: color.onFill },
  };
});
