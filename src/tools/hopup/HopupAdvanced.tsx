import { useState } from 'react';
import { Text, View } from 'react-native';
import { COMPASS_8, COMPASS_16 } from '#/ballistics/angles';
import { type HopupConfig, useHopupConfig } from '#/ballistics/hopupStore';
import { toDisp, toSI, U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { fmt, num } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { changeSettings } from '#/tools/changeSettings';
import { Chips } from '#/ui/controls/choices';
import { NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

type EditableKind = keyof typeof toSI;

/** The conditions of the shot and the measures of the replica that the hop-up lab computes with. */
export function HopUpAdvanced() {
  const lang = useLang();
  const units = useUnits();
  const config = useHopupConfig();

  // What is converted has to be rounded; the rest shows again as it was typed.
  const field = (
    label: TextKey,
    key: keyof HopupConfig,
    unit: EditableKind | '°' | '%' | 'J' | 'mm',
    decimals?: number,
  ) => {
    const kind = unit in toSI ? (unit as EditableKind) : undefined;
    return (
      <SIField
        label={t(lang, label)}
        unit={kind ? U[kind](units) : unit}
        kind={kind}
        value={config[key] as number}
        decimals={decimals ?? (kind ? 0 : 2)}
        onChange={(value) => changeSettings({ [key]: value })}
      />
    );
  };

  const bearing = (label: TextKey, key: 'shotDirDeg' | 'windFromDeg', points: typeof COMPASS_16) => (
    <>
      <Text style={s.label}>{t(lang, label)}</Text>
      <Chips
        options={points.map((point) => ({ value: String(point.deg), label: t(lang, `tools.${point.key}` as TextKey) }))}
        value={String(config[key])}
        onChange={(deg) => changeSettings({ [key]: Number(deg) })}
      />
    </>
  );

  return (
    <>
      {bearing('tools.hop_shot_dir', 'shotDirDeg', COMPASS_8)}
      {bearing('tools.hop_wind_from', 'windFromDeg', COMPASS_16)}
      <View style={s.pair}>
        {field('tools.hop_wind_speed', 'windMps', 'wind')}
        {field('tools.hop_incline', 'inclineDeg', '°')}
      </View>
      <View style={s.pair}>
        {field('tools.hop_temp', 'tempC', 'temp')}
        {field('tools.hop_humidity', 'humidityPct', '%')}
      </View>
      <View style={s.pair}>
        {field('tools.hop_altitude', 'altitudeM', 'height')}
        <View style={s.half} />
      </View>

      <View style={s.group}>
        <Text style={s.title}>{t(lang, 'tools.hop_setup_title')}</Text>
        <Text style={[s.note, s.groupNote]}>{t(lang, 'tools.hop_setup_note')}</Text>
        <View style={s.pair}>
          {field('tools.hop_emin', 'eMinJ', 'J')}
          {field('tools.hop_diameter', 'diameterMm', 'mm')}
        </View>
        <View style={s.pair}>
          {field('tools.hop_shot_height', 'shotHeightM', 'height', 1)}
          {field('tools.hop_sight', 'sightCm', 'small', 1)}
        </View>
      </View>
      <Text style={s.note}>{t(lang, 'tools.hop_barrel_note')}</Text>
    </>
  );
}

interface SIFieldProps {
  label: string;
  unit: string;
  /** None for a value that is the same in both unit systems. */
  kind?: EditableKind;
  value: number;
  decimals: number;
  onChange: (value: number) => void;
}

/** Shows and takes the user's units for a value kept in SI units. While it is open it shows what was typed. */
function SIField({ label, unit, kind, value, decimals, onChange }: SIFieldProps) {
  const units = useUnits();
  const [text, setText] = useState(() => String(Number(fmt(kind ? toDisp[kind](value, units) : value, decimals))));
  return (
    <View style={s.half}>
      <NumField
        signed
        label={label}
        unit={unit}
        value={text}
        onChange={(typed) => {
          setText(typed);
          const entered = num(typed);
          if (Number.isFinite(entered)) onChange(kind ? toSI[kind](entered, units) : entered);
        }}
      />
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    label: { marginBottom: 7, ...textStyle.micro, letterSpacing: 2, color: color.dim },
    pair: { flexDirection: 'row', gap: 12 },
    half: { flex: 1 },
    group: {
      marginTop: 4,
      marginBottom: 14,
      paddingTop: 14,
      paddingHorizontal: 14,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    title: { ...textStyle.label, letterSpacing: 2, color: color.green },
    note: { ...textStyle.hint, lineHeight: 18, color: color.dim },
    groupNote: { marginTop: 2, marginBottom: 14 },
  };
});
