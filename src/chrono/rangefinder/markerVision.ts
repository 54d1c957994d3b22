import type { Marker } from '#/chrono/vision/contract';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { quadSidePx, shareOfPhoto } from './pinhole';

const { dictionary, markerId } = conf.chronograph.rangefinder;

export interface MarkerSighting {
  /** The marker's mean side as a share of the photo's shorter side. */
  apparentFrac: number;
  imageWidthPx: number;
  imageHeightPx: number;
  id: number;
}

/** Taken for the large marker, the paper target's small ones would put it six times too far away. */
const isTargetSheet = (markers: Marker[]) =>
  conf.precision.markerIds.filter((id) => markers.some((marker) => marker.id === id)).length >= 3;

/** The largest rangefinder marker in a photo; without one, the largest marker of any id. */
export async function detectMarker(photo: string): Promise<MarkerSighting | null> {
  try {
    const detection = await HalvorexAruco.detect(photo, dictionary);
    const { width, height, markers } = detection;
    if (!width || markers.length === 0) return null;
    const ours = markers.filter(({ id }) => id === markerId);
    if (ours.length === 0 && isTargetSheet(markers)) return null;
    const { id, side } = (ours.length > 0 ? ours : markers)
      .map(({ id, corners }) => ({ id, side: quadSidePx(corners) }))
      .reduce((largest, other) => (other.side > largest.side ? other : largest));
    if (!(side > 0)) return null;
    return { apparentFrac: shareOfPhoto(side, detection), imageWidthPx: width, imageHeightPx: height, id };
  } catch (error) {
    logError('chrono.marker.detect', error);
    return null;
  }
}

/** The rangefinder marker as base64 text. */
export async function generateMarkerPng(): Promise<string | null> {
  try {
    return await HalvorexAruco.generate(markerId, conf.chronograph.marker.exportPx, dictionary);
  } catch (error) {
    logError('chrono.marker.generate', error);
    return null;
  }
}
