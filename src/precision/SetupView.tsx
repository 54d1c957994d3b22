/*
 * A form for the replica, the distance and the BB mass that precede a group. It is fully
 * controlled: values come in as props and edits go straight back through callbacks, so the parent
 * holds the state. Distance and mass travel as typed text, which `amountOf` in the practice module
 * can turn into a number or null. Without any replica a warning replaces the whole form.
 */
import { Text, View } from 'react-native';
import { replicaName } from '#/equipment/registry/labels';
import type { Marcadora } from '#/equipment/registry/repository';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { Dropdown, MassField, NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/**
 * Kept as text, since a number would lose the last zero of 0.20 or 0.30 when shown.
 */
const BB_MASS_OPTIONS = ['0.20', '0.23', '0.25', '0.28', '0.30', '0.32', '0.40'].map((value) => ({
  value,
  label: value,
}));

interface Props {
  lang: string;
  markers: Marcadora[];
  /**
   * An empty id means that none is chosen, and keeps the start button disabled.
   */
  marcadoraId: string;
  onMarcadora: (id: string) => void;
  distance: string;
  onDistance: (text: string) => void;
  /** The distance is a reading of the rangefinder. */
  measured: boolean;
  onMeasure: () => void;
  bb: string;
  onBb: (text: string) => void;
  onStart: () => void;
}

/**
 * Only the replica is required to start; distance and mass may stay empty. A measured distance
 * gets a mark behind its unit, but the field goes on reporting edits through `onDistance`.
 */
export function SetupView(props: Props) {
  const { lang, markers, marcadoraId, onMarcadora, bb, onBb, onStart } = props;
  const { distance, onDistance, measured, onMeasure } = props;
  // This comes before the form because a group is stored under a replica's id, so without one
  // there is nothing to start.
  if (markers.length === 0) return <Text style={s.warning}>{t(lang, 'precision.no_marcadora')}</Text>;
  return (
    <>
      <SectionHeader label={t(lang, 'precision.setup_head')} />
      <Dropdown
        label={t(lang, 'precision.setup_marcadora')}
        options={markers.map(({ id, name }) => ({ value: id, label: replicaName(lang, name) }))}
        value={marcadoraId}
        onChange={onMarcadora}
      />
      <View style={s.row}>
        <View style={s.distance}>
          <NumField
            label={t(lang, 'precision.setup_distance')}
            unit={measured ? 'm ◎' : 'm'}
            value={distance}
            positive
            onChange={onDistance}
          />
        </View>
        <Button
          label={t(lang, 'precision.measure_distance')}
          variant="outline"
          size="sm"
          style={s.measure}
          onPress={onMeasure}
        />
      </View>
      <MassField
        label={t(lang, 'precision.setup_bb')}
        unit="g"
        options={BB_MASS_OPTIONS}
        value={bb}
        positive
        onChange={onBb}
      />
      <Button label={t(lang, 'precision.setup_start')} disabled={!marcadoraId} style={s.start} onPress={onStart} />
    </>
  );
}

const s = themed(() => ({
  warning: { marginTop: 22, ...textStyle.paragraph, lineHeight: 20, color: tokens.color.amber },
  row: { flexDirection: 'row', gap: 10 },
  distance: { flex: 1 },
  // Level with the field's box, whatever stands below that.
  measure: { alignSelf: 'flex-start', minHeight: 44, maxWidth: '50%', marginTop: 23 },
  start: { marginTop: 8 },
}));
