import type { ReactNode } from 'react';
import { View } from 'react-native';
import Svg, { Circle, G, Line, Path, Text, type TextProps } from 'react-native-svg';
import { Spin } from '#/platform/view/spin';
import { themed, tokens } from '#/ui/theme';

interface TrajectoryLabels {
  tooMuch: string;
  best: string;
  notEnough: string;
  title: string;
}

interface HopUpLabels {
  lift: string;
  path: string;
  lower: string;
  higher: string;
  fire: string;
  airflow: string;
  title: string;
}

/** A rifle from the side; its muzzle is at (402, 180). */
const RIFLE = [
  'M46 166h52v4h40v14h-36l-10 30h-46z', // stock
  'M138 160l8 -6h86v40h-94z', // receiver
  'M146 194h24l-14 50h-24z', // grip
  'M188 194h34l2 20l12 42l-34 8l-12 -42z', // magazine
  'M236 160h92v30h-92zM328 173h48v11h-48zM376 170h26v19h-26z', // hand guard, barrel, muzzle
  'M166 150v-8h10v-16h40v16h10v8zM312 158v-18h6v18z', // sights
].join('');

const CHECK = 'M888 181l10 11l20 -24';

/** What too much, the right and too little hop make of the path. */
export function TrajectoryHopDiagram({ labels }: { labels: TrajectoryLabels }) {
  const { color } = tokens;
  // A long label would reach back to where the three paths meet.
  const fontSize = Math.min(36, 440 / labels.best.length);
  const best = { x: 874, y: 180 + fontSize / 3, fontSize, fontWeight: '600', textAnchor: 'end' } as const;
  return (
    <Frame width={1000} height={360}>
      <Path d={RIFLE} fill={color.dim} stroke={color.dim} strokeWidth={3} strokeLinejoin="round" />
      <Line x1={404} y1={180} x2={950} y2={180} stroke={color.dim} strokeWidth={3} strokeDasharray="14 10" />
      <Path d="M406 180H916" stroke={color.green} strokeWidth={7} strokeLinecap="round" />
      {/* Opens the line behind the label, however long that is, and behind its check mark. */}
      <G stroke={color.panel} strokeWidth={40} strokeLinecap="round" strokeLinejoin="round">
        <Label {...best} fill={color.panel}>
          {labels.best}
        </Label>
        <Path d={CHECK} />
      </G>
      <G stroke={color.dangerInk} strokeWidth={5} strokeLinecap="round">
        <Path d="M406 180Q590 180 942 93" />
        <Path d="M406 180Q590 180 942 267" />
      </G>
      <Label {...best} fill={color.green}>
        {labels.best}
      </Label>
      <Path d={CHECK} stroke={color.green} strokeWidth={8} strokeLinecap="round" strokeLinejoin="round" />
      <Circle cx={950} cy={90} r={9} fill={color.dim} />
      <Circle cx={950} cy={270} r={9} fill={color.dim} />
      <Circle cx={950} cy={180} r={14} fill={color.green} />
      <Ban y={86} label={labels.tooMuch} />
      <Ban y={280} label={labels.notEnough} />
      <Title x={500} y={344} fontSize={36}>
        {labels.title}
      </Title>
    </Frame>
  );
}

function Ban({ y, label }: { y: number; label: string }) {
  const color = tokens.color.dangerInk;
  return (
    <>
      <Path d={`M464 ${y}a16 16 0 1 0 32 0a16 16 0 1 0 -32 0M469 ${y - 11}l22 22`} stroke={color} strokeWidth={6} />
      <Label x={512} y={y + 12} fontSize={36} fill={color}>
        {label}
      </Label>
    </>
  );
}

