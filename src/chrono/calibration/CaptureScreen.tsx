/*
 * Shows a running capture: pips for the accepted sounds, the live waveform, the microphone line
 * and a button to stop. It keeps no state of its own, since progress comes from `capture` and the
 * signal from `stream`. For the plate it adds counters that set the recognised shots against the
 * accepted impacts.
 */
import { Text, View } from 'react-native';
import type { ChronoStream } from '#/chrono/acoustic/useChronoStream';
import { Counters, MicLine } from '#/chrono/Listening';
import { Note } from '#/chrono/Note';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { WaveformChart } from '#/ui/charts/WaveformChart';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { Capture } from './useCapture';

/**
 * Built once, when the module loads, from the configured number of shots. The values count from 0,
 * so with 3 sounds accepted the pips 0, 1 and 2 pass `pip < accepted` and are filled.
 */
const PIPS = Array.from({ length: conf.chronograph.signature.shots }, (_, pip) => pip);

interface Props {
  capture: Capture;
  stream: ChronoStream;
  onStop: () => void;
}

export function CaptureScreen({ capture: { lesson, accepted, shots, missed }, stream, onStop }: Props) {
  const lang = useLang();
  // Only the plate lesson can hear a shot without an impact, so only there do the two counts drift
  // apart: after 5 shots of which one missed, `accepted` is at most 4.
  const atPlate = lesson.kind === 'diana';
  return (
    <>
      <Text style={s.title}>{t(lang, atPlate ? 'tools.chrono_cal_step2' : 'tools.chrono_cal_step1')}</Text>
      <View style={s.pips}>
        {PIPS.map((pip) => (
          <View key={pip} style={[s.pip, pip < accepted && s.filled]} />
        ))}
        <Text style={s.count}>{`${accepted}/${PIPS.length}`}</Text>
      </View>
      <View style={s.chart}>
        <WaveformChart envelope={stream.liveEnv} totalMs={stream.spanMs} height={120} />
      </View>
      {atPlate && (
        <Counters
          counters={[
            { label: t(lang, 'tools.chrono_cal_gate_marc'), count: shots, tone: 'green' },
            { label: t(lang, 'tools.chrono_cal_gate_diana'), count: accepted, tone: 'green' },
          ]}
        />
      )}
      {missed && <Note centred tone="amber" text={t(lang, 'tools.chrono_cal_gate_missed')} />}
      <MicLine stream={stream} listening="tools.chrono_listening" atPlate={atPlate} />
      <Button variant="danger" label={t(lang, 'tools.chrono_stop')} onPress={onStop} />
    </>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    title: { marginBottom: 14, textAlign: 'center', ...textStyle.heading, letterSpacing: 1, color: color.fg },
    pips: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
    pip: { width: 22, height: 22, backgroundColor: color.panel, borderWidth: 1, borderColor: color.border },
    filled: { backgroundColor: color.green, borderColor: color.green },
    count: { marginLeft: 6, ...textStyle.input, color: color.green },
    chart: { marginBottom: 10 },
  };
});
