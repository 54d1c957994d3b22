import { Animated, Text, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Svg, { Circle, Path } from 'react-native-svg';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { useStick } from './useStick';

const MOVE_RADIUS = 34;
const LOOK_RADIUS = 46;
const BASE = 130;
const ARROW_HINTS = 'M65 7l6 9H59zM65 123l6-9H59zM7 65l9-6v12zM123 65l-9-6v12z';

interface Props {
  onMove: (forward: number, right: number) => void;
  /** Up is a positive y. Without it there is no look pad. */
  onLook?: (x: number, y: number) => void;
  bottom?: number;
  tickMs?: number;
}

/** Two thumb sticks, which take separate touches. */
export function MovePad({ onMove, onLook, bottom = 24, tickMs = 33 }: Props) {
  const lang = useLang();
  const move = useStick(MOVE_RADIUS, tickMs, (x, y) => onMove(-y, x));
  const look = useStick(LOOK_RADIUS, tickMs, (x, y) => onLook?.(x, -y));
  const { green } = onScene;
  return (
    <View style={[hud.group, s.row, { bottom }]}>
      <GestureDetector gesture={move.gesture}>
        <View testID="move-stick" collapsable={false} style={[s.area, s.base]}>
          <View style={[s.guide, hud.inert]}>
            <Svg width={BASE} height={BASE} fill="none">
              <Circle cx={BASE / 2} cy={BASE / 2} r={43} stroke={green} strokeOpacity={0.5} strokeDasharray="4 4" />
              <Path d={ARROW_HINTS} fill={green} fillOpacity={0.7} />
            </Svg>
          </View>
          <Animated.View style={[s.knob, hud.inert, move.knobStyle]} />
        </View>
      </GestureDetector>
      {onLook && (
        <GestureDetector gesture={look.gesture}>
          <View testID="look-pad" collapsable={false} style={[s.area, s.pad]}>
            <Text style={s.label}>{t(lang, 'tools.movepad_look')}</Text>
            <Animated.View style={[hud.inert, look.knobStyle]}>
              <Svg width={40} height={40} fill="none" stroke={green} strokeWidth={1.5}>
                <Path d="M0 20h40M20 0v40" />
                <Circle cx={20} cy={20} r={10} />
              </Svg>
            </Animated.View>
          </View>
        </GestureDetector>
      )}
    </View>
  );
}

const s = themed(() => {
  const { radius } = tokens;
  return {
    row: {
      zIndex: LAYER.buttons,
      left: 24,
      right: 24,
      flexDirection: 'row',
      alignItems: 'flex-end',
      justifyContent: 'space-between',
    },
    area: {
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: alpha(onScene.panel, 0.55),
      borderWidth: 1,
      borderColor: alpha(onScene.green, 0.55),
    },
    base: { width: BASE, height: BASE, borderRadius: BASE / 2 },
    guide: { position: 'absolute', top: -1, left: -1 },
    knob: {
      width: 52,
      height: 52,
      backgroundColor: alpha(onScene.green, 0.35),
      borderWidth: 2,
      borderColor: onScene.green,
      borderRadius: 26,
    },
    pad: { width: 132, height: 150, borderStyle: 'dashed', borderRadius: radius.lg },
    label: { position: 'absolute', top: 8, ...textStyle.caption, letterSpacing: 2, color: onScene.green },
  };
});
