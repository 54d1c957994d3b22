/*
 * Frames a drawing under a legend that explains its solid and dashed lines. The frame measures its
 * own width and passes it to the render function given as children, which then draws to exact
 * size. Labels are laid over the drawing as absolutely placed text, at positions the caller works
 * out from that same width.
 */
import { memo, type ReactNode, useState } from 'react';
import { Text, View, type ViewStyle } from 'react-native';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';

interface Props {
  /** Of the drawing, without the legend. */
  height: number;
  /** What the solid and the dashed line stand for. */
  legend: [solid: string, dashed: string];
  /** Draws once the width is known. */
  children: (width: number) => ReactNode;
}

export function ChartFrame({ height, legend: [solid, dashed], children }: Props) {
  // Zero until the first layout, so children is not called without a width to draw on. A later
  // layout with another width draws again.
  const [width, setWidth] = useState(0);
  return (
    <View style={s.frame}>
      <Legend solid={solid} dashed={dashed} />
      <View style={{ height }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
        {width > 0 && children(width)}
      </View>
    </View>
  );
}

/**
 * While both strings stay the same, memo skips this render, so the legend follows the theme itself
 * to pick up new colours.
 */
const Legend = memo(function Legend({ solid, dashed }: { solid: string; dashed: string }) {
  useThemeVersion();
  return (
    <View style={s.legend}>
      <View style={s.solid} />
      <Text style={s.entry}>{solid}</Text>
      <View style={s.dashes}>
        <View style={s.dash} />
        <View style={s.dash} />
        <View style={s.dash} />
      </View>
      <Text style={s.entry}>{dashed}</Text>
    </View>
  );
});

/**
 * The place and width go straight into the style, relative to the parent view.
 */
interface LabelProps extends Pick<ViewStyle, 'left' | 'right' | 'top' | 'bottom' | 'width'> {
  text: string;
  color: string;
  align?: 'left' | 'center' | 'right';
}

/** Text over a drawing. It keeps its size whatever the device's font size, or labels would run into each other. */
export const ChartLabel = memo(function ChartLabel({ text, color, align = 'left', ...box }: LabelProps) {
  return (
    <Text allowFontScaling={false} numberOfLines={1} style={[s.label, box, { color, textAlign: align }]}>
      {text}
    </Text>
  );
});

/**
 * Line height of a ChartLabel, for drawings that must leave room for one.
 */
export const LABEL_HEIGHT = 11;

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    frame: {
      marginBottom: 14,
      paddingTop: 9,
      paddingBottom: 4,
      backgroundColor: color.panel2,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
      overflow: 'hidden',
    },
    legend: { flexDirection: 'row', alignItems: 'center', marginBottom: 4, paddingHorizontal: 12 },
    solid: { width: 16, height: 2, marginRight: 6, backgroundColor: color.green },
    dashes: { width: 16, flexDirection: 'row', justifyContent: 'space-between', marginRight: 6 },
    dash: { width: 4, height: 2, backgroundColor: color.dim },
    entry: { marginRight: 16, ...textStyle.micro, letterSpacing: 1, color: color.dim },
    label: { position: 'absolute', ...textStyle.micro, lineHeight: LABEL_HEIGHT },
  };
});
