import Svg, { Circle, Path } from 'react-native-svg';
import { tokens } from '#/ui/theme';

const ARCS = [
  { d: 'M20 58V46a24 24 0 0 1 48 0v12', opacity: 1 },
  { d: 'M28 61V46a16 16 0 0 1 32 0v15', opacity: 0.75 },
  { d: 'M36 64V46a8 8 0 0 1 16 0v18', opacity: 0.5 },
];

export function Fingerprint() {
  const { green, borderSoft } = tokens.color;
  return (
    <Svg width={88} height={88} viewBox="0 0 88 88" fill="none" aria-hidden>
      <Circle cx={44} cy={44} r={42} stroke={borderSoft} strokeWidth={1.5} />
      {ARCS.map(({ d, opacity }) => (
        <Path key={d} d={d} stroke={green} strokeOpacity={opacity} strokeWidth={3} strokeLinecap="round" />
      ))}
    </Svg>
  );
}
