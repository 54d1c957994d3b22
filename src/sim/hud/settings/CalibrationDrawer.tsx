/*
 * Fills the settings sheet with four collapsible groups (marker, wind, trigger and view) and a
 * help button. Which groups are expanded is kept here, while the settings themselves live in
 * stores that the rows read and write directly. An effect also takes the wind off its live source
 * when nobody is signed in.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSession } from '#/account/session';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { setHaptics, useSettings } from '#/sim/engine/appSettings';
import { setWind, useWind } from '#/sim/engine/field/wind';
import { setCal } from '#/sim/engine/loadout';
import { openSimNotice } from '#/sim/engine/notice';
import { useCal } from '#/sim/engine/state';
import { FireInputSection } from '#/sim/hud/input/FireInputSection';
import { themed } from '#/ui/theme';
import { MarkerRows } from './MarkerRows';
import { Collapsible, DrawerButton, DrawerSwitchRow } from './rows';
import { Sheet } from './Sheet';
import { WindRows, windTitle } from './WindRows';

/**
 * `as const` keeps the field names as literals, so `cal[field]` is typed as a switch's value. The
 * order here is the order of the rows.
 */
const DISPLAY_SWITCHES = [
  ['showTraj', 'sim.cal_show_traj'],
  ['shotLevel', 'sim.cal_shot_level'],
  ['hideWeapon', 'sim.cal_hide_weapon'],
] as const;

/**
 * Each switch writes just its own field: with `showTraj` on, a press sends `{ showTraj: false }`.
 * Vibration is an app setting rather than part of the calibration, so it has a row of its own
 * outside the list.
 */
function DisplayRows() {
  const lang = useLang();
  const cal = useCal();
  const { haptics } = useSettings();
  return (
    <>
      {DISPLAY_SWITCHES.map(([field, label]) => (
        <DrawerSwitchRow
          key={field}
          label={t(lang, label)}
          value={cal[field]}
          onToggle={() => setCal({ [field]: !cal[field] })}
        />
      ))}
      <DrawerSwitchRow label={t(lang, 'sim.cal_vibrate')} value={haptics} onToggle={() => setHaptics(!haptics)} />
    </>
  );
}

/** The range's settings. A microphone or key trigger runs for as long as its group is expanded, also out of sight. */
export function CalibrationDrawer({ open, onClose }: { open: boolean; onClose: () => void }) {
  const lang = useLang();
  const { user } = useSession();
  const wind = useWind();
  // The groups open independently of each other, and the sheet keeps its children mounted, so this
  // choice outlasts closing the drawer.
  const [expanded, setExpanded] = useState({ marker: true, wind: false, trigger: false, view: false });
  const group = (name: keyof typeof expanded) => ({
    open: expanded[name],
    // Built from the latest state, so two toggles in one batch don't overwrite each other.
    onToggle: () => setExpanded((now) => ({ ...now, [name]: !now[name] })),
  });

  // Live wind is for signed-in users. Signing out while it is on makes this true, the effect
  // switches to manual, and that makes it false again, so the effect doesn't repeat. The store is
  // written in an effect because a render must not change it.
  const liveForGuest = !user && wind.source === 'real';
  useEffect(() => {
    if (liveForGuest) setWind({ source: 'manual' });
  }, [liveForGuest]);

  return (
    <Sheet open={open} onClose={onClose}>
      <Collapsible title={t(lang, 'sim.fs_marker')} {...group('marker')}>
        <MarkerRows />
      </Collapsible>
      <Collapsible title={windTitle(lang, wind)} {...group('wind')}>
        <WindRows />
      </Collapsible>
      <Collapsible title={t(lang, 'sim.fire_hdr')} {...group('trigger')}>
        <FireInputSection noHeader />
      </Collapsible>
      <Collapsible title={t(lang, 'sim.fs_view')} {...group('view')}>
        <DisplayRows />
      </Collapsible>
      <View style={s.help}>
        <DrawerButton label={t(lang, 'sim.notice_help')} onPress={openSimNotice} />
      </View>
    </Sheet>
  );
}

const s = themed(() => ({ help: { marginTop: 10 } }));
