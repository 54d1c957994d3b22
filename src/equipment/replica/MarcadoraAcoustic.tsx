/*
 * Shows the acoustic calibration of one replica: its date and microphone source, a chart of the
 * shot template and a button that plays the recorded clip. The route's id picks the replica from
 * the store, and its JSON is parsed once per value; without a profile a note stands in its place.
 * For playback the samples are turned into a WAV file in the cache, and a Sound is created from
 * that file. The Sound belongs to the effect that loaded it, which also releases it.
 */
import type { StackScreenProps } from '@react-navigation/stack';
import { useEffect, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import type { StackParams } from '#/core/navigation/routes';
import { type MarcadoraAcousticProfile, parseMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { t } from '#/i18n/t';
import type { Sound } from '#/platform/media/contract';
import { sounds } from '#/platform/media/sounds';
import { cache } from '#/platform/storage/files';
import { WaveformChart } from '#/ui/charts/WaveformChart';
import { Button } from '#/ui/controls/Button';
import { Cell, Cells } from '#/ui/display/Cells';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { ToolScaffold } from '#/ui/page/ToolScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { samplesToWav } from './wav';

/** Of a template that doesn't say. */
const DEFAULT_RATE_HZ = 14_700;
/** A shorter clip is no sound. */
const MIN_CLIP_SAMPLES = 9;

export function MarcadoraAcoustic({ route }: StackScreenProps<StackParams, 'MarcadoraAcoustic'>) {
  const lang = useLang();
  const { list } = useEquipment();
  // An id that isn't in the list gives undefined, which goes to the parser just as the JSON of a
  // replica would.
  const json = list.find(({ id }) => id === route.params.id)?.acousticJson;
  // The memo matters beyond speed: the clip's array is a dependency of the loading effect in
  // useClip. Parsing on each render could hand over a new array and make the clip load again every
  // time.
  const profile = useMemo(() => parseMarcadoraAcoustic(json), [json]);
  return (
    <ToolScaffold title={t(lang, 'equipment.acoustic_title')}>
      {profile ? <Profile profile={profile} /> : <Text style={s.note}>{t(lang, 'equipment.acoustic_uncal')}</Text>}
    </ToolScaffold>
  );
}

/**
 * The chart's length is samples divided by rate: 294 samples at 14,700 Hz last 20 ms. A rate of 0
 * or none falls back to the default because of ||, so there is no division by zero. A template of
 * one sample draws no chart, and a clip of 8 samples gets no button.
 */
function Profile({ profile }: { profile: MarcadoraAcousticProfile }) {
  const lang = useLang();
  const { calibratedAt, micSource, shot, clip, clipRateHz } = profile;
  return (
    <>
      <Cells>
        <Cell label={t(lang, 'equipment.acoustic_date')} value={fmtDate(calibratedAt)} />
        <Cell label={t(lang, 'tools.chrono_mic_src')} value={micSource ?? '—'} />
      </Cells>
      {shot.template.length > 1 && (
        <View style={s.wave}>
          <Text style={fieldStyle.label}>{t(lang, 'tools.chrono_cal_shot_wave')}</Text>
          <WaveformChart
            envelope={shot.template}
            totalMs={(shot.template.length / (shot.rateHz || DEFAULT_RATE_HZ)) * 1000}
            height={56}
          />
        </View>
      )}
      {clip && clip.length >= MIN_CLIP_SAMPLES && (
        <ClipPlayButton samples={clip} rateHz={clipRateHz} label={t(lang, 'equipment.acoustic_listen')} />
      )}
    </>
  );
}

/**
 * The button stays disabled while there is no sound, during loading as well as after a failed
 * load. Each press stops the sound before playing it.
 */
function ClipPlayButton({ samples, rateHz, label }: { samples: number[]; rateHz: number; label: string }) {
  const sound = useClip(samples, rateHz);
  const play = () => {
    sound?.stop();
    sound?.play();
  };
  return <Button variant="outline" label={`▶ ${label}`} disabled={!sound} onPress={play} />;
}

/** Null until it can be played. */
function useClip(samples: number[], rateHz: number): Sound | null {
  const [sound, setSound] = useState<Sound | null>(null);
  useEffect(() => {
    // Set by the cleanup, so that a load finishing after an unmount or a change of samples doesn't
    // put its old sound into the state.
    let closed = false;
    // A failure becomes null here, so neither of the two uses of this promise below can reject
    // because of the load.
    const loading = loadClip(samples, rateHz).catch(() => null);
    void loading.then((loaded) => !closed && setSound(loaded));
    return () => {
      closed = true;
      // Takes the sound away from the button, since it is about to be released.
      setSound(null);
      // Release waits on the promise and not on the state, so a clip that finishes loading after
      // the cleanup is released too.
      void loading.then((loaded) => loaded?.release());
    };
  }, [samples, rateHz]);
  return sound;
}

/**
 * The bytes must be written in full before the address is passed on, as the sound is created from
 * the file.
 */
async function loadClip(samples: number[], rateHz: number): Promise<Sound | null> {
  const path = `chrono-clip-${samples.length}.wav`;
  await cache.writeBytes(path, samplesToWav(samples, rateHz));
  return sounds.create(await cache.url(path));
}

const s = themed(() => ({
  note: { ...textStyle.note, lineHeight: 20, color: tokens.color.dim },
  wave: { marginBottom: 18 },
}));
