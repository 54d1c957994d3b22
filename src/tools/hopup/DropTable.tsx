import { Text } from 'react-native';
import { fmtDisp, U } from '#/ballistics/units';
import { useLang, useUnits } from '#/i18n/current';
import { fmt } from '#/i18n/numbers';
import { type TextKey, t } from '#/i18n/t';
import { DataTable } from '#/ui/display/DataTable';
import { tokens } from '#/ui/theme';
import type { LabShot } from './lab';
import { flownTable } from './rangeTable';

/** How far the BB falls below the line of sight, and what speed and energy it has left. */
export function DropTable({ shot }: { shot: LabShot | null }) {
  const lang = useLang();
  const units = useUnits();
  const rows = shot ? flownTable(shot.trajectory, shot.metrics) : [];
  if (rows.length === 0) return <Text style={{ textAlign: 'center', color: tokens.color.dim }}>—</Text>;

  const head = (key: TextKey, unit: string) => `${t(lang, key)} (${unit})`;
  return (
    <DataTable
      head={[
        head('tools.hop_th_dist', U.dist(units)),
        head('tools.hop_th_drop', U.small(units)),
        head('tools.hop_th_speed', U.speed(units)),
        head('tools.hop_th_energy', 'J'),
      ]}
      rows={rows.map(({ x, dropCm, speed, energy, atZero }) => ({
        cells: [
          fmtDisp('dist', x, units),
          fmtDisp('small', Math.max(0, -dropCm), units),
          fmtDisp('speed', speed, units),
          fmt(energy, 2),
        ],
        marked: atZero,
      }))}
    />
  );
}
