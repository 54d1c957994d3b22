import { useLayoutEffect, useMemo } from 'react';
import {
  BoxGeometry,
  type BufferGeometry,
  InstancedMesh,
  MathUtils,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  PlaneGeometry,
  SphereGeometry,
  type Texture,
} from 'three';
import type {
  BoxProps,
  ImageProps,
  Material,
  PlacedProps,
  PolylinesProps,
  QuadProps,
  ShapeProps,
  SphereProps,
  SpheresProps,
  TextProps,
  Vector,
} from '#/platform/ar/contract';
import { materialOf, sharedMaterial, specNamed } from './materials';
import { RibbonMaterial, ribbonGeometry } from './ribbons';
import { OUTLINE_WIDTH, STROKE_WIDTH, strokesOf } from './strokeFont';
import { useLoaded } from './useLoaded';
import { useDisposed, usePlaced, useShown } from './usePlaced';
import { useWorld } from './world';

const METRES_PER_POINT = 0.01;
const SEGMENTS = 12;
const MIN_SPHERES = 16;

// One geometry of unit size serves every shape of its kind.
const BOX = new BoxGeometry();
const QUAD = new PlaneGeometry();
const balls: BufferGeometry[] = [];
const matrix = new Matrix4();

function ball(segments: number): BufferGeometry {
  balls[segments] ??= new SphereGeometry(1, segments, segments);
  return balls[segments];
}

function useSolid(kind: string, props: ShapeProps, geometry: BufferGeometry, size: Vector): null {
  const spec = specNamed(props.material);
  const mesh = useMemo(() => new Mesh(geometry, materialOf(spec, 'solid')), [geometry, spec]);
  useShown(usePlaced(kind, props), mesh);
  useLayoutEffect(() => {
    mesh.scale.set(...size);
    mesh.renderOrder = spec.ground ? -1 : 0;
  });
  return null;
}

export function ArBox(props: BoxProps) {
  const { width = 1, height = 1, length = 1 } = props;
  return useSolid('box', props, BOX, [width, height, length]);
}

export function ArQuad(props: QuadProps) {
  return useSolid('quad', props, QUAD, [props.width, props.height, 1]);
}

function printOf(map: Texture): Mesh {
  const material = sharedMaterial(`image ${map.uuid}`, () => new MeshBasicMaterial({ map }));
  return new Mesh(QUAD, material);
}

export function ArImage(props: ImageProps) {
  const picture = useLoaded(useWorld().assets.texture, props.source, props.onError);
  const mesh = useMemo(() => picture && printOf(picture), [picture]);
  useShown(usePlaced('image', props), mesh);
  useLayoutEffect(() => void mesh?.scale.set(props.width, props.height, 1));
  return null;
}

export function ArSphere(props: SphereProps) {
  const { radius, segments = SEGMENTS } = props;
  return useSolid('sphere', props, ball(segments), [radius, radius, radius]);
}

export function ArSpheres(props: SpheresProps) {
  const { spheres, segments = SEGMENTS } = props;
  const spec = specNamed(props.material);
  const room = MathUtils.ceilPowerOfTwo(Math.max(MIN_SPHERES, spheres.length));
  const mesh = useMemo(() => new InstancedMesh(ball(segments), materialOf(spec, 'many'), room), [segments, spec, room]);
  useShown(usePlaced('spheres', props), mesh);
  useDisposed(mesh);
  useLayoutEffect(() => {
    spheres.forEach(({ position, radius }, index) => {
      mesh.setMatrixAt(index, matrix.makeScale(radius, radius, radius).setPosition(...position));
    });
    mesh.count = spheres.length;
    mesh.visible = spheres.length > 0;
    mesh.instanceMatrix.needsUpdate = true;
    mesh.computeBoundingSphere();
  }, [mesh, spheres]);
  return null;
}

function useRibbons(kind: string, props: PlacedProps, geometry: BufferGeometry, spec: Material, renderOrder = 0): null {
  const material = materialOf({ ...spec, doubleSided: true }, 'ribbon', RibbonMaterial);
  const mesh = useMemo(
    () => Object.assign(new Mesh(geometry, material), { renderOrder }),
    [geometry, material, renderOrder],
  );
  useShown(usePlaced(kind, props), mesh);
  useDisposed(geometry);
  return null;
}

export function ArPolylines(props: PolylinesProps) {
  const { lines, thickness } = props;
  const geometry = useMemo(() => ribbonGeometry(lines, thickness), [lines, thickness]);
  return useRibbons('polylines', props, geometry, specNamed(props.material));
}

function Strokes({ kind, width, order, ...props }: TextProps & { kind: string; width: number; order?: number }) {
  const { text, color } = props;
  const em = props.fontSize * METRES_PER_POINT;
  const geometry = useMemo(() => ribbonGeometry(strokesOf(text, em), width * em), [text, em, width]);
  return useRibbons(kind, props, geometry, { color, writesDepth: false }, order);
}

export function ArText(props: TextProps) {
  if (!props.outline) return <Strokes {...props} kind="text" width={STROKE_WIDTH} />;
  // Both lie in one place, so their distance can't say which comes first.
  return (
    <>
      <Strokes {...props} kind="outline" width={OUTLINE_WIDTH} color={props.outline} order={1} />
      <Strokes {...props} kind="text" width={STROKE_WIDTH} order={2} />
    </>
  );
}
