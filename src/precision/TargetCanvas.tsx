/*
 * Draws the target and its impacts and, when editable, lays a touch layer over them. The layer
 * drops touches that moved too far, converts the rest from pixels to centimetres and hands the
 * point to the canvas, which asks the parent to add an impact or remove one. The list itself is
 * never changed here. Impacts have y running up and the drawing has it running down, so their y is
 * negated when drawn.
 */
import { useRef } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { conf } from '#/core/conf';
import { themed, tokens } from '#/ui/theme';
import { ringsCm, type TargetImpact } from './target';
import { tappedImpact, tappedPoint } from './targetTap';

interface Props {
  impacts: TargetImpact[];
  /** The mean point of impact, shown from two impacts on. */
  mpi?: TargetImpact;
  /**
   * False leaves out the touch layer altogether, as the result view does.
   */
  editable?: boolean;
  onAdd?: (impact: TargetImpact) => void;
  /**
   * The index refers to `impacts` as last passed in.
   */
  onRemove?: (index: number) => void;
}

const { outerRadiusCm: R, bullRadiusCm } = conf.precision;
/**
 * Four arms run in from the outer circle and stop 0.6 cm short of the centre, which leaves room
 * for the dot.
 */
const CENTRE_CROSS = `M${-R} 0H-0.6M0.6 0H${R}M0 ${-R}V-0.6M0 0.6V${R}`;

/** A finger that travels further was scrolling. */
const TAP_SLOP_PX = 12;

/** The target's scoring area with its impacts. One unit of the drawing is a centimetre, and its y runs down. */
export function TargetCanvas({ impacts, mpi, editable = true, onAdd, onRemove }: Props) {
  const { color } = tokens;

  // Removing goes before adding, so a tap can't place an impact closer than 0.7 cm to another. The
  // check is for null because index 0 is a valid hit. A callback that wasn't given makes the tap
  // do nothing.
  function tap(point: TargetImpact) {
    const index = tappedImpact(impacts, point);
    if (index === null) onAdd?.(point);
    else onRemove?.(index);
  }

  return (
    <View testID="target" style={s.square}>
      <Svg width="100%" height="100%" viewBox={`${-R} ${-R} ${2 * R} ${2 * R}`} style={StyleSheet.absoluteFill}>
        {ringsCm.map((radius) => (
          <Circle key={radius} r={radius} fill="none" stroke={color.borderSoft} strokeWidth={0.05} />
        ))}
        <Circle r={bullRadiusCm} fill="none" stroke={color.dim} strokeWidth={0.12} />
        <Path d={CENTRE_CROSS} stroke={color.borderSoft} strokeWidth={0.05} />
        <Circle r={0.12} fill={color.dim} />
        {mpi && impacts.length > 1 && (
          <Path d={`M${mpi.x - 0.5} ${-mpi.y}h1m-0.5 -0.5v1`} stroke={color.amber} strokeWidth={0.1} />
        )}
        {impacts.map(({ x, y }) => (
          <Circle key={`${x} ${y}`} cx={x} cy={-y} r={0.32} fill={color.green} stroke={color.bg} strokeWidth={0.06} />
        ))}
      </Svg>
      {editable && <TapArea onTap={tap} />}
    </View>
  );
}

/** Not a Pressable: in a browser its press doesn't tell where the finger was. */
function TapArea({ onTap }: { onTap: (point: TargetImpact) => void }) {
  // Set by the layout and 0 until then. A release is ignored while it is 0, because the conversion
  // to centimetres would divide by zero.
  const width = useRef(0);
  const start = useRef({ pageX: 0, pageY: 0 });

  function touch({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
    start.current = { pageX, pageY };
  }

  function release({ nativeEvent: { pageX, pageY, locationX, locationY } }: GestureResponderEvent) {
    // Page coordinates give the travel, and the location within the layer gives the point. A drift
    // of 6 and 8 pixels makes 10 and still counts as a tap.
    const travel = Math.hypot(pageX - start.current.pageX, pageY - start.current.pageY);
    if (width.current > 0 && travel <= TAP_SLOP_PX) onTap(tappedPoint(locationX, locationY, width.current));
  }

  return (
    <View
      style={StyleSheet.absoluteFill}
      onLayout={({ nativeEvent }) => {
        width.current = nativeEvent.layout.width;
      }}
      onStartShouldSetResponder={() => true}
      onResponderGrant={touch}
      onResponderRelease={release}
    />
  );
}

const s = themed(() => ({
  square: {
    width: '100%',
    aspectRatio: 1,
    borderWidth: 1,
    borderColor: tokens.color.borderSoft,
    backgroundColor: tokens.color.panel,
  },
}));
