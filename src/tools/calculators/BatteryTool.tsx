import { useState } from 'react';
import { Text, View } from 'react-native';
import { chargeCurrentA, LIPO_CELL } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { fmt, num, wholeNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Readout } from '#/ui/display/Readout';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { chargeTimeText } from './battery';

const { capacityMah, currentA, rateC } = conf.tools.defaults.battery;

/** Charge time and currents of a LiPo battery. */
export function BatteryTool() {
  const lang = useLang();
  const [capacityText, setCapacityText] = useState(String(capacityMah));
  const [currentText, setCurrentText] = useState(String(currentA));
  const [rateText, setRateText] = useState(String(rateC));
  const capacity = wholeNum(capacityText);
  const current = num(currentText);
  const rate = num(rateText);
  // No pack charges that fast: players take it from the label, which tells how fast the pack discharges.
  const isDischargeRate = rate > conf.regulation.lipoMaxChargeC;
  const isDischargeCurrent = current > chargeCurrentA(capacity, conf.regulation.lipoMaxChargeC);
  const { color } = tokens;

  return (
    <>
      <NumField
        whole
        label={t(lang, 'tools.bat_capacity')}
        unit="mAh"
        value={capacityText}
        onChange={setCapacityText}
      />
      <NumField
        label={t(lang, 'tools.bat_current')}
        unit={t(lang, 'tools.amps')}
        value={currentText}
        onChange={setCurrentText}
      />
      <NumField label={t(lang, 'tools.bat_crate')} unit="C" value={rateText} onChange={setRateText} />

      <Readout
        label={t(lang, 'tools.bat_charge_time')}
        value={isDischargeCurrent ? '—' : chargeTimeText(capacity, current, t(lang, 'tools.minutes'))}
      />
      <Readout
        label={t(lang, 'tools.bat_rec_current')}
        value={fmt(chargeCurrentA(capacity, 1))}
        unit={t(lang, 'tools.amps')}
        tone="dim"
      />
      <Readout
        label={fill(t(lang, 'tools.bat_max_current'), { x: Number.isNaN(rate) ? '?' : rate })}
        value={isDischargeRate ? '—' : fmt(chargeCurrentA(capacity, rate))}
        unit={t(lang, 'tools.amps')}
        tone="amber"
      />
      {(isDischargeRate || isDischargeCurrent) && (
        <Text accessibilityLiveRegion="polite" style={s.warning}>
          {t(lang, 'tools.bat_discharge_rate')}
        </Text>
      )}

      <SectionHeader label={t(lang, 'tools.bat_cells')} />
      <View style={s.cells}>
        <Cell volts={LIPO_CELL.full} label={t(lang, 'tools.bat_full')} color={color.green} />
        <Cell volts={LIPO_CELL.storage} label={t(lang, 'tools.bat_storage')} color={color.amber} />
        <Cell volts={LIPO_CELL.cutoff} label={t(lang, 'tools.bat_cutoff')} color={color.danger} />
      </View>
    </>
  );
}

function Cell({ volts, label, color }: { volts: number; label: string; color: string }) {
  const lang = useLang();
  return (
    <View style={[s.cell, { borderColor: color }]}>
      <Text style={[s.volts, { color }]}>
        {fmt(volts)}
        <Text style={s.unit}> {t(lang, 'tools.volts')}</Text>
      </Text>
      <Text style={s.label}>{label}</Text>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    warning: { marginTop: 8, ...textStyle.note, lineHeight: 19, color: color.dangerInk },
    cells: { flexDirection: 'row', gap: 10 },
    cell: {
      flex: 1,
      alignItems: 'center',
      paddingVertical: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderRadius: radius.sm,
    },
    volts: { ...textStyle.headline },
    unit: { ...textStyle.detail },
    label: { marginTop: 4, ...textStyle.label, color: color.dim },
  };
});
