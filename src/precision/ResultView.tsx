/*
 * Shows the figures of one group with a read-only drawing of its impacts, then lets the shooter
 * save or discard it. It keeps no state: the parent owns `saving` and `saved`, and the buttons
 * only call back to it. Until `saved` is true, discard and save stand side by side; after that a
 * confirmation and a single closing button take their place. Values that are missing arrive as
 * null and are told apart from zero.
 */
import { Text, View } from 'react-native';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Readout } from '#/ui/display/Readout';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { GroupMetrics, MpiDirection } from './groupMetrics';
import { shared } from './styles';
import { TargetCanvas } from './TargetCanvas';
import type { TargetImpact } from './target';

interface Figures {
  lang: string;
  metrics: GroupMetrics;
  /**
   * A share, not a percentage: 0.9 is shown as 90 %. Null gives a dash without a unit.
   */
  onSheet: number | null;
  /**
   * With a number the count reads like "9 / 10"; with null it stands alone.
   */
  shotsDeclared: number | null;
  /**
   * In metres; null leaves the readout out instead of showing a dash.
   */
  distance: number | null;
  bb: number | null;
}

interface Props extends Figures {
  impacts: TargetImpact[];
  /**
   * While true, discarding is disabled, so the group can't be thrown away halfway through being
   * stored.
   */
  saving: boolean;
  saved: boolean;
  onSave: () => void;
  onBack: () => void;
  onDone: () => void;
}

/**
 * There is no entry for 'center', so that value has to be filtered out before a lookup.
 */
const DIRECTION_WORDS = {
  up: 'precision.off_high',
  down: 'precision.off_low',
  left: 'precision.off_left',
  right: 'precision.off_right',
} as const;

/**
 * The vertical word comes first: 'down' and 'right' give the words for low and right, with a space
 * between. When both axes are 'center', nothing is left to join and the empty text falls through
 * to the word for centred.
 */
function directionWords(lang: string, { vertical, horizontal }: MpiDirection): string {
  const words = [vertical, horizontal].filter((way) => way !== 'center').map((way) => t(lang, DIRECTION_WORDS[way]));
  return words.join(' ') || t(lang, 'precision.off_centered');
}

export function ResultView({ impacts, saving, saved, onSave, onBack, onDone, ...figures }: Props) {
  // Both are read from the rest object instead of the parameter list, so that the spread into
  // `Readouts` still contains them.
  const { lang, metrics } = figures;
  return (
    <>
      <SectionHeader label={t(lang, 'precision.result_head')} style={shared.firstHeading} />
      <TargetCanvas impacts={impacts} mpi={metrics.mpi} editable={false} />
      <Readouts {...figures} />
      <Text style={shared.hint}>{t(lang, 'precision.coach_hop')}</Text>
      {saved ? (
        <>
          <Text accessibilityRole="alert" style={s.saved}>
            {t(lang, 'precision.saved')}
          </Text>
          <Button label={t(lang, 'common.done')} onPress={onDone} />
        </>
      ) : (
        <View style={shared.row}>
          <Button
            label={t(lang, 'precision.discard')}
            variant="neutral"
            disabled={saving}
            style={shared.lesser}
            onPress={onBack}
          />
          <Button label={t(lang, 'precision.save')} busy={saving} style={shared.greater} onPress={onSave} />
        </View>
      )}
    </>
  );
}

/**
 * The null checks are strict, so a rate of 0 reads 0 % and isn't mistaken for a missing one.
 */
function Readouts({ lang, metrics, onSheet, shotsDeclared, distance, bb }: Figures) {
  const { count, groupSizeCm, meanRadiusCm, cepCm, mpiOffsetCm, mpiDirection } = metrics;
  return (
    <View style={s.readouts}>
      <Readout
        label={t(lang, 'precision.r_count')}
        value={shotsDeclared === null ? count : `${count} / ${shotsDeclared}`}
      />
      <Readout
        label={t(lang, 'precision.r_on_sheet')}
        value={onSheet === null ? '—' : Math.round(onSheet * 100)}
        unit={onSheet === null ? undefined : '%'}
      />
      <Readout label={t(lang, 'precision.r_group')} value={fmt(groupSizeCm, 1)} unit="cm" />
      <Readout label={t(lang, 'precision.r_mean_radius')} value={fmt(meanRadiusCm, 1)} unit="cm" />
      <Readout label={t(lang, 'precision.r_cep')} value={fmt(cepCm, 1)} unit="cm" />
      <Readout
        label={t(lang, 'precision.r_mpi')}
        value={`${fmt(mpiOffsetCm, 1)} cm · ${directionWords(lang, mpiDirection)}`}
        tone="amber"
      />
      {distance !== null && <Readout label={t(lang, 'precision.r_distance')} value={fmt(distance, 0)} unit="m" />}
      {bb !== null && <Readout label={t(lang, 'precision.r_bb')} value={fmt(bb)} unit="g" />}
    </View>
  );
}

const s = themed(() => ({
  readouts: { marginTop: 10, marginBottom: 16 },
  // As high as the buttons that it replaces, so that the second tap of a double tap doesn't land on DONE.
  saved: { paddingVertical: 18, textAlign: 'center', ...textStyle.paragraph, color: tokens.color.green },
}));
