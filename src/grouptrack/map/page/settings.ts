import type { MapTuning, TrackViewConf } from '#/grouptrack/map/contract';

export const tuning: MapTuning = { labelMax: 60, cullPad: 0.25 };

export const trackView: TrackViewConf = {
  chevronMinSpacingM: 25,
  chevronMaxPerTrack: 14,
  trailSec: 120,
  headFps: 30,
  postMs: 200,
};

const given = (fields: object) => Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null));

export const setTuning = (fields: Partial<MapTuning>) => void Object.assign(tuning, given(fields));

export const setTrackViewConf = (fields: Partial<TrackViewConf>) => void Object.assign(trackView, given(fields));
