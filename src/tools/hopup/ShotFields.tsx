/*
 * Lays out the inputs of a shot, speed, BB mass and target distance, in one row, with an optional
 * note below on where the speed came from. It holds no state: the caller owns the texts, and each
 * edit goes up through a callback and comes back as a new value.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { U } from '#/ballistics/units';
import type { ShotSetup } from '#/equipment/registry/repository';
import { useLang, useUnits } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { BB_OPTIONS } from '#/tools/calculators/speedControls';
import { MassField, NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

/**
 * The values stay text, so a half-typed number can be shown as it is; parsing is left to the
 * caller.
 */
interface Props {
  fps: string;
  /** The speed follows the chronograph reading. */
  derived: boolean;
  /** The reading that the replica's speed came from, while that is the one shown. */
  source?: ShotSetup['fpsFrom'];
  mass: string;
  /**
   * In the unit shown beside the field, which follows the user's choice, so it is not necessarily
   * metres.
   */
  distance: string;
  onFps: (text: string) => void;
  onMass: (text: string) => void;
  onDistance: (text: string) => void;
  onDistanceHelp: () => void;
}

/**
 * Memo helps only while the caller passes the same callbacks from render to render.
 */
export const ShotFields = memo(function ShotFields(props: Props) {
  useThemeVersion();
  const lang = useLang();
  const units = useUnits();
  // Independent of derived: derived locks the speed field, whereas source adds the note below the
  // row.
  const { source } = props;
  return (
    <>
      <View style={s.row}>
        <View style={s.field}>
          <NumField
            label={t(lang, 'tools.fps')}
            unit="fps"
            value={props.fps}
            editable={!props.derived}
            onChange={props.onFps}
          />
        </View>
        <View style={s.field}>
          <MassField
            label={t(lang, 'tools.bb_g')}
            unit={t(lang, 'tools.grams')}
            options={BB_OPTIONS}
            value={props.mass}
            onChange={props.onMass}
          />
        </View>
        <View style={s.field}>
          <NumField
            label={t(lang, 'tools.hop_target')}
            unit={U.dist(units)}
            value={props.distance}
            onChange={props.onDistance}
            onHelp={props.onDistanceHelp}
          />
        </View>
      </View>
      {source && (
        <Text style={s.source}>
          {fill(t(lang, 'tools.fps_derived_from'), { fps: fmt(source.fps, 0), mass: fmt(source.massG, 2) })}
        </Text>
      )}
    </>
  );
});

/**
 * The negative top margin draws the note up towards the fields it explains.
 */
const s = themed(() => ({
  row: { flexDirection: 'row', gap: 8 },
  field: { flex: 1 },
  source: { marginTop: -6, marginBottom: 14, ...textStyle.label, color: tokens.color.dim },
}));
