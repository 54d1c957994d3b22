/*
 * Shows two brief signals over the scene: a word after a headshot and a fading tint after an
 * attack. Each component watches a counter and remembers the count it has already told, so a rise
 * after mounting sets it off. A timer takes the word away, while an animated opacity fades the
 * tint.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, Text } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { nativeDriver } from '#/platform/view/nativeDriver';
import { useHeadshot } from '#/sim/challenges/attemptStore';
import { useHitFlash } from '#/sim/challenges/zombies';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { themed, tokens } from '#/ui/theme';

const HEADSHOT_MS = 1000;
const ATTACK = { opacity: 0.55, fadeMs: 650 };

export function HeadshotFlash() {
  const lang = useLang();
  const count = useHeadshot();
  // Starting from the current count keeps old headshots quiet: mounted at 3 it shows nothing, and
  // a 4 brings up the word.
  const [told, setTold] = useState(count);
  const shown = count > told;
  useEffect(() => {
    if (!shown) return;
    // A new count clears the running timer and starts a full second again, so the word outlasts
    // the latest headshot.
    const timer = setTimeout(() => setTold(count), HEADSHOT_MS);
    return () => clearTimeout(timer);
  }, [shown, count]);
  return shown && <Text style={[s.headshot, hud.legible, hud.inert]}>{t(lang, 'sim.chal_headshot')}</Text>;
}

export function AttackFlash() {
  const count = useHitFlash();
  // A ref will do here, as the animation draws the flash and no render has to follow.
  const told = useRef(count);
  const [opacity] = useState(() => new Animated.Value(0));
  useEffect(() => {
    if (count <= told.current) return;
    told.current = count;
    // Back to full strength first, so a hit during a fade starts over from 0.55. setValue also
    // stops the fade still running.
    opacity.setValue(ATTACK.opacity);
    Animated.timing(opacity, { toValue: 0, duration: ATTACK.fadeMs, useNativeDriver: nativeDriver }).start();
  }, [count, opacity]);
  return <Animated.View testID="attack-flash" style={[hud.fill, hud.inert, s.attack, { opacity }]} />;
}

const s = themed(() => ({
  headshot: {
    position: 'absolute',
    zIndex: LAYER.headshot,
    top: '32%',
    left: 12,
    right: 12,
    fontFamily: tokens.font.mono,
    fontSize: 24,
    fontWeight: '700',
    letterSpacing: 5,
    textAlign: 'center',
    color: onScene.amber,
  },
  attack: { zIndex: LAYER.attackFlash, backgroundColor: tokens.color.danger },
}));
