import type { ImpactResult } from '#/chrono/vision/contract';
import type { Photo, Plane } from '#/chrono/vision/pixels/picture';
import type { Spot } from './discs';
import { findHoles } from './holes';
import { findRedMarks } from './redMarks';
import type { Sheet } from './sheet';
import { rectify, type Target } from './target';

type Numbers = readonly number[];

/** The lists that `Aruco` describes, and the radii of the sheet's thin rings. */
export interface ImpactSearch {
  ids: Numbers;
  corners: Numbers;
  params: Numbers;
  ringsCm: Numbers;
}

function findImpacts(photo: Photo | Plane, search: ImpactSearch, findSpots: (target: Target) => Spot[]): ImpactResult {
  const { ids, corners, ringsCm } = search;
  const [minAreaCm2, maxAreaCm2, pxPerCm, radiusCm] = search.params;
  const cornerAt = (index: number) => ({ x: corners[2 * index], y: corners[2 * index + 1] });
  const markers = ids.map((id, marker) => ({ id, corners: [0, 1, 2, 3].map((i) => cornerAt(4 * marker + i)) }));
  const sheet: Sheet = { markers, radiusCm, ringsCm };
  const target = rectify(photo, sheet, pxPerCm);
  if (!target) return { rectOk: false, impacts: [] };
  const impacts = findSpots(target)
    .filter(({ areaPx }) => areaPx >= minAreaCm2 * pxPerCm ** 2 && areaPx <= maxAreaCm2 * pxPerCm ** 2)
    .map(target.toSheet)
    .filter(({ x, y }) => Math.hypot(x, y) <= radiusCm);
  return { rectOk: true, impacts };
}

export function detectImpactsRed(photo: Photo, search: ImpactSearch, hsv: Numbers): ImpactResult {
  const bands = [0, 6].map((at) => ({ from: hsv.slice(at, at + 3), to: hsv.slice(at + 3, at + 6) }));
  return findImpacts(photo, search, (target) => findRedMarks(target, bands));
}

export function detectImpactsAuto(photo: Photo | Plane, search: ImpactSearch): ImpactResult {
  const [blockPx, minDarkness, minCircularity] = search.params.slice(4);
  return findImpacts(photo, search, (target) => findHoles(target, { blockPx, minDarkness, minCircularity }));
}