// The BB flies to the right, so the air comes from there.
const STREAMS = [
  ...[126, 138, 150].map((y) => `M126 ${y}C168 ${y} 174 ${1.5 * y - 93} 215 ${1.5 * y - 93}S262 ${y} 312 ${y}`),
  ...[218, 229, 240].map((y) => `M126 ${y}H312`),
].join('');
const STREAM_HEADS = [126, 138, 150, 218, 229, 240].map((y) => `M126 ${y - 4}l-9 4l9 4z`).join('');

/** Where the lift of a spinning BB comes from. */
export function HopUpDiagram({ labels }: { labels: HopUpLabels }) {
  const { color } = tokens;
  return (
    <Frame width={430} height={300} over={<BbSpin />}>
      <Path d={STREAMS} stroke={color.green} strokeWidth={1.6} />
      <Path d={STREAM_HEADS} fill={color.green} />
      <Path d="M246 178C330 174 376 140 399 62" stroke={color.dim} strokeWidth={2} strokeDasharray="6 5" />
      <Path d="M402 50l3 14l-12 -3z" fill={color.dim} />
      <Path d="M208 146v-90h-9l16 -20l16 20h-9v90zM14 172h58v-9l20 15l-20 15v-9h-58z" fill={color.fg} />
      <Circle cx={215} cy={178} r={22} fill={color.fg} />
      <Path d="M416 190H270" stroke={color.green} strokeWidth={3} />
      <Path d="M256 190l15 -7v14z" fill={color.green} />

      <Label x={14} y={156}>
        {labels.fire}
      </Label>
      <Label x={416} y={208} textAnchor="end">
        {labels.airflow}
      </Label>
      <Label x={14} y={90}>
        {labels.lower}
      </Label>
      <Label x={215} y={260} textAnchor="middle">
        {labels.higher}
      </Label>
      <Label x={416} y={42} textAnchor="end">
        {labels.path}
      </Label>
      <Title x={215} y={28}>
        {labels.lift}
      </Title>
      <Title x={215} y={288}>
        {labels.title}
      </Title>
    </Frame>
  );
}

/** Covers the 60 × 60 square around the BB, and is all that moves. */
const BbSpin = () => (
  // Mirrored, because a BB that flies to the right with backspin turns anticlockwise.
  <View style={s.spin}>
    <Spin period={1400} style={s.turning}>
      <Svg width="100%" height="100%" viewBox="0 0 60 60" fill="none">
        <Path
          d="M30 3.5A26.5 26.5 0 0 1 53 43M30 56.5A26.5 26.5 0 0 1 7 17"
          stroke={tokens.color.amber}
          strokeWidth={3}
        />
        <Path d="M48 51v-11.5l9.5 6zM12 9v11.5l-9.5 -6z" fill={tokens.color.amber} />
      </Svg>
    </Spin>
  </View>
);

interface FrameProps {
  /** Of the drawing space. */
  width: number;
  height: number;
  over?: ReactNode;
  children: ReactNode;
}

const Frame = ({ width, height, over, children }: FrameProps) => (
  <View style={s.frame}>
    <View style={{ aspectRatio: width / height }}>
      <Svg width="100%" height="100%" viewBox={`0 0 ${width} ${height}`} fill="none">
        {children}
      </Svg>
      {over}
    </View>
  </View>
);

// A browser would set an SVG's text in its own serif typeface.
const Label = (props: TextProps) => (
  <Text fontFamily={tokens.font.mono ?? 'sans-serif'} fontSize={15} fill={tokens.color.fg} {...props} />
);

const Title = (props: TextProps) => (
  <Label
    fontFamily={tokens.font.display ?? 'sans-serif'}
    fontSize={17}
    fontWeight="700"
    textAnchor="middle"
    {...props}
  />
);

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    frame: {
      marginBottom: 14,
      padding: 4,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    spin: {
      position: 'absolute',
      left: '43.02%',
      top: '49.33%',
      width: '13.95%',
      height: '20%',
      transform: [{ scaleX: -1 }],
      pointerEvents: 'none',
    },
    turning: { width: '100%', height: '100%' },
  };
});
