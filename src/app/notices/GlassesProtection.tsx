import Svg, { G, Path } from 'react-native-svg';

interface Props {
  size?: number;
  color?: string;
}

/** Wrap-around protective glasses with a single wide lens, one side arm reaching out to the left. */
export function GlassesProtection({ size = 160, color = '#000000' }: Props) {
  const line = { fill: 'none', stroke: color, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;
  return (
    <Svg width={size} height={size} viewBox="0 0 447 447" accessibilityRole="image">
      <G {...line} strokeWidth={11}>
        <Path d="M118 176 C190 146 330 142 398 172 C420 182 428 204 424 232 C418 276 390 300 350 300 C318 300 302 282 290 262 C282 248 262 246 252 260 C236 284 214 302 176 302 C132 302 104 272 102 226 C101 200 106 182 118 176 Z" />
        <Path d="M112 180 C84 168 54 160 24 162 C18 164 17 174 23 180 C50 190 76 204 102 222" />
      </G>
      <G {...line} strokeWidth={6}>
        <Path d="M134 192 C204 168 322 164 388 188" />
        <Path d="M262 250 C266 262 276 262 280 250" />
        <Path d="M44 172 C62 174 78 180 94 188" />
      </G>
      <G {...line} strokeWidth={8} opacity={0.6}>
        <Path d="M142 262 L186 208" />
        <Path d="M172 272 L212 222" />
        <Path d="M338 258 L374 212" />
      </G>
    </Svg>
  );
}
