import { useEffect, useState } from 'react';
import { Animated, Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { Segmented } from '#/ui/controls/choices';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { type FireInputState, type FireMode, setFireMode, stopFireInput, useFireInput } from './fireInput';

const MODES: FireMode[] = ['touch', 'acoustic', 'key'];
const FLASH_MS = 260;

/** Microphone and keys fire only for as long as this is mounted. */
export function FireInputSection({ noHeader = false }: { noHeader?: boolean }) {
  const lang = useLang();
  const input = useFireInput();
  const { mode, error, listening } = input;
  useEffect(() => stopFireInput, []);

  return (
    <View>
      {!noHeader && <SectionHeader label={t(lang, 'sim.fire_hdr')} />}
      <Segmented
        options={MODES.map((value) => ({ value, label: t(lang, `sim.fire_${value}`) }))}
        value={mode}
        onChange={(value) => void setFireMode(value as FireMode)}
      />
      {mode !== 'touch' && (
        <View style={s.details}>
          <Text style={s.hint}>{t(lang, mode === 'key' ? 'sim.fire_key_hint' : 'sim.fire_hint')}</Text>
          {error && (
            <Text accessibilityRole="alert" style={s.error}>
              {t(lang, `sim.fire_err_${error}`)}
            </Text>
          )}
          {listening && <Status {...input} />}
        </View>
      )}
    </View>
  );
}

function Status({ micSource, lastKey, detected, flashN }: FireInputState) {
  const lang = useLang();
  const words = [
    t(lang, 'sim.fire_listening'),
    micSource !== null && `${t(lang, 'sim.fire_mic')} ${micSource}`,
    lastKey !== null && `${t(lang, 'sim.fire_lastkey')} ${lastKey}`,
  ];
  return (
    <View style={s.status}>
      <FlashingDot flashN={flashN} />
      <Text style={s.listening}>{words.filter(Boolean).join(' · ')}</Text>
      <Text style={s.count}>{`${t(lang, 'sim.fire_detected')} ${detected}`}</Text>
    </View>
  );
}

function FlashingDot({ flashN }: { flashN: number }) {
  const [flash] = useState(() => new Animated.Value(0));
  const [flashNAtMount] = useState(flashN);
  useEffect(() => {
    if (flashN === flashNAtMount) return;
    flash.setValue(1);
    Animated.timing(flash, { toValue: 0, duration: FLASH_MS, useNativeDriver: nativeDriver }).start();
  }, [flash, flashN, flashNAtMount]);

  const between = (resting: number, lit: number) =>
    flash.interpolate({ inputRange: [0, 1], outputRange: [resting, lit] });
  return <Animated.View style={[s.dot, { opacity: between(0.35, 1), transform: [{ scale: between(1, 1.6) }] }]} />;
}

const s = themed(() => {
  const { color } = tokens;
  return {
    details: { gap: 10, marginTop: -6, marginBottom: 12 },
    hint: { ...textStyle.hint, lineHeight: 17, color: color.dim },
    error: { ...textStyle.hint, lineHeight: 17, color: color.amber },
    status: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    dot: { width: 10, height: 10, marginLeft: 3, borderRadius: 5, backgroundColor: color.green },
    listening: { flex: 1, ...textStyle.label, color: color.green },
    count: { ...textStyle.label, color: color.dim },
  };
});
