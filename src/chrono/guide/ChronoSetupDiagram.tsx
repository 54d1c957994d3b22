/*
 * Draws the bench as an SVG: the replica on the left, the plate and its marker on the right, the
 * phone below, the path of the BB in green and the echo in amber. The coordinates are fixed in a
 * space of 440 by 300, which the view box scales to the requested width. Parts, lines and labels
 * are placed independently, so whoever moves one must move those that belong to it. The two
 * distances change only the written figures, not the drawing.
 */
import Svg, { Circle, G, Line, Path, Rect, Text, type TextProps } from 'react-native-svg';
import { tokens } from '#/ui/theme';

type Labels = Record<
  'title' | 'subtitle' | 'replica' | 'phone' | 'plate' | 'aruco' | 'echo' | 'safe' | 'danger',
  string
>;

interface Props {
  labels: Labels;
  distanceM?: number;
  /** A distance at which BBs come back off the plate. */
  dangerM?: number;
  width?: number;
}

/**
 * Units of the view box, not of the screen. At a `width` of 220 everything is drawn at half size
 * and the height comes to 150.
 */
const WIDTH = 440;
const HEIGHT = 300;

/** A long gun from the side, its muzzle at (235, 18). */
const REPLICA = [
  'M235 13v10h-14v-2h-22v9h-52v12h-8l2 22l11 34l-22 7l-11 -38l-2 -25h-8v13h-19l-8 31l-19 -4l9 -40l-8 -10h-14',
  'l-40 34h-10v-54h62l6 -5h8v-7h12v7h94l4 -7h6v9h8v6h22v-2z',
].join('');

/**
 * Starts at the muzzle: (235, 18) scaled by 0.45 and shifted by (44.835, 130.8) lands at about
 * (150.6, 138.9). It ends at 372, where the arrowhead has its tip, 6 short of the plate.
 */
const BB_PATH = { x1: 150, y1: 138, x2: 372, y2: 138 };
/**
 * Leaves the plate at its left edge, x 378, and ends at y 214, just above the phone, whose upper
 * edge lies at 216.5 once it is turned.
 */
const ECHO = { x1: 378, y1: 144, x2: 152, y2: 214 };

/** The bench from above: where replica, phone and plate stand. */
export function ChronoSetupDiagram({ labels, distanceM = 10, dangerM = 5, width = WIDTH }: Props) {
  const { color } = tokens;
  return (
    <Svg width={width} height={(width * HEIGHT) / WIDTH} viewBox={`0 0 ${WIDTH} ${HEIGHT}`} fill="none">
      <Rect width={WIDTH} height={HEIGHT} rx={10} fill={color.panel2} />
      <Rect x={2.5} y={2.5} width={435} height={295} rx={9} stroke={color.border} strokeWidth={2} />
      <Label x={18} y={26} text={labels.title} fill={color.green} fontSize={12} letterSpacing={2} />
      <Label x={18} y={42} text={labels.subtitle} fontSize={10} letterSpacing={1} />
      <Path d="M18 50H422" stroke={color.borderSoft} />

      <Line {...BB_PATH} stroke={color.green} strokeWidth={6} opacity={0.18} />
      <Line {...BB_PATH} stroke={color.green} strokeWidth={1.5} strokeDasharray="7 5" />
      <Path d="M372 138L360 133V143z" fill={color.green} />
      <Line {...ECHO} stroke={color.amber} strokeWidth={3} opacity={0.5} />
      <Line {...ECHO} stroke={color.amber} strokeWidth={1.3} strokeDasharray="4 4" />
      <Label x={248} y={199} text={labels.echo} fill={color.amber} />
      <Path d="M150 138V208M150 152h6v-6" stroke={color.faint} />
      <Label x={157} y={178} text="b" fill={color.faint} fontSize={11} />

      <G transform="translate(44.835 130.8) scale(0.45)">
        <Path d={REPLICA} fill={color.panel} stroke={color.green} strokeWidth={3} strokeLinejoin="round" />
      </G>
      <Label x={46} y={232} text={labels.replica} />
      <Phone />
      <Label x={122} y={257} text={labels.phone} />
      <Plate />
      <Label x={382.5} y={206} text={labels.plate} textAnchor="middle" />
      <Label x={392} y={154} text={labels.aruco} fontSize={8} />
      <Label x={210} y={128} text={`d = ${distanceM} m`} fill={color.green} fontSize={13} letterSpacing={1} />

      <Path d="M18 266H422" stroke={color.borderSoft} />
      <Label x={18} y={284} text={`✓ ${distanceM} m`} fill={color.green} fontSize={11} />
      <Label x={78} y={284} text={labels.safe} />
      <Label x={250} y={284} text={`✗ ${dangerM} m`} fill={color.dangerInk} fontSize={11} />
      <Label x={300} y={284} text={labels.danger} fill={color.dangerInk} opacity={0.7} />
    </Svg>
  );
}

/** The dot is the microphone, which faces the plate. */
function Phone() {
  const { color } = tokens;
  // Drawn upright, then turned a quarter anticlockwise about its centre (152, 224.5). That takes
  // the dot from (152, 236.5) to (164, 224.5), the end towards the plate.
  return (
    <G transform="rotate(-90 152 224.5)">
      <Rect x={144} y={210} width={16} height={29} rx={3} fill={color.panel} stroke={color.green} strokeWidth={1.3} />
      <Rect x={146.5} y={214} width={11} height={19} rx={1} fill={color.panel2} />
      <Circle cx={152} cy={236.5} r={1.4} fill={color.green} />
    </G>
  );
}

/** On its post, with the printed marker beside it. */
function Plate() {
  const { color } = tokens;
  // The post begins where the plate ends: 106 plus a height of 64 gives the 170 at which its path
  // starts.
  return (
    <>
      <Rect x={378} y={106} width={9} height={64} rx={1.5} fill={color.panel2} stroke={color.green} strokeWidth={1.4} />
      <Path d="M382.5 170V188M374 188H391" stroke={color.faint} strokeWidth={1.4} />
      <Rect x={396} y={114} width={27} height={27} fill={color.panel2} stroke={color.green} />
      <Path d="M399 117h7v7h-7zM413 117h7v7h-7zM406 124h7v7h-7zM399 131h7v7h-7z" fill={color.green} />
    </>
  );
}

/**
 * The spread follows the defaults, so a size or fill that is passed in wins over 9 and the dim
 * colour. `text` is taken out first and becomes the content, not a property of the SVG element.
 */
const Label = ({ text, ...props }: TextProps & { text: string }) => (
  <Text fontFamily={tokens.font.mono ?? 'sans-serif'} fontSize={9} fill={tokens.color.dim} {...props}>
    {text}
  </Text>
);
