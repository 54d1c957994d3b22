/*
 * Turns a solved shot into what the user reads: a list of coaching tips and a grid of result
 * tiles. No ballistics are worked out here; the components choose words, number formats and
 * colours from LabSolution and LabShot. Tip and Tile are memoised and get finished strings, so a
 * new solution redraws just those whose text or colour changed. A press on a tile goes back to the
 * caller through onHelp, which has to keep its identity for that to work.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { tipText } from '#/ballistics/tipText';
import { distText, fmtDisp, U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { helpOn } from '#/i18n/extraWords';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { perceptionLook } from './impactPerception';
import { type LabShot, type LabSolution, labTips } from './lab';

/**
 * Each value is a key of tokens.color, looked up when a tip renders. The keys also type the
 * severity of Tip, so a further severity needs an entry here.
 */
const SEVERITY = { bad: 'dangerInk', warn: 'amber', good: 'green' } as const;

export function Coaching({ lab }: { lab: LabSolution }) {
  const lang = useLang();
  const units = useUnits();
  const tips = labTips(lab, units);
  // Leaves before the heading, which would otherwise stand above an empty list.
  if (tips.length === 0) return null;
  return (
    <View style={s.coaching}>
      <Text accessibilityRole="header" style={s.heading}>
        {t(lang, 'tools.hop_coach')}
      </Text>
      {tips.map((tip) => (
        <Tip key={tip.key} severity={tip.severity} text={tipText(lang, tip)} />
      ))}
    </View>
  );
}

/**
 * Takes the finished text rather than the tip object: memo compares props shallowly, and equal
 * strings match even when the tip objects have been built anew.
 */
const Tip = memo(function Tip({ severity, text }: { severity: keyof typeof SEVERITY; text: string }) {
  // Memo skips the render while the props are equal, so a change of theme has to reach the
  // component through this hook.
  useThemeVersion();
  return (
    <View style={s.tip}>
      <View style={[s.severity, { backgroundColor: tokens.color[SEVERITY[severity]] }]} />
      <Text style={s.tipText}>{text}</Text>
    </View>
  );
});

interface TilesProps {
  lab: LabSolution;
  shot: LabShot;
  /** Pass the same function on every render. */
  onHelp: OnHelp;
}

/** Without a text, the scale of impact perception explains the tile. */
type OnHelp = (title: string, text?: string) => void;

export function ResultTiles({ lab, shot, onHelp }: TilesProps) {
  const lang = useLang();
  const units = useUnits();
  const { metrics, reachesTarget, energyAtTargetJ, holdoverDeg } = shot;
  // Time, energy and drift at the target exist together or not at all, so this one test decides
  // whether those tiles show a number or a dash. An energy of 0 still counts as a value.
  const arrives = energyAtTargetJ !== null;
  // Shared by the angle and the effective range; the other tiles keep the default tone.
  const tone = reachesTarget ? 'green' : 'amber';
  // Below one degree the tile shows a plain 0: 0.9 gives "0", while 1 is formatted with one
  // decimal. A null or negative angle takes the same way, and the null test is what allows
  // holdoverDeg to go to fmt as a number.
  const elevated = holdoverDeg !== null && holdoverDeg >= 1;
  const label = (key: TextKey) => fill(t(lang, key), { m: distText(lab.targetM, units) });

  // Height and drift come in metres and are multiplied by 100 for the "small" format, so 0.35 m
  // goes in as 35. The energy tile leaves out help on purpose of the OnHelp contract, and it alone
  // passes energyJ, which gives it a band colour.
  return (
    <View style={s.tiles}>
      <Tile
        label={label('tools.hop_angle')}
        help={t(lang, 'tools.hop_help_holdover')}
        onHelp={onHelp}
        value={reachesTarget ? (elevated ? fmt(holdoverDeg, 1) : '0') : '✕'}
        unit={reachesTarget ? '°' : undefined}
        tone={tone}
      />
      <Tile
        label={label('tools.hop_eff_range')}
        help={t(lang, 'tools.hop_help_effrange')}
        onHelp={onHelp}
        value={fmtDisp('dist', lab.effectiveRangeM, units)}
        unit={U.dist(units)}
        tone={tone}
      />
      <Tile
        label={label('tools.hop_max_height')}
        help={t(lang, 'tools.hop_help_maxrise')}
        onHelp={onHelp}
        value={fmtDisp('small', metrics.maxHeightM * 100, units)}
        unit={U.small(units)}
      />
      <Tile
        label={label('tools.hop_tof')}
        help={t(lang, 'tools.hop_help_tof')}
        onHelp={onHelp}
        value={arrives ? fmt(metrics.timeToZeroS, 2) : '—'}
        unit={t(lang, 'tools.hop_s')}
      />
      <Tile
        label={label('tools.hop_energy_rem')}
        onHelp={onHelp}
        value={arrives ? fmt(energyAtTargetJ, 2) : '—'}
        unit={t(lang, 'tools.joules')}
        energyJ={energyAtTargetJ}
      />
      <Tile
        label={label('tools.hop_drift')}
        help={t(lang, 'tools.hop_help_drift')}
        onHelp={onHelp}
        value={arrives ? fmtDisp('small', metrics.driftAtZeroM * 100, units) : '—'}
        unit={U.small(units)}
      />
    </View>
  );
}

