/*
 * Lays out the calibration form: distance and temperature, then a card each for the replica's
 * shot, the plate, the rangefinder and the optical offset. The buttons for shot and plate build a
 * lesson from the typed range and hand it to `useCapture`. As long as a capture exists, its screen
 * takes the place of the whole form. The plate waits for a stored shot profile, because its lesson
 * searches with that profile.
 */
import type { BenchForm } from '#/chrono/measure/useBench';
import { Note } from '#/chrono/Note';
import { knowsPlate, type Profiles } from '#/chrono/profiles';
import { useLang } from '#/i18n/current';
import { fmt, num } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Pair } from '#/ui/fields/form';
import { NumField } from '#/ui/fields/NumField';
import { CaptureScreen } from './CaptureScreen';
import { CalibrateButton, Card } from './Card';
import { isUsable, type Learned, plateLesson, shotLesson } from './lessons';
import { OffsetCard, type OffsetForm } from './OffsetCard';
import { RangefinderCard } from './RangefinderCard';
import { useCapture } from './useCapture';

interface Props extends Profiles {
  activeId: string;
  bench: BenchForm;
  offset: OffsetForm;
  /** A signature or an offset has been stored. */
  onSaved: () => unknown;
}

export function CalibrateView({ activeId, bench, offset, marcadora, diana, onSaved }: Props) {
  const { texts, onChange } = bench;
  const lang = useLang();
  const { stream, capture, learned, start, stop } = useCapture(activeId, onSaved);
  // The hooks stand above this return, so they run in the same order whether the form or the
  // capture is shown.
  if (capture) return <CaptureScreen capture={capture} stream={stream} onStop={stop} />;

  // Parsed anew on each render. The texts themselves belong to `bench`, outside this component,
  // and so outlast the swap to the capture screen.
  const range = { d: num(texts.distanceM), tempC: num(texts.tempC) };
  // The offset card is keyed by the replica, so another replica mounts a new card without the old
  // one's note about missing speeds.
  return (
    <>
      <Pair>
        <NumField
          positive
          label={t(lang, 'tools.chrono_distance')}
          unit="m"
          value={texts.distanceM}
          onChange={(distanceM) => onChange({ distanceM })}
        />
        <NumField
          label={t(lang, 'tools.chrono_temp')}
          unit="°C"
          signed
          value={texts.tempC}
          onChange={(tempC) => onChange({ tempC })}
        />
      </Pair>
      <Note tone="amber" text={t(lang, 'tools.chrono_cal_safety')} />
      {learned?.kind === 'marcadora' && marcadora && (
        <Note tone="green" text={t(lang, 'tools.chrono_cal_marc_saved')} />
      )}
      <Card kind="marcadora" calibratedAt={marcadora?.calibratedAt}>
        <CalibrateButton
          again={marcadora !== null}
          disabled={!isUsable(range)}
          onPress={() => start(shotLesson(activeId, range))}
        />
      </Card>
      <PlateCard
        diana={diana}
        learned={learned}
        disabled={!isUsable(range) || !marcadora}
        onCalibrate={() => start(plateLesson({ marcadora, diana }, range))}
      />
      <RangefinderCard onDistance={(metres) => onChange({ distanceM: String(metres) })} />
      <OffsetCard key={activeId} activeId={activeId} form={offset} onSaved={onSaved} />
      <Note text={t(lang, 'tools.chrono_cal_diana_rule')} />
    </>
  );
}

interface PlateCardProps extends Pick<Profiles, 'diana'> {
  /**
   * Outcome of the last finished capture, of either kind, so the plate card has to check for its
   * own before it shows a note.
   */
  learned: Learned | null;
  disabled: boolean;
  onCalibrate: () => void;
}

/**
 * 4200 Hz reaches `fmt` as 4.2.
 */
const kHz = (hz: number) => `${fmt(hz / 1000)} kHz`;

function PlateCard({ diana, learned, disabled, onCalibrate }: PlateCardProps) {
  const lang = useLang();
  // A stored plate profile may lack a usable ring; a short text then stands in for the frequency.
  const ring = diana && knowsPlate(diana) ? kHz(diana.impact.resonanceHz) : t(lang, 'tools.chrono_cal_no_res_short');
  return (
    <Card kind="diana" calibratedAt={diana?.calibratedAt}>
      {diana && <Note text={`${t(lang, 'tools.chrono_cal_resonance')}: ${ring}`} />}
      <CalibrateButton again={diana !== null} disabled={disabled} onPress={onCalibrate} />
      {learned?.kind === 'diana' &&
        (learned.resonanceHz > 0 ? (
          <Note tone="green" text={`✓ ${kHz(learned.resonanceHz)}`} />
        ) : (
          <Note tone="amber" text={t(lang, 'tools.chrono_cal_no_resonance')} />
        ))}
    </Card>
  );
}
