import { useState } from 'react';
import { Text, View } from 'react-native';
import { useHopupConfig } from '#/ballistics/hopupStore';
import { BB_MASSES, energyJ, fpsForMass, fpsFromMps, mpsFromFps } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { fieldText, fmt, num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { changeSettings } from '#/tools/changeSettings';
import { SwitchRow } from '#/ui/controls/choices';
import { DataTable } from '#/ui/display/DataTable';
import { MassField, NumField } from '#/ui/fields/NumField';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/** What a `MassField` offers. */
export const BB_OPTIONS = BB_MASSES.map((massG) => ({ value: fmt(massG, 2), label: fmt(massG, 2) }));

/** Lets the tools work out the speed of any BB from one chronograph reading, which is entered here. */
export function ChronoControls() {
  const lang = useLang();
  const { chronoLock, chronoFps, chronoMassG } = useHopupConfig();
  const fps = useReading('chronoFps', chronoFps, fieldText(chronoFps), SLOWEST_FPS);
  const mass = useReading('chronoMassG', chronoMassG, fmt(chronoMassG, 2));

  return (
    <>
      <SwitchRow
        label={t(lang, 'tools.chrono_derive')}
        hint={t(lang, 'tools.chrono_derive_hint')}
        value={chronoLock}
        onToggle={() => changeSettings({ chronoLock: !chronoLock })}
      />
      {chronoLock && (
        <View style={s.card}>
          <Text style={s.title}>{t(lang, 'tools.chrono_card_title')}</Text>
          <View style={s.fields}>
            <View style={s.field}>
              <NumField positive label={t(lang, 'tools.chrono_fps')} unit="fps" {...fps} />
            </View>
            <View style={s.field}>
              <MassField positive label={t(lang, 'tools.chrono_mass')} unit="g" options={BB_OPTIONS} {...mass} />
            </View>
          </View>
        </View>
      )}
    </>
  );
}

/** Below what the chronograph looks for, a speed is half typed: "35" on its way to 350. */
const SLOWEST_FPS = fpsFromMps(conf.chronograph.v0SearchMinMps);

/**
 * The text typed for a value, as long as it stands for it: another replica brings a reading of its own. A number under
 * `least` doesn't count, and gives way to the one in force when the field is left.
 */
function useReading(key: 'chronoFps' | 'chronoMassG', value: number, text: string, least = 0) {
  const [typed, setTyped] = useState({ text, value });
  const onChange = (entered: string) => {
    const number = num(entered);
    const counts = number > 0 && number >= least;
    setTyped({ text: entered, value: counts ? number : value });
    if (counts) void changeSettings({ [key]: number });
  };
  const onBlur = () => setTyped({ text, value });
  return { value: typed.value === value ? typed.text : text, onChange, onBlur };
}

/** The speed of every BB at the muzzle energy of one reading. */
export function ChronoTable({ refFps, refMass }: { refFps: number; refMass: number }) {
  const lang = useLang();
  return (
    <DataTable
      head={[t(lang, 'tools.chrono_th_mass'), t(lang, 'tools.chrono_th_fps'), t(lang, 'tools.joules')]}
      rows={BB_MASSES.map((massG) => {
        const fps = fpsForMass(refFps, refMass, massG);
        return {
          cells: [fmt(massG, 2), fmt(fps, 0), fmt(energyJ(massG, mpsFromFps(fps)), 2)],
          marked: Math.abs(massG - refMass) < 1e-6,
        };
      })}
    />
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: {
      marginBottom: 14,
      paddingTop: 12,
      paddingHorizontal: 12,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    title: { marginBottom: 12, ...textStyle.caption, letterSpacing: 2, color: color.green },
    fields: { flexDirection: 'row', gap: 10 },
    field: { flex: 1 },
  };
});
