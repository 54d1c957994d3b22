import { useState } from 'react';
import { energyJ, fpsFromMps, mpsForEnergy, mpsFromFps } from '#/ballistics/physics';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { fmt, num, unsignedNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Segmented } from '#/ui/controls/choices';
import { Readout } from '#/ui/display/Readout';
import { NumField } from '#/ui/fields/NumField';
import { BbMassField } from './BbMassField';

const { bbMassG, fpsRef } = conf.tools.defaults;

/** Muzzle speed to energy, and back. */
export function EnergyTool() {
  const lang = useLang();
  const [massText, setMassText] = useState(fmt(bbMassG));
  const [mode, setMode] = useState('fps2j');
  const [fpsText, setFpsText] = useState(String(fpsRef));
  const [energyText, setEnergyText] = useState(fmt(energyJ(bbMassG, mpsFromFps(fpsRef))));

  const toEnergy = mode === 'fps2j';
  const massG = unsignedNum(massText);
  const mps = toEnergy ? mpsFromFps(unsignedNum(fpsText)) : mpsForEnergy(massG, num(energyText));
  const velocity = (
    <Readout label={t(lang, 'tools.out_velocity')} value={fmt(mps, 1)} unit={t(lang, 'tools.mps')} tone="dim" />
  );

  return (
    <>
      <BbMassField value={massText} onChange={setMassText} />
      <Segmented
        options={[
          { value: 'fps2j', label: t(lang, 'tools.mode_fps_to_j') },
          { value: 'j2fps', label: t(lang, 'tools.mode_j_to_fps') },
        ]}
        value={mode}
        onChange={setMode}
      />
      {toEnergy ? (
        <>
          <NumField label={t(lang, 'tools.velocity_fps')} unit="fps" value={fpsText} onChange={setFpsText} />
          {velocity}
          <Readout
            label={t(lang, 'tools.out_energy')}
            value={fmt(energyJ(massG, mps))}
            unit={t(lang, 'tools.joules')}
          />
        </>
      ) : (
        <>
          <NumField
            label={t(lang, 'tools.target_energy')}
            unit={t(lang, 'tools.joules')}
            value={energyText}
            onChange={setEnergyText}
          />
          <Readout label={t(lang, 'tools.out_required_fps')} value={fmt(fpsFromMps(mps), 0)} unit="fps" />
          {velocity}
        </>
      )}
    </>
  );
}
