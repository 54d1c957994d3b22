import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { randomDemoDelayMs } from './acoustic/demoStream';
import type { ChronoStream } from './acoustic/useChronoStream';
import { Note } from './Note';

interface Counter {
  label: string;
  count: number;
  /** Once it is above 0. */
  tone: 'green' | 'amber';
}

export function Counters({ counters }: { counters: Counter[] }) {
  return (
    <View style={s.counters}>
      {counters.map(({ label, count, tone }) => (
        <View key={label} accessible role="status" aria-label={`${label}: ${count}`} style={s.counter}>
          <Text style={[s.count, count > 0 && { color: tokens.color[tone] }]}>{count}</Text>
          <Text style={s.label}>{label}</Text>
        </View>
      ))}
    </View>
  );
}

export function MicFault({ error }: { error: ChronoStream['micError'] }) {
  const lang = useLang();
  if (!error) return null;
  return (
    <Note centred tone="dangerInk" text={t(lang, error === 'perm' ? 'tools.chrono_denied' : 'tools.chrono_mic_init')} />
  );
}

interface MicLineProps {
  stream: ChronoStream;
  listening: TextKey;
  /** Whether a simulated shot strikes the plate. */
  atPlate: boolean;
}

/** What the microphone is doing. Where there is none, a button that simulates a shot. */
export function MicLine({ stream, listening, atPlate }: MicLineProps) {
  const lang = useLang();
  const { micError, isDemo, micSource, running, demoFire } = stream;
  if (micError) return <MicFault error={micError} />;
  // A shot fired before the microphone is open is lost: don't invite one.
  if (!running) return <Note centred text="…" />;
  if (isDemo) {
    const fire = () => demoFire(atPlate ? { dtMs: randomDemoDelayMs() } : { dtMs: 0, impactPeak: 0 });
    return (
      <Button variant="outline" size="sm" label={t(lang, 'tools.chrono_demo_fire')} style={s.demo} onPress={fire} />
    );
  }
  const source = micSource ? `  ·  ${t(lang, 'tools.chrono_mic_src')}: ${micSource}` : '';
  return <Note centred tone="green" text={t(lang, listening) + source} />;
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    counters: { flexDirection: 'row', gap: 8, marginBottom: 12 },
    counter: {
      flex: 1,
      alignItems: 'center',
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    count: { fontFamily: font.display, fontSize: 24, color: color.dim },
    label: { ...textStyle.micro, letterSpacing: 2, color: color.dim },
    demo: { marginBottom: 12, borderStyle: 'dashed' },
  };
});
