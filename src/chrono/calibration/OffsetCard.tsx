/*
 * Stores an offset between an optical chronograph and the acoustic reading for one replica, or
 * clears it. The typed speeds live in `useOffsetForm`, whose result is passed in, so they outlast
 * this card when it is unmounted. The stored offset comes from the equipment store. After a write
 * the store is refreshed, and what it then holds decides whether the card shows its form or the
 * anchored offset.
 */
import { useEffect, useState } from 'react';
import { calibrationOffsetFps } from '#/chrono/acoustic/solver';
import { Note } from '#/chrono/Note';
import { type OpticalOffset, setOpticalOffset } from '#/equipment/registry/repository';
import { marcadoraById, refresh, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { DoubleTapGuard } from '#/ui/controls/DoubleTapGuard';
import { Pair, useTexts } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { useWriting } from '#/ui/hooks/useWriting';
import { Card, cardStyle } from './Card';

/**
 * A negative number brings its own sign, so only the plus is added: 3 becomes `+3`, while -3 and 0
 * stay as they are.
 */
const signed = (value: number) => `${value > 0 ? '+' : ''}${value}`;

export type OffsetForm = ReturnType<typeof useOffsetForm>;

/** The two speeds of the card. Its player types one and then looks for the other on the tab that measures. */
export function useOffsetForm(replicaId: string) {
  const form = useTexts({ optical: '', acoustic: '' });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another replica has other speeds
  useEffect(() => form.setTexts({ optical: '', acoustic: '' }), [replicaId]);
  return form;
}

interface Props {
  activeId: string;
  form: OffsetForm;
  onSaved: () => unknown;
}

/** Anchors a replica's acoustic readings to an optical chronograph. */
export function OffsetCard({ activeId, form: { texts, field }, onSaved }: Props) {
  const lang = useLang();
  useEquipment();
  // An unknown replica falls back to the empty object and a missing offset to null, so both count
  // as not anchored. An offset of 0 is not null and does count as anchored.
  const { opticalOffsetFps = null, opticalRefFps, opticalCalibratedAt } = marcadoraById(activeId) ?? {};
  const [incomplete, setIncomplete] = useState(false);
  const [, write] = useWriting('chrono.offset');

  // Each step waits for the one before. The refresh therefore runs after the new offset is
  // written, and `onSaved` only once both have succeeded. Null clears the offset through the same
  // path.
  const store = (offset: OpticalOffset | null) =>
    write(async () => {
      await setOpticalOffset(activeId, offset);
      await refresh();
      onSaved();
    });
  const save = () => {
    const refFps = num(texts.optical);
    const acousticFps = num(texts.acoustic);
    // The comparison is false for NaN as well as for zero and negative speeds. Nothing is written
    // then, and the amber note appears.
    const complete = refFps > 0 && acousticFps > 0;
    setIncomplete(!complete);
    if (complete) void store({ offsetFps: calibrationOffsetFps(refFps, acousticFps), refFps });
  };

  // A speed that is corrected already would pass for the acoustic one, so the old offset has to go first.
  const anchored = opticalOffsetFps !== null;
  // An anchored offset without a known time is passed as an empty string, not as undefined, or the
  // card would show it as uncalibrated.
  return (
    <Card kind="offset" calibratedAt={anchored ? (opticalCalibratedAt ?? '') : undefined}>
      <DoubleTapGuard layout={anchored}>
        {anchored ? (
          <>
            <Note
              tone="green"
              text={fill(t(lang, 'tools.chrono_opt_current'), {
                off: signed(Math.round(opticalOffsetFps)),
                ref: Math.round(opticalRefFps ?? 0),
              })}
            />
            <Button
              size="sm"
              variant="neutral"
              label={t(lang, 'tools.chrono_opt_clear')}
              style={cardStyle.control}
              onPress={() => store(null)}
            />
          </>
        ) : (
          <>
            <Note text={t(lang, 'tools.chrono_opt_hint')} />
            <Pair>
              <NumField label={t(lang, 'tools.chrono_opt_optical')} unit="fps" {...field('optical')} />
              <NumField label={t(lang, 'tools.chrono_opt_acoustic')} unit="fps" {...field('acoustic')} />
            </Pair>
            <Button
              size="sm"
              variant="outline"
              label={t(lang, 'tools.chrono_opt_save')}
              style={cardStyle.control}
              onPress={save}
            />
            {incomplete && <Note tone="amber" text={t(lang, 'tools.chrono_opt_need')} />}
          </>
        )}
      </DoubleTapGuard>
    </Card>
  );
}
