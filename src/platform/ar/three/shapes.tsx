import { useLayoutEffect, useMemo } from 'react';
import {
  BoxGeometry,
  type BufferGeometry,
  InstancedMesh,
  MathUtils,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  type Material as Paint,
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
import { flattened, RibbonMaterial, ribbonGeometry } from './ribbons';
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

function useStrips(kind: string, props: PlacedProps, geometry: BufferGeometry, material: Paint, renderOrder = 0): null {
  const mesh = useMemo(
    () => Object.assign(new Mesh(geometry, material), { renderOrder }),
    [geometry, material, renderOrder],
  );
  useShown(usePlaced(kind, props), mesh);
  useDisposed(geometry);
  return null;
}

const ribbonPaint = (spec: Material) => materialOf({ ...spec, doubleSided: true }, 'ribbon', RibbonMaterial);

export function ArPolylines(props: PolylinesProps) {
  const { lines, thickness } = props;
  const geometry = useMemo(() => ribbonGeometry(lines, thickness), [lines, thickness]);
  return useStrips('polylines', props, geometry, ribbonPaint(specNamed(props.material)));
}

function lettering(text: string, fontSize: number, strokeWidth: number): BufferGeometry {
  const em = fontSize * METRES_PER_POINT;
  return ribbonGeometry(strokesOf(text, em), strokeWidth * em);
}

function PlainText(props: TextProps) {
  const { text, fontSize, color } = props;
  const geometry = useMemo(() => lettering(text, fontSize, STROKE_WIDTH), [text, fontSize]);
  return useStrips('text', props, geometry, ribbonPaint({ color, writesDepth: false }));
}

/** Flat, because a ribbon is never more than a few dp wide, which would leave nothing of the rim. */
function TextLayer({ kind, width, order, ...props }: TextProps & { kind: string; width: number; order: number }) {
  const { text, fontSize, color } = props;
  const geometry = useMemo(() => flattened(lettering(text, fontSize, width)), [text, fontSize, width]);
  return useStrips(kind, props, geometry, materialOf({ color, writesDepth: false, doubleSided: true }, 'solid'), order);
}

export function ArText(props: TextProps) {
  if (!props.outline) return <PlainText {...props} />;
  // Both lie in one place, so their distance can't say which comes first.
  return (
    <>
      <TextLayer {...props} kind="outline" width={OUTLINE_WIDTH} color={props.outline} order={1} />
      <TextLayer {...props} kind="text" width={STROKE_WIDTH} order={2} />
    </>
  );
}
