/*
 * Gives the marker's values their rows in the settings drawer. Each stepper reads a value from the
 * calibration, has a step function work out the next one from it and the direction, and writes
 * only that field back. While a replica is the source, the rows that it governs are locked.
 */
import { fmtDisp, U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { t } from '#/i18n/t';
import { setActiveWeapon, setCal } from '#/sim/engine/loadout';
import { SIM_SOURCE_CUSTOM, useActiveWeapon, useCal, useSimSource } from '#/sim/engine/state';
import { openWeaponCalibration } from '#/sim/engine/weapon';
import { WEAPON_KEYS, WEAPONS } from '#/sim/engine/weaponProfiles';
import { DrawerButton, DrawerHint, Lockable, StepperRow } from './rows';
import { stepBb, stepFps, stepHop, stepShotHeight, stepWeapon, stepZero } from './steps';

export function MarkerRows() {
  const lang = useLang();
  const units = useUnits();
  // The muzzle height stays in metres here. Only its text is converted to the player's units, so
  // switching units changes the display and not the stored height.
  const { fps, hop, bb, zeroM, shooterMuzzleM } = useCal();
  const weapon = useActiveWeapon();
  // Any source but the custom one is a replica, whose values are not to be edited from here.
  const fromReplica = useSimSource() !== SIM_SOURCE_CUSTOM;
  // The hint explains the lock and appears only with it. The height row stands outside `Lockable`,
  // so the shooter's height can be changed with a replica as source too. The weapon row needs at
  // least two weapons, as there is nothing to step to with one.
  return (
    <>
      {fromReplica && <DrawerHint text={t(lang, 'sim.src_locked')} />}
      <Lockable locked={fromReplica}>
        {WEAPON_KEYS.length > 1 && (
          <StepperRow
            label={t(lang, 'sim.cal_weapon')}
            value={WEAPONS[weapon].label}
            onStep={(by) => setActiveWeapon(stepWeapon(weapon, by))}
          />
        )}
        <DrawerButton label={t(lang, 'sim.wcal_recalibrate')} onPress={openWeaponCalibration} />
        <StepperRow
          label={t(lang, 'sim.cal_fps')}
          value={fps}
          unit=" fps"
          onStep={(by) => setCal({ fps: stepFps(fps, by) })}
        />
        <StepperRow
          label={t(lang, 'sim.cal_hop')}
          value={hop}
          unit="%"
          onStep={(by) => setCal({ hop: stepHop(hop, by) })}
        />
        <StepperRow
          label={t(lang, 'sim.cal_bb')}
          value={bb.toFixed(2)}
          unit=" g"
          onStep={(by) => setCal({ bb: stepBb(bb, by) })}
        />
        <StepperRow
          label={t(lang, 'sim.cal_zero')}
          value={zeroM}
          unit=" m"
          onStep={(by) => setCal({ zeroM: stepZero(zeroM, by) })}
        />
      </Lockable>
      <StepperRow
        label={t(lang, 'sim.cal_shooter_h')}
        value={fmtDisp('height', shooterMuzzleM, units, 2)}
        unit={` ${U.height(units)}`}
        onStep={(by) => setCal({ shooterMuzzleM: stepShotHeight(shooterMuzzleM, by) })}
      />
    </>
  );
}
