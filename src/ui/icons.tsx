import type { ColorValue } from 'react-native';
import Svg, { Path } from 'react-native-svg';

export interface IconProps {
  color: ColorValue;
  size?: number;
}

/** Path data in units of a square view box, `box` wide. */
interface Art {
  box: number;
  faint?: string;
  line?: string;
  bold?: string;
  solid?: string;
  accent?: ColorValue;
}

/** Weights follow the view box, so that icons of different boxes match side by side. */
export function Icon({ color, size = 22, box, faint, line, bold, solid, accent = color }: IconProps & Art) {
  return (
    <Svg
      width={size}
      height={size}
      viewBox={`0 0 ${box} ${box}`}
      fill="none"
      strokeWidth={box * 0.08}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {faint && <Path d={faint} stroke={color} strokeOpacity={0.5} />}
      {line && <Path d={line} stroke={color} />}
      {bold && <Path d={bold} stroke={color} strokeWidth={box * 0.125} />}
      {solid && <Path d={solid} fill={accent} />}
    </Svg>
  );
}

export const circle = (x: number, y: number, r: number) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;

const rect = (x: number, y: number, w: number, h: number, r: number) =>
  `M${x + r} ${y}h${w - 2 * r}a${r} ${r} 0 0 1 ${r} ${r}v${h - 2 * r}a${r} ${r} 0 0 1 ${-r} ${r}` +
  `h${2 * r - w}a${r} ${r} 0 0 1 ${-r} ${-r}v${2 * r - h}a${r} ${r} 0 0 1 ${r} ${-r}z`;

export const IconBase = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${rect(11.6, 3.2, 5.2, 5.2, 1)}${rect(3.2, 11.6, 5.2, 5.2, 1)}${rect(11.6, 11.6, 5.2, 5.2, 1)}`}
    solid={rect(2.4, 2.4, 6.8, 6.8, 1.8)}
  />
);

export const IconGroup = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line={`${circle(9, 7.6, 3.7)}M2.2 20v-.8a6.8 6.8 0 0 1 13.6 0v.8${circle(17.6, 9.4, 2.7)}M18 14.7a4.8 4.8 0 0 1 4 4.8v.5`}
  />
);

export const IconMap = (props: IconProps) => <Icon {...props} box={20} line="M10 2.7l6.6 14.2L10 13.8l-6.6 3.1z" />;

export const IconShare = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line={`${circle(5.8, 12, 2.9)}${circle(17.8, 5.6, 2.9)}${circle(17.8, 18.4, 2.9)}M8.4 10.6l6.8-3.6M8.4 13.4l6.8 3.6`}
  />
);

export const IconIntel = (props: IconProps) => (
  <Icon {...props} box={20} line={circle(10, 10, 7.6)} solid={circle(10, 10, 2.6)} />
);

export const IconCell = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${circle(6.2, 6.6, 2.5)}${circle(13.8, 6.6, 2.5)}M1.8 16.4c0-3 1.8-4.7 4.4-4.7 .9 0 1.7 .2 2.3 .6M18.2 16.4c0-3-1.8-4.7-4.4-4.7-.9 0-1.7 .2-2.3 .6`}
  />
);

export const IconTools = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M17.71 4.97A5 5 0 0 1 11.32 11.57L5.99 16.91A2.05 2.05 0 0 1 3.09 14.01L8.43 8.68A5 5 0 0 1 15.03 2.29L12.61 4.71L15.29 7.39z"
  />
);

export const IconEnergy = (props: IconProps) => (
  <Icon {...props} box={20} line="M3 6.6h14l-3.4-3.4M17 6.6L13.6 10M17 13.4H3L6.4 10M3 13.4l3.4 3.4" />
);

export const IconRange = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${circle(10, 10, 6.2)}${circle(10, 10, 2.5)}M10 1.6v3M10 15.4v3M1.6 10h3M15.4 10h3`}
  />
);

export const IconChrono = (props: IconProps) => (
  <Icon {...props} box={20} line="M2.5 8.5v3M5.5 5.5v9M8.5 2.5v15M11.5 6.5v7M14.5 4.5v11M17.5 8.5v3" />
);

export const IconTrajectory = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`M1.6 17C3 9 5.8 3.6 9.4 3.6c3 0 4.8 2.6 5.4 6.3${circle(14.8, 12.5, 2.6)}M14.8 15.1v2.3M17.4 12.5h1.5M10.7 12.5h1.5`}
  />
);

export const IconBattery = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${rect(1.8, 5.2, 13.6, 9.6, 1.8)}M18.4 8.6v2.8`}
    solid={`${rect(4.2, 7.6, 3.8, 4.8, 0.5)}${rect(9.2, 7.6, 3.8, 4.8, 0.5)}`}
  />
);