interface TileProps {
  label: string;
  value: string;
  unit?: string;
  /**
   * Colours the value alone, and gives way to the ink of a perception band.
   */
  tone?: 'fg' | 'green' | 'amber';
  /** Colours the tile by how much of the hit is felt. */
  energyJ?: number | null;
  help?: string;
  onHelp: OnHelp;
}

/**
 * Press is the last child and fills the tile, so it lies above the texts and takes the touch; a
 * sibling placed after it would cover it. It also carries the spoken label, which is why the "?"
 * is hidden from screen readers.
 */
const Tile = memo(function Tile({ label, value, unit, tone = 'fg', energyJ = null, help, onHelp }: TileProps) {
  const lang = useLang();
  useThemeVersion();
  const { color } = tokens;
  // Tests for null rather than falsiness, so an energy of 0 J is still looked up in the scale.
  const band = energyJ === null ? null : perceptionLook(energyJ);
  const quiet = { color: band?.ink ?? color.dim };
  // Border and background take the same band colour. The border seems to vanish but keeps its
  // width, so the tile does not change size.
  return (
    <View style={[s.tile, band && { backgroundColor: band.fill, borderColor: band.fill }]}>
      <View style={s.tileHead}>
        <FitText numberOfLines={2} style={[s.tileLabel, quiet]}>
          {label}
        </FitText>
        <Text aria-hidden style={[s.tileHelp, { color: band?.ink ?? color.green }]}>
          ?
        </Text>
      </View>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[s.tileValue, { color: band?.ink ?? color[tone] }]}>
        {value}
        {unit && <Text style={[s.tileUnit, quiet]}> {unit}</Text>}
      </Text>
      {/* The "?" is too small for a glove, so the whole tile stands for it. */}
      <Press
        accessibilityRole="button"
        accessibilityLabel={helpOn(lang, label)}
        style={StyleSheet.absoluteFill}
        onPress={() => onHelp(label, help)}
      />
    </View>
  );
});

const s = themed(() => {
  const { color, font, radius } = tokens;
  // Three tiles fit in a row: their bases take 90% of the width, the gaps fit in the rest, and
  // flexGrow shares out what is left. A fourth would need 120% and wraps.
  return {
    coaching: { marginBottom: 14, gap: 8 },
    heading: { ...textStyle.caption, letterSpacing: 2, color: color.dim },
    tip: { flexDirection: 'row' },
    severity: { width: 8, height: 8, marginTop: 6, marginRight: 10, borderRadius: 2 },
    tipText: { flex: 1, ...textStyle.note, lineHeight: 20, color: color.fg },

    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
    tile: {
      flexGrow: 1,
      flexBasis: '30%',
      justifyContent: 'space-between',
      paddingVertical: 10,
      paddingHorizontal: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    tileHead: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 6 },
    tileLabel: { flexShrink: 1, fontFamily: font.mono, fontSize: 8.5, lineHeight: 12, letterSpacing: -0.2 },
    tileHelp: { marginLeft: 2, ...textStyle.label, lineHeight: 12 },
    tileValue: { ...textStyle.headline, fontWeight: '600' },
    tileUnit: { ...textStyle.label, fontWeight: '400' },
  };
});
