import { memo, useState } from 'react';
import { Text, View } from 'react-native';
import { isDistanceAllowed } from '#/chrono/acoustic/solver';
import { Note } from '#/chrono/Note';
import { RangefinderView } from '#/chrono/rangefinder/RangefinderView';
import { conf } from '#/core/conf';
import { getRangefinderCalib } from '#/equipment/registry/repository';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { BB_OPTIONS } from '#/tools/calculators/speedControls';
import { Press } from '#/ui/controls/Press';
import { Pair } from '#/ui/fields/form';
import { MassField, NumField } from '#/ui/fields/NumField';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { IconCamera } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import type { BenchTexts } from './bench';
import type { BenchForm } from './useBench';

/** Nearer, the BB strikes the plate while a gas gun's slide still clacks. */
const CLEAR_FROM_M = 9;

interface Props extends BenchForm {
  /** While the chronograph listens, only the BB mass can be changed. */
  locked: boolean;
}

export const BenchFields = memo(function BenchFields(props: Props) {
  const { texts, locked, onChange } = props;
  const lang = useLang();
  useThemeVersion();
  const cameraCalibrated = useReloadable(getRangefinderCalib, null).data !== null;
  const [ranging, setRanging] = useState(false);
  const [cameraRefused, setCameraRefused] = useState(false);
  const distanceM = num(texts.distanceM);
  const { minDistanceM: min, maxDistanceM: max } = conf.chronograph;

  return (
    <>
      <View style={s.row}>
        <View style={s.half}>
          <NumField
            positive
            label={t(lang, 'tools.chrono_distance')}
            unit="m"
            editable={!locked}
            value={texts.distanceM}
            onChange={(text) => onChange({ distanceM: text })}
          />
        </View>
        <Press
          reach={4}
          accessibilityRole="button"
          accessibilityLabel={t(lang, 'tools.chrono_rf_measure_d')}
          disabled={locked}
          style={[s.camera, locked && s.inert]}
          onPress={() => (cameraCalibrated ? setRanging(true) : setCameraRefused(true))}
        >
          <IconCamera color={cameraCalibrated ? tokens.color.green : tokens.color.dim} size={22} />
        </Press>
        <View style={s.half}>
          <MassField
            positive
            label={t(lang, 'tools.bb_g')}
            unit="g"
            options={BB_OPTIONS}
            value={texts.bbMassG}
            onChange={(text) => onChange({ bbMassG: text })}
          />
        </View>
      </View>
      {cameraRefused && <Note tone="amber" text={t(lang, 'tools.chrono_rf_need_calib')} />}
      {distanceM > 0 && !isDistanceAllowed(distanceM) && (
        <Note tone="amber" text={fill(t(lang, 'tools.chrono_dist_range'), { min, max })} />
      )}
      {distanceM > 0 && distanceM < CLEAR_FROM_M && <Note tone="amber" text={t(lang, 'tools.chrono_cal_safety')} />}
      <Advanced {...props} />
      <RangefinderView
        visible={ranging}
        lang={lang}
        onClose={() => setRanging(false)}
        onDistance={(metres) => onChange({ distanceM: String(metres) })}
      />
    </>
  );
});

function Advanced({ texts, locked, onChange }: Props) {
  const lang = useLang();
  const [open, setOpen] = useState(false);
  const field = (name: keyof BenchTexts) => ({
    editable: !locked,
    value: texts[name],
    onChange: (text: string) => onChange({ [name]: text }),
  });

  return (
    <>
      <Press
        reach={4}
        accessibilityRole="button"
        aria-expanded={open}
        disabled={locked}
        style={[s.header, locked && s.inert]}
        onPress={() => setOpen(!open)}
      >
        <Text style={s.headerText}>{t(lang, 'tools.chrono_advanced')}</Text>
        <Text style={s.headerText}>{open ? '▾' : '▸'}</Text>
      </Press>
      {open && (
        <>
          <Pair>
            <NumField label={t(lang, 'tools.chrono_phone_offset')} unit="cm" {...field('phoneCm')} />
            <NumField label={t(lang, 'tools.chrono_temp')} unit="°C" signed {...field('tempC')} />
          </Pair>
          <NumField label={t(lang, 'tools.chrono_fine_offset')} unit="ms" signed {...field('shotOffsetMs')} />
          <Note text={t(lang, 'tools.chrono_fine_offset_hint')} />
        </>
      )}
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    // The list of masses opens over what follows.
    row: { flexDirection: 'row', gap: 8, zIndex: 1 },
    half: { flex: 1, minWidth: 0 },
    // As high as the boxes of the fields, without their labels.
    camera: {
      width: 46,
      height: 44,
      marginTop: 23,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    inert: { opacity: 0.45 },
    header: {
      flexDirection: 'row',
      justifyContent: 'space-between',
      marginBottom: 14,
      paddingVertical: 10,
      borderBottomWidth: 1,
      borderColor: color.borderSoft,
    },
    headerText: { ...textStyle.label, letterSpacing: 2, color: color.dim },
  };
});
