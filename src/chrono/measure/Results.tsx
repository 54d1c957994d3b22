import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { Note } from '#/chrono/Note';
import { conf } from '#/core/conf';
import { replicaName } from '#/equipment/registry/labels';
import { marcadoraById } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { useRegulation } from '#/tools/rules/regulation';
import { Button } from '#/ui/controls/Button';
import { DataTable } from '#/ui/display/DataTable';
import { RauSwatch, rauInk } from '#/ui/display/RauSwatch';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import type { Run } from './bench';
import { type ChronoRow, powerClass, type Summary, summarise } from './session';

interface Props {
  rows: ChronoRow[];
  /** What the rows were measured with. */
  run: Run | null;
  /** The screen shows other figures by now. */
  outdated: boolean;
  saved: boolean;
  onReset: () => void;
  onSave: () => void;
}

const origin = (lang: string, { marcadoraId, bench }: Run) =>
  `${replicaName(lang, marcadoraById(marcadoraId)?.name ?? '')} · ${fmt(bench.bbMassG)} g · ${bench.distanceM} m`;

export const Results = memo(function Results({ rows, run, outdated, saved, onReset, onSave }: Props) {
  const lang = useLang();
  useThemeVersion();
  const summary = summarise(rows);
  const { stats, keep, dropped, tooFew, inconsistent } = summary;
  const min = conf.chronograph.outlier.minSamples;
  return (
    <>
      {run && outdated && <Note tone="amber" text={`⚠ ${origin(lang, run)}`} />}
      {run && stats.n > 0 && <Figures summary={summary} massG={run.bench.bbMassG} />}
      {tooFew && <Note tone="amber" text={fill(t(lang, 'tools.chrono_samples_hint'), { min, n: stats.n })} />}
      {dropped > 0 && <Note text={fill(t(lang, 'tools.chrono_out_dropped'), { n: dropped })} />}
      {inconsistent && (
        <Note tone="dangerInk" text={fill(t(lang, 'tools.chrono_inconsistent'), { n: dropped, m: rows.length })} />
      )}
      {rows.length > 0 && (
        <>
          <View style={s.table}>
            <DataTable
              head={['#', t(lang, 'tools.fps'), 'J', 'Δt']}
              rows={rows.map(({ n, fps, joules, dtMs }, row) => ({
                cells: [String(n), fmt(fps, 0), fmt(joules, 2), fmt(dtMs, 1)],
                struck: !keep[row],
              }))}
            />
          </View>
          {dropped > 0 && <Note text={t(lang, 'tools.chrono_out_legend')} />}
          <View style={s.actions}>
            <Button variant="neutral" size="sm" label={t(lang, 'tools.chrono_reset')} onPress={onReset} />
            <Button
              size="sm"
              label={t(lang, saved ? 'tools.chrono_saved' : 'tools.chrono_save')}
              disabled={saved || !(stats.meanFps > 0)}
              style={s.save}
              onPress={onSave}
            />
          </View>
        </>
      )}
    </>
  );
});

function Figures({ summary: { stats, tooFew, inconsistent }, massG }: { summary: Summary; massG: number }) {
  const lang = useLang();
  useRegulation();
  const { color } = tokens;
  const category = powerClass(stats, massG);
  const ink = category ? rauInk(category.color) : color.green;
  const meanInk = tooFew || inconsistent ? color.amber : ink;
  return (
    <View style={s.figures}>
      <Figure label={t(lang, 'tools.chrono_shots')} value={String(stats.n)} ink={ink} />
      <Figure label={t(lang, 'tools.chrono_mean')} value={fmt(stats.meanFps, 0)} ink={meanInk} />
      <Figure label={t(lang, 'tools.chrono_sd')} value={fmt(stats.sdFps, 1)} ink={color.fg} />
      <Figure label={t(lang, 'tools.chrono_spread')} value={fmt(stats.spreadFps, 0)} ink={color.fg} />
      {category && (
        <Figure label="RAU" value={category.key.toUpperCase()} ink={ink} left={<RauSwatch color={category.color} />} />
      )}
    </View>
  );
}

function Figure({ label, value, ink, left }: { label: string; value: string; ink: string; left?: ReactNode }) {
  return (
    <View accessible role="group" aria-label={`${label}: ${value}`} style={s.figure}>
      <FitText style={s.label}>{label}</FitText>
      <View style={s.valueRow}>
        {left}
        <Text style={[s.value, { color: ink }]}>{value}</Text>
      </View>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    figures: {
      flexDirection: 'row',
      marginBottom: 12,
      paddingHorizontal: 4,
      paddingVertical: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    figure: {
      // A long label takes the room that a short one leaves.
      flexGrow: 1,
      flexShrink: 1,
      minWidth: 0,
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: 4,
      paddingHorizontal: 3,
    },
    label: { alignSelf: 'stretch', textAlign: 'center', ...textStyle.micro, letterSpacing: 1, color: color.dim },
    valueRow: { flexDirection: 'row', alignItems: 'center', gap: 5 },
    value: textStyle.headline,
    table: { marginBottom: 12 },
    actions: { flexDirection: 'row', gap: 10 },
    save: { flex: 1 },
  };
});
