/*
 * Draws what surrounds the model in the studio: a dark box, a room or a flat picture in its place,
 * and a shadow on the floor. Whether the room is in use also decides the floor's height, so the
 * shadow moves along when the picture takes over. A failed room is not tried again while the
 * component stays mounted.
 */
import { useState } from 'react';
import { logError } from '#/core/diagnostics/log';
import { ArBox, ArImage, ArModel, ArNode, ArSphere, registerMaterials, warm } from '#/platform/ar/sceneKit';
import {
  STUDIO_FLOAT_FLOOR_K,
  STUDIO_ROOM_CENTER,
  STUDIO_ROOM_SCALE_H,
  STUDIO_ROOM_SCALE_V,
  STUDIO_ROOM_Y,
  STUDIO_ROOM_YAW,
  USE_STUDIO_ROOM,
} from '#/sim/ar/viewer/constants';
import { beyond } from '#/sim/ar/viewer/measures';
import { useCtrl, useSubject } from '#/sim/ar/viewer/state';
import backdrop from '../../../../../assets/ar/3d_bg.jpg';
import room from '../../../../../assets/ar/brick_room.glb';

// The shadow writes no depth, so it can't hide what is drawn after it. The box is seen from
// inside, so its material needs both sides.
registerMaterials({
  hx_studio_shadow: { color: '#000000', blend: 'alpha', writesDepth: false },
  hx_studio_occluder: { color: '#04070a', doubleSided: true },
});

export const warmStudio = () => warm([backdrop, room]);

/** A room around the model, inside a box that shuts out the camera's picture. A backdrop stands in if the room fails. */
export function StudioDressing() {
  const { faceYaw, height } = useCtrl();
  const { groundNudge } = useSubject();
  const [hasRoom, setHasRoom] = useState(USE_STUDIO_ROOM);
  const floor = hasRoom ? STUDIO_ROOM_Y + groundNudge * STUDIO_FLOAT_FLOOR_K : height;
  // The centre is in the room model's own units, so it is scaled before it is taken off. A centre
  // of [2, 1] at a scale of 1.5 shifts the room by -3 and -1.5, which puts that point on the axis
  // of the yaw.
  const [centreX, centreZ] = STUDIO_ROOM_CENTER;

  function giveUpRoom(error: unknown): void {
    logError('artest.studio.room', error);
    setHasRoom(false);
  }

  return (
    <>
      <ArBox width={40} height={40} length={40} material="hx_studio_occluder" />
      {hasRoom ? (
        <ArNode rotation={[0, faceYaw + STUDIO_ROOM_YAW, 0]}>
          <ArModel
            source={room}
            scale={[STUDIO_ROOM_SCALE_H, STUDIO_ROOM_SCALE_V, STUDIO_ROOM_SCALE_H]}
            position={[-centreX * STUDIO_ROOM_SCALE_H, floor, -centreZ * STUDIO_ROOM_SCALE_H]}
            onError={giveUpRoom}
          />
        </ArNode>
      ) : (
        <ArImage
          source={backdrop}
          width={9}
          height={9}
          billboard
          position={beyond(faceYaw, 1.6, height + 1.2)}
          onError={(error) => logError('artest.studio.bg', error)}
        />
      )}
      <ArSphere
        radius={0.35}
        scale={[1, 0.03, 0.8]}
        position={[0, floor + 0.02, 0]}
        opacity={0.4}
        material="hx_studio_shadow"
      />
    </>
  );
}