export const IconCompass = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={circle(10, 10, 7.6)}
    solid="M13.58 6.04A.3 .3 0 0 1 13.96 6.42L12.03 11.85A.3 .3 0 0 1 11.85 12.03L6.42 13.96A.3 .3 0 0 1 6.04 13.58L7.97 8.15A.3 .3 0 0 1 8.15 7.97zM7.64 12.36L10.81 11.23L8.77 9.19z"
  />
);

export const IconGear = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    solid="M9.86 4.66A.6 .6 0 0 0 10.23 4.14L10.32 2.57A.9 .9 0 0 1 11.22 1.73L12.78 1.73A.9 .9 0 0 1 13.68 2.57L13.77 4.14A.6 .6 0 0 0 14.14 4.66L15.68 5.29A.6 .6 0 0 0 16.3 5.19L17.48 4.15A.9 .9 0 0 1 18.71 4.18L19.82 5.29A.9 .9 0 0 1 19.85 6.52L18.81 7.7A.6 .6 0 0 0 18.71 8.32L19.34 9.86A.6 .6 0 0 0 19.86 10.23L21.43 10.32A.9 .9 0 0 1 22.27 11.22L22.27 12.78A.9 .9 0 0 1 21.43 13.68L19.86 13.77A.6 .6 0 0 0 19.34 14.14L18.71 15.68A.6 .6 0 0 0 18.81 16.3L19.85 17.48A.9 .9 0 0 1 19.82 18.71L18.71 19.82A.9 .9 0 0 1 17.48 19.85L16.3 18.81A.6 .6 0 0 0 15.68 18.71L14.14 19.34A.6 .6 0 0 0 13.77 19.86L13.68 21.43A.9 .9 0 0 1 12.78 22.27L11.22 22.27A.9 .9 0 0 1 10.32 21.43L10.23 19.86A.6 .6 0 0 0 9.86 19.34L8.32 18.71A.6 .6 0 0 0 7.7 18.81L6.52 19.85A.9 .9 0 0 1 5.29 19.82L4.18 18.71A.9 .9 0 0 1 4.15 17.48L5.19 16.3A.6 .6 0 0 0 5.29 15.68L4.66 14.14A.6 .6 0 0 0 4.14 13.77L2.57 13.68A.9 .9 0 0 1 1.73 12.78L1.73 11.22A.9 .9 0 0 1 2.57 10.32L4.14 10.23A.6 .6 0 0 0 4.66 9.86L5.29 8.32A.6 .6 0 0 0 5.19 7.7L4.15 6.52A.9 .9 0 0 1 4.18 5.29L5.29 4.18A.9 .9 0 0 1 6.52 4.15L7.7 5.19A.6 .6 0 0 0 8.32 5.29zM12 8.5a3.5 3.5 0 1 0 0 7a3.5 3.5 0 1 0 0-7z"
  />
);

export const IconSliders = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    faint="M3 6h18M3 12h18M3 18h18"
    solid={`${circle(8, 6, 2.7)}${circle(16, 12, 2.7)}${circle(10, 18, 2.7)}`}
  />
);

export const IconMarker = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    solid="M.4 6.7A.5 .5 0 0 1 .9 6.2L4.8 6.2L5.31 5.69A.3 .3 0 0 1 5.52 5.6L11.28 5.6A.3 .3 0 0 1 11.49 5.69L12 6.2L14.8 6.2A.4 .4 0 0 1 15.2 6.6L15.2 8.8A.4 .4 0 0 1 14.8 9.2L12 9.2L12 9.8L4 9.8L2.73 12.51A.5 .5 0 0 1 2.28 12.8L.9 12.8A.5 .5 0 0 1 .4 12.3zM14.8 6.9L19.3 6.9A.3 .3 0 0 1 19.6 7.2L19.6 8.1A.3 .3 0 0 1 19.3 8.4L14.8 8.4zM16 7.4L16.54 4.53A.4 .4 0 0 1 16.93 4.2L17.7 4.2A.4 .4 0 0 1 18.1 4.6L18.1 7.4zM5.4 9.4L7.6 9.4L6.22 14.75A.6 .6 0 0 1 5.64 15.2L4.59 15.2A.6 .6 0 0 1 4.01 14.44zM9.7 9.4L12.5 9.4L12.67 11.66A2 2 0 0 0 12.83 12.31L14.2 15.44A.5 .5 0 0 1 13.94 16.1L12.34 16.81A.5 .5 0 0 1 11.69 16.57L10.16 13.44A3 3 0 0 1 9.87 12.3zM6.8 11.1H10v1.1H6.5z"
  />
);

