import { useLayoutEffect, useMemo, useState } from 'react';
import {
  AmbientLight,
  DirectionalLight,
  type Light,
  LinearFilter,
  Mesh,
  MeshBasicMaterial,
  PointLight,
  SphereGeometry,
  type Texture,
} from 'three';
import type { DirectionalLightProps, LightProps, PointLightProps, SkyProps } from '#/platform/ar/contract';
import { EYE } from './gaze';
import { sharedMaterial } from './materials';
import { useLoaded } from './useLoaded';
import { usePlaced, useShown } from './usePlaced';
import { useWorld } from './world';

/** three.js divides what a matt surface gives back by π. */
const INTENSITY_PER_UNIT = Math.PI / 1000;
/** A gentle fall, which with the cut at the light's end comes close to a straight line. */
const POINT_DECAY = 0.3;

/** Seen from inside, with the middle of the picture towards -Z. */
const DOME = new SphereGeometry(400, 64, 32).scale(-1, 1, 1).rotateY(-Math.PI / 2);

function domeOf(picture: Texture): Mesh {
  // The sky is never shown smaller than its picture.
  Object.assign(picture, { generateMipmaps: false, minFilter: LinearFilter });
  const paint = () => new MeshBasicMaterial({ map: picture, depthTest: false, depthWrite: false });
  return Object.assign(new Mesh(DOME, sharedMaterial(`sky ${picture.uuid}`, paint)), { renderOrder: -1 });
}

export function ArSky(props: SkyProps) {
  const picture = useLoaded(useWorld().assets.texture, props.source, props.onError);
  const dome = useMemo(() => picture && domeOf(picture), [picture]);
  useShown(usePlaced('sky', { ...props, position: EYE, rotation: [0, props.yaw ?? 0, 0] }), dome);
  return null;
}

function useLight<Kind extends Light>(
  kind: string,
  props: LightProps,
  make: () => Kind,
  adjust?: (light: Kind) => void,
): null {
  const [light] = useState(make);
  useShown(usePlaced(kind, { ...props, visible: true }), light);
  useLayoutEffect(() => {
    light.color.set(props.color);
    light.intensity = props.intensity * INTENSITY_PER_UNIT;
    adjust?.(light);
  });
  return null;
}

export function ArAmbientLight(props: LightProps) {
  return useLight('ambientLight', props, () => new AmbientLight());
}

export function ArDirectionalLight(props: DirectionalLightProps) {
  const aim = (light: DirectionalLight) => light.add(light.target).target.position.set(...props.direction);
  return useLight('directionalLight', props, () => new DirectionalLight(), aim);
}

export function ArPointLight(props: PointLightProps) {
  const [fadesFrom, goneAt] = props.attenuation;
  const attenuate = (light: PointLight) => {
    light.distance = goneAt;
    light.decay = POINT_DECAY;
    light.intensity *= Math.max(1, fadesFrom) ** POINT_DECAY;
  };
  return useLight('pointLight', props, () => new PointLight(), attenuate);
}
