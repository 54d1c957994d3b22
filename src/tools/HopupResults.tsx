import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import { type TextKey, t } from '#/i18n/t';
import { fmt } from '#/ui/numbers';
import { Press } from '#/ui/Press';
import { themed, tokens } from '#/ui/theme';
import { perceptionColor } from './impactPerception';
import { type LabShot, type LabSolution, labTips } from './lab';
import { tipText } from './tipText';
import { distText, fmtDisp, U } from './units';

export interface Explanation {
  title: string;
  body: string;
}

const SEVERITY = { bad: 'dangerInk', warn: 'amber', good: 'green' } as const;

export function Coaching({ lab }: { lab: LabSolution }) {
  const { lang, units } = useSession();
  const tips = labTips(lab, units);
  if (tips.length === 0) return null;
  return (
    <View style={s.coaching}>
      <Text accessibilityRole="header" style={s.heading}>
        {t(lang, 'tools.hop_coach')}
      </Text>
      {tips.map((tip) => (
        <View key={tip.key} style={s.tip}>
          <View style={[s.severity, { backgroundColor: tokens.color[SEVERITY[tip.severity]] }]} />
          <Text style={s.tipText}>{tipText(lang, tip)}</Text>
        </View>
      ))}
    </View>
  );
}

interface TilesProps {
  lab: LabSolution;
  shot: LabShot;
  onHelp: (explanation: Explanation) => void;
  onEnergyHelp: () => void;
}

export function ResultTiles({ lab, shot, onHelp, onEnergyHelp }: TilesProps) {
  const { lang, units } = useSession();
  const { metrics, reachesTarget, energyAtTargetJ, holdoverDeg } = shot;
  const arrives = energyAtTargetJ !== null;
  const tone = reachesTarget ? 'green' : 'amber';
  const elevated = holdoverDeg !== null && holdoverDeg >= 1;

  const label = (key: TextKey) => t(lang, key).replace('{m}', distText(lab.targetM, units));
  const explained = (key: TextKey, help: TextKey) => ({
    label: label(key),
    onHelp: () => onHelp({ title: label(key), body: t(lang, help) }),
  });

  return (
    <View style={s.tiles}>
      <Tile
        {...explained('tools.hop_angle', 'tools.hop_help_holdover')}
        value={reachesTarget ? (elevated ? fmt(holdoverDeg, 1) : '0') : '✕'}
        unit={reachesTarget ? '°' : undefined}
        tone={tone}
      />
      <Tile
        {...explained('tools.hop_eff_range', 'tools.hop_help_effrange')}
        value={fmtDisp('dist', lab.effectiveRangeM, units)}
        unit={U.dist(units)}
        tone={tone}
      />
      <Tile
        {...explained('tools.hop_max_height', 'tools.hop_help_maxrise')}
        value={fmtDisp('small', metrics.maxHeightM * 100, units)}
        unit={U.small(units)}
      />
      <Tile
        {...explained('tools.hop_tof', 'tools.hop_help_tof')}
        value={arrives ? fmt(metrics.timeToZeroS, 2) : '—'}
        unit={t(lang, 'tools.hop_s')}
      />
      <Tile
        label={label('tools.hop_energy_rem')}
        onHelp={onEnergyHelp}
        value={arrives ? fmt(energyAtTargetJ, 2) : '—'}
        unit={t(lang, 'tools.joules')}
        bandColor={arrives ? perceptionColor(energyAtTargetJ) : null}
      />
      <Tile
        {...explained('tools.hop_drift', 'tools.hop_help_drift')}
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
  tone?: 'fg' | 'green' | 'amber' | 'danger';
  /** Six hex digits. */
  bandColor?: string | null;
  onHelp?: () => void;
}

function Tile({ label, value, unit, tone = 'fg', bandColor = null, onHelp }: TileProps) {
  const { color } = tokens;
  const ink = bandColor && inkOn(bandColor);
  const valueColor = ink ?? color[tone === 'danger' ? 'dangerInk' : tone];
  const quiet = { color: ink ?? color.dim };
  return (
    <View style={[s.tile, bandColor !== null && { backgroundColor: bandColor, borderColor: bandColor }]}>
      <View style={s.tileHead}>
        <Text numberOfLines={1} style={[s.tileLabel, quiet]}>
          {label}
        </Text>
        {onHelp && (
          <Press reach={12} accessibilityRole="button" accessibilityLabel={`Help: ${label}`} onPress={onHelp}>
            <Text style={[s.tileHelp, { color: ink ?? color.green }]}>?</Text>
          </Press>
        )}
      </View>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[s.tileValue, { color: valueColor }]}>
        {value}
        {unit && <Text style={[s.tileUnit, quiet]}> {unit}</Text>}
      </Text>
    </View>
  );
}

function inkOn(hex: string): string {
  const [red, green, blue] = [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16));
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255 > 0.6 ? '#06120b' : '#eafff3';
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    coaching: { marginBottom: 14, gap: 8 },
    heading: { fontFamily: font.mono, fontSize: 10, letterSpacing: 2, color: color.dim },
    tip: { flexDirection: 'row' },
    severity: { width: 8, height: 8, marginTop: 6, marginRight: 10, borderRadius: 2 },
    tipText: { flex: 1, fontFamily: font.body, fontSize: 13, lineHeight: 20, color: color.fg },

    tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
    tile: {
      flexGrow: 1,
      flexBasis: '30%',
      paddingVertical: 10,
      paddingHorizontal: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    tileHead: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 6 },
    tileLabel: { flexShrink: 1, fontFamily: font.mono, fontSize: 8.5, lineHeight: 12, letterSpacing: -0.2 },
    tileHelp: { marginLeft: 2, fontFamily: font.mono, fontSize: 11, lineHeight: 12 },
    tileValue: { fontFamily: font.display, fontSize: 22, fontWeight: '600' },
    tileUnit: { fontFamily: font.mono, fontSize: 11, fontWeight: '400' },
  };
});