export const IconTable = (props: IconProps) => (
  <Icon {...props} box={20} line={`${rect(2.2, 3, 15.6, 14, 1.6)}M2.2 7.7h15.6M2.2 12.3h15.6M7.4 3v14M12.6 3v14`} />
);

export const IconCamera = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`M3.6 5.8h2.6l1.3-2.2h5l1.3 2.2h2.6a1.6 1.6 0 0 1 1.6 1.6v7.6a1.6 1.6 0 0 1-1.6 1.6H3.6A1.6 1.6 0 0 1 2 15V7.4a1.6 1.6 0 0 1 1.6-1.6z${circle(10, 10.9, 2.9)}`}
  />
);

export const IconTarget = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${circle(10, 10, 6.6)}${circle(10, 10, 3.4)}M10 1.6v2.6M10 15.8v2.6M1.6 10h2.6M15.8 10h2.6`}
    solid={circle(10, 10, 1.2)}
  />
);

export const IconScope = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${circle(10, 10, 7.6)}M10 2.4v4.8M10 12.8v4.8M2.4 10h4.8M12.8 10h4.8`}
    solid={circle(10, 10, 1.2)}
  />
);

export const IconOrbit3d = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line="M12 1.7l5.8 3.3v6.6L12 14.9 6.2 11.6V5zM6.2 5L12 8.3 17.8 5M12 8.3v6.6M2.4 15.4c1.6 3.6 5.2 5.9 9.6 5.9 3.4 0 6.3-1.3 8.2-3.6M16.22 17.58L20.6 17.2L20.98 21.58"
  />
);

export const IconPlus = (props: IconProps) => <Icon {...props} box={24} bold="M12 4.5v15M4.5 12h15" />;

export const IconMinus = (props: IconProps) => <Icon {...props} box={24} bold="M4.5 12h15" />;

export const IconEye = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line={`M1.8 12C4.2 7.8 7.8 5.4 12 5.4s7.8 2.4 10.2 6.6c-2.4 4.2-6 6.6-10.2 6.6S4.2 16.2 1.8 12z${circle(12, 12, 3.1)}`}
  />
);

export const IconEyeOff = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line="M9.74 5.64C10.47 5.48 11.23 5.4 12 5.4C16.2 5.4 19.8 7.8 22.2 12C21.43 13.34 20.55 14.5 19.55 15.45M17.22 17.22C15.63 18.12 13.88 18.6 12 18.6C7.8 18.6 4.2 16.2 1.8 12C3.13 9.68 4.82 7.9 6.78 6.78M14.19 14.19A3.1 3.1 0 0 1 9.81 9.81M3.4 3.4l17.2 17.2"
  />
);

export const IconResize = (props: IconProps) => (
  <Icon {...props} box={24} line="M3.6 10.4V3.6h6.8M3.6 3.6l6.6 6.6M20.4 13.6v6.8h-6.8M20.4 20.4l-6.6-6.6" />
);

export const IconArrowsV = (props: IconProps) => (
  <Icon {...props} box={24} line="M12 2.6v18.8M7.4 7.2L12 2.6l4.6 4.6M7.4 16.8l4.6 4.6 4.6-4.6" />
);

export const IconRotateCw = (props: IconProps) => (
  <Icon {...props} box={24} line="M19.6 15.8A8.6 8.6 0 1 1 20 9M20.2 3.6V9h-5.4" />
);

export const IconMotion = (props: IconProps) => (
  <Icon
    {...props}
    box={32}
    solid="M19 3.9a3 3 0 1 1 6 0a3 3 0 1 1 -6 0zM16 9.4A2.7 2.7 0 1 1 21 11.3L17.8 18.6A2.4 2.4 0 0 1 13.4 16.8zM14.9 19.8A2.3 2.3 0 1 1 17.3 15.8L22.2 19.2A2 2 0 0 1 20.2 22.6zM19.2 20.6A2 2 0 1 1 23.1 21.2L21.4 28.5A1.6 1.6 0 0 1 18.3 28zM13.7 16.3A2.4 2.4 0 1 1 17.5 19.1L13 24.6A1.9 1.9 0 0 1 9.9 22.3zM11.2 21.5A1.9 1.9 0 1 1 11.7 25.3L4.3 25.9A1.6 1.6 0 0 1 3.9 22.7zM17.9 11.1A1.8 1.8 0 1 1 20.6 8.8L24.6 13.8A1.5 1.5 0 0 1 22.2 15.8zM24 16.1A1.5 1.5 0 1 1 22.7 13.3L27.6 11.2A1.4 1.4 0 0 1 28.8 13.7zM17.8 7.6A1.7 1.7 0 1 1 18 11L11.9 11.1A1.5 1.5 0 0 1 11.7 8.1zM10.5 8.8A1.5 1.5 0 1 1 13.1 10.4L10.2 15.2A1.4 1.4 0 0 1 7.7 13.7z"
  />
);

