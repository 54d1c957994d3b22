import type { StackScreenProps } from '@react-navigation/stack';
import { Text, View } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { deletePrecision, listPrecision, type PrecisionSession } from '#/equipment/registry/logs';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Cell, Cells } from '#/ui/display/Cells';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { entryStyle, LogList, useOfReplica } from './LogList';
import { compareBbs, summarize } from './precisionSummary';

const percent = (fraction: number) => `${Math.round(fraction * 100)}%`;

export function PrecisionLog({ route }: StackScreenProps<StackParams, 'PrecisionLog'>) {
  const lang = useLang();
  const log = useOfReplica<PrecisionSession[]>(listPrecision, route.params.id, []);
  return (
    <LogList
      title={t(lang, 'precision.hist_title')}
      emptyText={t(lang, 'precision.empty_log')}
      log={log}
      remove={deletePrecision}
      describe={({ groupCm, impactsDetected, shotsDeclared, measuredAt, ...session }) => ({
        title: (
          <Text>
            {fmt(groupCm, 1)}{' '}
            <Text style={entryStyle.unit}>
              cm{'  ·  '}
              {impactsDetected}
              {shotsDeclared !== null && `/${shotsDeclared}`} {t(lang, 'precision.impacts')}
            </Text>
          </Text>
        ),
        about: [
          fmtDate(measuredAt),
          session.distanceM !== null && `${fmt(session.distanceM, 0)} m`,
          session.bbWeightG !== null && `${fmt(session.bbWeightG)} g`,
          session.onSheetRate !== null && percent(session.onSheetRate),
          `MPI ${fmt(session.mpiOffsetCm, 1)} cm`,
        ]
          .filter(Boolean)
          .join(' · '),
      })}
    >
      {log.data.length > 0 && <Summary sessions={log.data} />}
    </LogList>
  );
}

function Summary({ sessions }: { sessions: PrecisionSession[] }) {
  const lang = useLang();
  const { bestGroupCm, avgGroupCm } = summarize(sessions);
  const bbs = compareBbs(sessions);
  return (
    <>
      <Cells>
        <Cell label={t(lang, 'precision.sum_sessions')} value={String(sessions.length)} />
        <Cell label={t(lang, 'precision.sum_best')} value={fmt(bestGroupCm, 1)} unit="cm" />
        <Cell label={t(lang, 'precision.sum_avg')} value={fmt(avgGroupCm, 1)} unit="cm" />
      </Cells>
      {bbs.length > 1 && (
        <View style={s.bbs}>
          <Text accessibilityRole="header" style={s.heading}>
            {t(lang, 'precision.bb_compare')}
          </Text>
          {bbs.map((bb, rank) => (
            <View key={bb.bbWeightG} style={s.bb}>
              <Text style={[s.mass, rank === 0 && s.best]}>
                {rank === 0 && '★ '}
                {bb.bbWeightG === null ? t(lang, 'precision.bb_none') : `${fmt(bb.bbWeightG)} g`}
              </Text>
              <Text style={s.figures}>
                {fmt(bb.avgGroupCm, 1)} cm · {bb.sessions}×{bb.avgOnSheet !== null && ` · ${percent(bb.avgOnSheet)}`}
              </Text>
            </View>
          ))}
        </View>
      )}
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    bbs: {
      gap: 9,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    heading: { ...textStyle.caption, letterSpacing: 2, color: color.green },
    bb: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
    mass: { ...textStyle.detail, color: color.fg },
    best: { color: color.amber },
    figures: { flexShrink: 1, textAlign: 'right', ...textStyle.detail, color: color.dim },
  };
});
