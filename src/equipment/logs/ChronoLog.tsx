import type { StackScreenProps } from '@react-navigation/stack';
import { memo } from 'react';
import { Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { conf } from '#/core/conf';
import type { StackParams } from '#/core/navigation/routes';
import { type ChronoSession, listChrono, setChronoBaseline } from '#/equipment/registry/logs';
import { applyChronoBaselineToSetup, deleteSpeed, logSpeed } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fmt, num, wholeNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { polyline } from '#/ui/charts/paths';
import { Press } from '#/ui/controls/Press';
import { AuthField } from '#/ui/fields/AuthField';
import { Pair, useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { speedAt020, speedTrend, TREND_BOX } from './chronoTrend';
import { entryStyle, LogList, NewEntry, useOfReplica } from './LogList';

export function ChronoLog({ route }: StackScreenProps<StackParams, 'ChronoLog'>) {
  const lang = useLang();
  const { id } = route.params;
  const log = useOfReplica<ChronoSession[]>(listChrono, id, []);
  return (
    <LogList
      title={t(lang, 'equipment.hist_chrono')}
      emptyText={t(lang, 'equipment.empty_chrono')}
      log={log}
      remove={(sessionId) => deleteSpeed(id, sessionId)}
      describe={(session) => ({
        title: (
          <Text>
            {fmt(session.fps, 0)} <Text style={entryStyle.unit}>fps</Text> @ {fmt(session.bbMassG)}{' '}
            <Text style={entryStyle.unit}>g</Text>
          </Text>
        ),
        about: <About session={session} />,
        notes: session.notes,
        right: <Baseline session={session} reload={log.reload} />,
      })}
    >
      <NewSession id={id} onSaved={log.reload} />
      <Trend sessions={log.data} />
    </LogList>
  );
}

function NewSession({ id, onSaved }: { id: string; onSaved: () => void }) {
  const lang = useLang();
  const { texts, setTexts, field } = useTexts({
    fps: '',
    massG: fmt(conf.tools.defaults.bbMassG),
    shots: '',
    sd: '',
    notes: '',
  });
  const fps = num(texts.fps);
  const bbMassG = num(texts.massG);
  const shots = wholeNum(texts.shots);
  const valid = fps > 0 && bbMassG > 0 && !(shots < 0);
  const save = async () => {
    await logSpeed(id, {
      fps,
      bbMassG,
      shots,
      sdFps: num(texts.sd),
      notes: texts.notes.trim() || null,
    });
    setTexts({ fps: '', shots: '', sd: '', notes: '' });
    onSaved();
  };
  return (
    <NewEntry label={t(lang, 'equipment.add_chrono')} valid={valid} save={save}>
      <Pair>
        <NumField positive label={t(lang, 'equipment.fps')} unit="fps" {...field('fps')} />
        <NumField positive label={t(lang, 'equipment.bb_mass')} unit="g" {...field('massG')} />
      </Pair>
      <Pair>
        <NumField whole label={t(lang, 'equipment.shots')} {...field('shots')} />
        <NumField label={t(lang, 'equipment.sd')} unit="σ" {...field('sd')} />
      </Pair>
      <AuthField label={t(lang, 'equipment.notes')} autoCapitalize="sentences" {...field('notes')} />
    </NewEntry>
  );
}

const METHODS = {
  acoustic_calibrated: ['tools.chrono_method_calibrated', 'green'],
  acoustic_quick: ['tools.chrono_method_quick', 'amber'],
  manual: ['tools.chrono_method_manual', 'dim'],
} as const;

function About({ session }: { session: ChronoSession }) {
  const lang = useLang();
  const { sdFps, shots } = session;
  const [method, tone] = METHODS[session.method];
  return (
    <Text>
      {fmt(speedAt020(session), 0)} fps@0.20
      {sdFps !== null && ` · σ ${fmt(sdFps, 1)}`}
      {shots !== null && ` · ${shots} ${t(lang, 'equipment.shots_short')}`}
      {' · '}
      {/* The tick stays on the line of its word. */}
      <Text style={{ color: tokens.color[tone] }}>{t(lang, method).replace(' ✓', '\u00a0✓')}</Text>
    </Text>
  );
}

/** One session of the replica can be the reference of its setup. */
function Baseline({ session, reload }: { session: ChronoSession; reload: () => Promise<void> }) {
  const { id, marcadoraId, fps, bbMassG, isBaseline } = session;
  const [, write] = useWriting('equipment.baseline');
  const choose = async () => {
    await setChronoBaseline(marcadoraId, id);
    await applyChronoBaselineToSetup(marcadoraId, fps, bbMassG);
    await reload();
  };
  return (
    <Press
      reach={8}
      accessibilityRole="radio"
      accessibilityLabel={`★ ${fmt(fps, 0)} fps @ ${fmt(bbMassG)} g`}
      aria-checked={isBaseline}
      onPress={() => write(choose)}
    >
      <Text style={[s.star, isBaseline && s.chosen]}>{isBaseline ? '★' : '☆'}</Text>
    </Press>
  );
}

const DOT = 1.8;
const { width, height, margin } = TREND_BOX;

const Trend = memo(function Trend({ sessions }: { sessions: ChronoSession[] }) {
  const lang = useLang();
  useThemeVersion();
  const trend = speedTrend(sessions);
  if (!trend) return null;
  const dot = `a${DOT} ${DOT} 0 1 0 ${2 * DOT} 0a${DOT} ${DOT} 0 1 0 ${-2 * DOT} 0`;
  const { color } = tokens;
  return (
    <View style={s.trend}>
      <View style={s.trendHead}>
        <Text style={s.trendLabel}>{t(lang, 'equipment.trend_label')}</Text>
        <Text style={s.trendRange}>
          {fmt(trend.min, 0)}–{fmt(trend.max, 0)} fps
        </Text>
      </View>
      <Svg width="100%" height={height} viewBox={`0 0 ${width} ${height}`} preserveAspectRatio="none" fill="none">
        <Path d={`M${margin} ${height - margin}H${width - margin}`} stroke={color.borderSoft} />
        <Path d={polyline(trend.points)} stroke={color.green} strokeWidth={1.5} strokeLinejoin="round" />
        <Path d={trend.points.map(([x, y]) => `M${x - DOT} ${y}${dot}`).join('')} fill={color.green} />
      </Svg>
    </View>
  );
});

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    star: { fontSize: 20, lineHeight: 22, color: color.faint },
    chosen: { color: color.amber },
    trend: {
      paddingVertical: 10,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    trendHead: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 6, paddingHorizontal: 12 },
    trendLabel: { ...textStyle.micro, letterSpacing: 2, color: color.dim },
    trendRange: { ...textStyle.label, color: color.fg },
  };
});