export const IconPlay = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    solid="M5.6 5.76A1.9 1.9 0 0 1 8.48 4.13L18.88 10.37A1.9 1.9 0 0 1 18.88 13.63L8.48 19.87A1.9 1.9 0 0 1 5.6 18.24z"
  />
);

export const IconPause = (props: IconProps) => <Icon {...props} box={24} bold="M7.6 4.5v15M16.4 4.5v15" />;

export const IconRewind = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    bold="M4.6 5v14"
    solid="M21 6.2A1.7 1.7 0 0 0 18.4 4.76L9.1 10.56A1.7 1.7 0 0 0 9.1 13.44L18.4 19.24A1.7 1.7 0 0 0 21 17.8z"
  />
);

export const IconReturn = (props: IconProps) => (
  <Icon {...props} box={24} line="M20 4.4v6.8a3.8 3.8 0 0 1-3.8 3.8H4M9.2 9.8L4 15l5.2 5.2" />
);

export const IconExit = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line="M11 3.2H5.8a2.2 2.2 0 0 0-2.2 2.2v13.2a2.2 2.2 0 0 0 2.2 2.2H11M9.6 12h11.8M16.6 7.2l4.8 4.8-4.8 4.8"
  />
);

export const IconHelp = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line={`${circle(12, 12, 9.2)}M9.2 9.6a2.8 2.8 0 1 1 4.3 2.4c-1 .6-1.5 1.1-1.5 2.1`}
    solid={circle(12, 17.2, 1.25)}
  />
);

export const IconPin = (props: IconProps) => (
  <Icon
    {...props}
    box={24}
    line={`M12 21.8C8.4 17.8 4.6 14 4.6 9.6a7.4 7.4 0 0 1 14.8 0c0 4.4-3.8 8.2-7.4 12.2z${circle(12, 9.6, 2.7)}`}
  />
);

export const IconWalk = (props: IconProps) => (
  <Icon
    {...props}
    box={2048}
    solid="M890 235a195 195 0 1 1 390 0a195 195 0 1 1 -390 0zM881 676A164 164 0 1 1 1208 691L1167 1139A143 143 0 0 1 881 1126zM925 1219A139 139 0 1 1 1169 1084L1359 1460A123 123 0 0 1 1144 1579zM1142 1576A123 123 0 1 1 1362 1466L1527 1843A102 102 0 0 1 1344 1934zM869 1110A139 139 0 1 1 1135 1194L996 1578A123 123 0 0 1 762 1504zM790 1453A123 123 0 1 1 964 1627L622 1939A102 102 0 0 1 477 1795zM989 718A113 113 0 1 1 1148 559L1421 858A94 94 0 0 1 1288 991zM1328 1013A94 94 0 1 1 1380 832L1664 921A86 86 0 0 1 1617 1087zM947 553A113 113 0 1 1 1093 724L795 955A94 94 0 0 1 673 812zM649 848A94 94 0 1 1 824 918L693 1222A86 86 0 0 1 534 1158z"
  />
);

export const IconDrone = (props: IconProps) => (
  <Icon
    {...props}
    box={511}
    solid="M24 118a94 94 0 1 1 188 0a94 94 0 1 1 -188 0zM63 118a55 55 0 1 0 110 0a55 55 0 1 0 -110 0zM163 192A21 21 0 0 1 192 163L270 241A21 21 0 0 1 241 270zM299 118a94 94 0 1 1 188 0a94 94 0 1 1 -188 0zM338 118a55 55 0 1 0 110 0a55 55 0 1 0 -110 0zM319 163A21 21 0 0 1 348 192L270 270A21 21 0 0 1 241 241zM24 393a94 94 0 1 1 188 0a94 94 0 1 1 -188 0zM63 393a55 55 0 1 0 110 0a55 55 0 1 0 -110 0zM192 348A21 21 0 0 1 163 319L241 241A21 21 0 0 1 270 270zM299 393a94 94 0 1 1 188 0a94 94 0 1 1 -188 0zM338 393a55 55 0 1 0 110 0a55 55 0 1 0 -110 0zM348 319A21 21 0 0 1 319 348L241 270A21 21 0 0 1 270 241zM200 214A44 44 0 0 1 244 170L267 170A44 44 0 0 1 311 214L311 297A44 44 0 0 1 267 341L244 341A44 44 0 0 1 200 297z"
  />
);

