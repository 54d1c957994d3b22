/*
 * Opens the rangefinder or its marker, shows when the stored calibration was last updated and lets
 * it be deleted. The calibration is loaded through `useReloadable`, and the card catches up with a
 * change only by reloading, which happens after the rangefinder closes and after a deletion. A
 * distance from the rangefinder goes straight to `onDistance` and is not kept here.
 */
import { useState } from 'react';
import { Note } from '#/chrono/Note';
import { MarkerView } from '#/chrono/rangefinder/MarkerView';
import { RangefinderView } from '#/chrono/rangefinder/RangefinderView';
import { getRangefinderCalib, setRangefinderCalib } from '#/equipment/registry/repository';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useWriting } from '#/ui/hooks/useWriting';
import { themed } from '#/ui/theme';
import { CalibrateButton, Card, cardStyle } from './Card';

export function RangefinderCard({ onDistance }: { onDistance: (metres: number) => void }) {
  const lang = useLang();
  const { data: calib, reload } = useReloadable(getRangefinderCalib, null);
  // One value for both views, so at most one of them is open.
  const [open, setOpen] = useState<'rangefinder' | 'marker' | null>(null);
  // Reloads after every closing, because `onClose` does not say whether a calibration was stored
  // meanwhile.
  const closeRangefinder = () => {
    setOpen(null);
    void reload();
  };
  return (
    <Card kind="rangefinder" calibratedAt={calib?.updatedAt}>
      <Note text={t(lang, 'tools.chrono_rf_card_hint')} />
      <CalibrateButton again={calib !== null} onPress={() => setOpen('rangefinder')} />
      <Button
        size="sm"
        variant="neutral"
        label={t(lang, 'tools.chrono_rf_marker')}
        style={cardStyle.control}
        onPress={() => setOpen('marker')}
      />
      {calib && <Deletion onDeleted={reload} />}
      <RangefinderView
        visible={open === 'rangefinder'}
        lang={lang}
        onClose={closeRangefinder}
        onDistance={onDistance}
      />
      <MarkerView visible={open === 'marker'} lang={lang} onClose={() => setOpen(null)} />
    </Card>
  );
}

/**
 * Takes two presses: the first only sets `asking`, which adds a cancel button and changes the
 * label, and the second deletes. The parent mounts it only while a calibration exists, so it
 * vanishes when the reload yields null.
 */
function Deletion({ onDeleted }: { onDeleted: () => Promise<void> }) {
  const lang = useLang();
  const [asking, setAsking] = useState(false);
  const [, write] = useWriting('chrono.rangefinder.delete');
  const remove = async () => {
    // Withdrawn before the write, so after a failed deletion the button is back at its first step.
    setAsking(false);
    await setRangefinderCalib(null);
    await onDeleted();
  };
  return (
    <DoubleTapGuard layout={asking} style={[cardStyle.control, s.row]}>
      {asking && (
        <Button
          size="sm"
          variant="neutral"
          label={t(lang, 'tools.chrono_rf_reset_cancel')}
          style={s.cancel}
          onPress={() => setAsking(false)}
        />
      )}
      <Button
        size="sm"
        variant="danger"
        label={t(lang, asking ? 'tools.chrono_rf_reset_confirm' : 'tools.chrono_rf_reset')}
        style={s.rest}
        onPress={() => (asking ? write(remove) : setAsking(true))}
      />
    </DoubleTapGuard>
  );
}

const s = themed(() => ({ row: { flexDirection: 'row', gap: 10 }, cancel: { width: '36%' }, rest: { flex: 1 } }));
