import { useMemo } from 'react';
import { View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { onKeys } from '#/platform/view/keys';
import { useReloading } from '#/sim/engine/shot/shotState';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { fireShot } from './fireInput';

const FIRE_BUTTON_SIZE = 78;
const REACH = 14;
const ACTIVATE = [{ name: 'activate' }];

/** The engine itself refuses a shot while it reloads. */
const fire = () => fireShot();

/** Fires as the finger comes down. An ordinary button would not answer while another finger aims. */
export function FireButton() {
  const lang = useLang();
  const reloading = useReloading();
  const pull = useMemo(() => Gesture.Tap().runOnJS(true).onTouchesDown(fire), []);
  return (
    <View
      testID="fire"
      accessible
      accessibilityRole="button"
      accessibilityLabel={t(lang, 'sim.fire_hdr')}
      aria-disabled={reloading}
      accessibilityActions={ACTIVATE}
      onAccessibilityAction={fire}
      {...onKeys({ ' ': fire, Enter: fire })}
      style={s.place}
    >
      {/* Not on the view that has the focus: in a browser the gesture would take its keys as well, and fire twice. */}
      <GestureDetector gesture={pull}>
        <View collapsable={false} style={s.reach}>
          <View style={[s.button, hud.inert, reloading && s.reloading]}>
            <View style={s.ring}>
              <View style={s.dot} />
            </View>
          </View>
        </View>
      </GestureDetector>
    </View>
  );
}

const s = themed(() => {
  const { radius } = tokens;
  const round = { alignItems: 'center', justifyContent: 'center', borderRadius: radius.pill } as const;
  return {
    place: { margin: -REACH, borderRadius: radius.pill },
    reach: { padding: REACH },
    button: {
      ...round,
      width: FIRE_BUTTON_SIZE,
      height: FIRE_BUTTON_SIZE,
      backgroundColor: alpha(onScene.panel, 0.5),
      borderWidth: 2,
      borderColor: onScene.green,
    },
    reloading: { opacity: 0.35, borderColor: onScene.amber },
    ring: { ...round, width: 46, height: 46, borderWidth: 1.5, borderColor: alpha(onScene.green, 0.6) },
    dot: { ...round, width: 16, height: 16, backgroundColor: onScene.green },
  };
});