export const IconBalloon = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M10 1.6c2.9 0 5 2.1 5 4.9 0 3-2.5 5.3-5 5.3s-5-2.3-5-5.3c0-2.8 2.1-4.9 5-4.9zM10 13.8c1.9 .9 1.9 1.5 0 2.3s-1.7 1.5 0 2.3"
    solid="M10 11.4L11.42 13.74A.3 .3 0 0 1 11.17 14.2L8.83 14.2A.3 .3 0 0 1 8.58 13.74z"
  />
);

export const IconRings = (props: IconProps & { accent?: ColorValue }) => (
  <Icon {...props} box={20} line={`${circle(10, 10, 7.6)}${circle(10, 10, 4.4)}`} solid={circle(10, 10, 1.9)} />
);

export const IconHelmet = (props: IconProps) => (
  <Icon {...props} box={20} line="M3.2 15.4v-4.6a6.8 6.8 0 0 1 13.6 0v1.6M1.6 15.4h5.6c2 0 1.8-3 3.8-3h7.4" />
);

export const IconHazard = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M9.15 2.45A1.2 1.2 0 0 1 10.85 2.45L17.55 9.15A1.2 1.2 0 0 1 17.55 10.85L10.85 17.55A1.2 1.2 0 0 1 9.15 17.55L2.45 10.85A1.2 1.2 0 0 1 2.45 9.15z"
    solid={circle(10, 10, 2)}
  />
);

export const IconMovingTarget = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={rect(2.8, 2.8, 14.4, 14.4, 3)}
    solid="M7.4 7.3A.8 .8 0 0 1 8.6 6.61L13.22 9.31A.8 .8 0 0 1 13.22 10.69L8.6 13.39A.8 .8 0 0 1 7.4 12.7z"
  />
);

export const IconLock = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line={`${rect(3.8, 8.8, 12.4, 8.8, 1.8)}M6.6 8.8V5.8a3.4 3.4 0 0 1 6.8 0v3`}
    solid={circle(10, 13.2, 1.3)}
  />
);

export const IconEmergency = (props: IconProps) => (
  <Icon {...props} box={20} line={circle(10, 10, 7.6)} bold="M10 6.6v6.8M6.6 10h6.8" />
);

export const IconPhone = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M16.62 13.13A1.2 1.2 0 0 1 16.62 14.83L16.06 15.4A5.2 5.2 0 0 1 8.71 15.4L4.6 11.29A5.2 5.2 0 0 1 4.6 3.94L5.17 3.38A1.2 1.2 0 0 1 6.87 3.38L8.39 4.9A1.2 1.2 0 0 1 8.49 6.47L8.04 7.07A1.4 1.4 0 0 0 8.16 8.91L11.09 11.84A1.4 1.4 0 0 0 12.93 11.96L13.53 11.51A1.2 1.2 0 0 1 15.1 11.61z"
  />
);

export const IconSiren = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M5.6 16.4v-3.6a4.4 4.4 0 0 1 8.8 0v3.6M3 16.8h14M10 2.6v2M4 4.8l1.4 1.4M16 4.8l-1.4 1.4"
  />
);

export const IconShield = (props: IconProps) => (
  <Icon {...props} box={20} line="M10 1.9l6.6 2.5v5.2c0 4-2.6 6.9-6.6 8.5-4-1.6-6.6-4.5-6.6-8.5V4.4z" />
);

export const IconAid = (props: IconProps) => (
  <Icon {...props} box={20} line={rect(2.6, 2.6, 14.8, 14.8, 3)} bold="M10 6.6v6.8M6.6 10h6.8" />
);

export const IconFlame = (props: IconProps) => (
  <Icon
    {...props}
    box={20}
    line="M10.4 1.9c.4 3 5.2 5 5.2 10a5.6 5.6 0 0 1-11.2 0c0-2.2 1-3.8 2.2-5 .3 1.4 1 2.2 1.9 2.6-.2-2.8.4-5.6 1.9-7.6z"
  />
);
