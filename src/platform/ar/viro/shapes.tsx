/*
 * Wraps Viro's shapes, text and lights as components that take the contract's props. Most drawn
 * shapes split off their own props and send the rest through `placed`, while `madeOf` adds the
 * material and its drawing order. Lists of spheres or lines hang under one node that carries the
 * placement, so their points are relative to that node. The lights take no such placement; only
 * the point light has a position.
 */
import {
  ViroAmbientLight,
  ViroBox,
  ViroDirectionalLight,
  ViroImage,
  ViroNode,
  ViroOmniLight,
  ViroPolyline,
  ViroQuad,
  ViroSphere,
  ViroText,
} from '@reactvision/react-viro';
import type {
  BoxProps,
  DirectionalLightProps,
  ImageProps,
  LightProps,
  PointLightProps,
  PolylinesProps,
  QuadProps,
  SphereProps,
  SpheresProps,
  TextProps,
} from '#/platform/ar/contract';
import { madeOf } from './materials';
import { errorsTo, placed, sourceOf, triple } from './props';

/**
 * With the sides left at 1, `scale` alone gives the box its measurements.
 */
export function ArBox({ material, width = 1, height = 1, length = 1, ...place }: BoxProps) {
  return <ViroBox {...placed(place)} {...madeOf(material)} width={width} height={height} length={length} />;
}

export function ArQuad({ material, width, height, ...place }: QuadProps) {
  return <ViroQuad {...placed(place)} {...madeOf(material)} width={width} height={height} />;
}

export function ArImage({ source, width, height, onError, ...place }: ImageProps) {
  return (
    <ViroImage {...placed(place)} source={sourceOf(source)} width={width} height={height} onError={errorsTo(onError)} />
  );
}

/**
 * One count serves both directions, so doubling `segments` makes about four times as many faces.
 */
export function ArSphere({ material, radius, segments = 12, ...place }: SphereProps) {
  return (
    <ViroSphere
      {...placed(place)}
      {...madeOf(material)}
      radius={radius}
      widthSegmentCount={segments}
      heightSegmentCount={segments}
    />
  );
}

/** Scaled, because a new radius would have the mesh built again. */
export function ArSpheres({ material, spheres, segments, ...place }: SpheresProps) {
  return (
    <ViroNode {...placed(place)}>
      {spheres.map(({ position, radius }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one is like the other
        <ArSphere key={index} material={material} position={position} radius={1} scale={radius} segments={segments} />
      ))}
    </ViroNode>
  );
}

export function ArPolylines({ material, lines, thickness, ...place }: PolylinesProps) {
  // A line without points throws on the native side.
  const drawable = lines.filter((points) => points.length > 1);
  // Keys count the lines that are left: of a line with one point and another with three, only the
  // second is drawn, under key 0. A line that becomes drawable therefore shifts the keys of those
  // after it.
  return (
    <ViroNode {...placed(place)}>
      {drawable.map((points, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: one is like the other
        <ViroPolyline key={index} {...madeOf(material)} points={points.map(triple)} thickness={thickness} />
      ))}
    </ViroNode>
  );
}

/**
 * The text is centred on its position in both directions, and without an `outline` colour no
 * stroke is passed.
 */
export function ArText({ text, color, fontSize, outline, ...place }: TextProps) {
  return (
    <ViroText
      {...placed(place)}
      text={text}
      style={{ color, fontSize, textAlign: 'center', textAlignVertical: 'center' }}
      textLineBreakMode="None"
      textClipMode="None"
      outerStroke={outline ? { type: 'Outline', width: 2, color: outline } : undefined}
    />
  );
}

export function ArAmbientLight({ color, intensity }: LightProps) {
  return <ViroAmbientLight color={color} intensity={intensity} />;
}

export function ArDirectionalLight({ color, intensity, direction }: DirectionalLightProps) {
  return <ViroDirectionalLight color={color} intensity={intensity} direction={triple(direction)} />;
}

/**
 * `attenuation` is a pair of distances from the light: it starts to fade at the first and has
 * faded out at the second. Without a position the light sits at its parent's origin.
 */
export function ArPointLight({ color, intensity, position, attenuation: [from, to] }: PointLightProps) {
  return (
    <ViroOmniLight
      color={color}
      intensity={intensity}
      position={triple(position ?? 0)}
      attenuationStartDistance={from}
      attenuationEndDistance={to}
    />
  );
}
