// What the screens, the map's component and its page agree on. Places are in degrees, times in epoch seconds.

import type { LatLon } from '#/core/geo';

export type Basemap = 'osm' | 'topo' | 'satellite' | 'dark';

export type LatLonPair = [lat: number, lon: number];

/** An area of an organised game. */
export interface LiveZone {
  /** "safe", "restricted" or "objective". Any other is drawn as safe. */
  kind: string;
  points: LatLonPair[];
}

/** A player of an organised game. */
export interface LivePosition {
  user_id: number | string;
  lat: number;
  lng: number;
  callsign?: string | null;
  name?: string | null;
}

/** A plan of the field, laid over the basemap. */
export interface FieldImage {
  url: string;
  /** Clockwise from the top left; or top left, top right and bottom left of a parallelogram. */
  corners: LatLonPair[];
  opacity?: number;
}

/** What the map reads of a group's member. */
export interface MapMember extends LatLon {
  alias: string;
  role: 'owner' | 'member';
  isSelf: boolean;
  stale: boolean;
  /** Metres. */
  acc?: number;
  /** Degrees clockwise from north. */
  hdg?: number;
}

export interface MapTrack {
  id: string;
  color: string;
  isSelf: boolean;
  points: LatLonPair[];
  startLabel?: string;
  endLabel?: string;
  /** One for each leg. With them the path has no chevrons. */
  segColors?: string[];
}

export interface MapStop extends LatLon {
  color: string;
  /** 0 to 8: the size of the ring. */
  rank?: number;
  /** The page draws a pause sign before it. */
  label: string;
  tip?: string;
}

export interface MapEncounter extends LatLon {
  tip: string;
}

export interface HeatSpot extends LatLon {
  radiusM: number;
  /** The opacity of the wash. */
  intensity: number;
}

export interface PlaybackTrack {
  id: string;
  color: string;
  isSelf: boolean;
  alias?: string;
  /** In rising time. */
  pts: [lat: number, lon: number, t: number][];
}

export interface PlaybackTime {
  type: 'pb';
  t: number;
  from: number;
  to: number;
  playing: boolean;
  /** Only in the message of the moment when the clock reaches the end. */
  ended: boolean;
}

export interface MapTuning {
  /** With more members in view, only the own one has a label. */
  labelMax: number;
  /** How far beyond the view members are drawn, as a share of its size. */
  cullPad: number;
}

export interface TrackViewConf {
  chevronMinSpacingM: number;
  chevronMaxPerTrack: number;
  trailSec: number;
  headFps: number;
  /** The least time between two `PlaybackTime` messages of a running clock. */
  postMs: number;
}

/** A new `n` makes a request to the same place count again. */
export interface MapFocus extends LatLon {
  n: number;
}

export interface GameData {
  zones: readonly LiveZone[];
  positions: readonly LivePosition[];
  /** The viewer's `user_id`. */
  self: number | string;
  field_image: FieldImage | null;
}

/** A list or record that is not the same object as before redraws every layer: keep them between renders. */
export interface TacticalMapProps extends Partial<Omit<GameData, 'field_image'>> {
  fieldImage?: FieldImage | null;
  members?: readonly MapMember[];
  tracks?: readonly MapTrack[];
  stops?: readonly MapStop[];
  encounters?: readonly MapEncounter[];
  heat?: readonly HeatSpot[];
  basemap?: Basemap;
  focus?: MapFocus | null;
  tuning?: MapTuning;
  trackView?: TrackViewConf;
  playbackTracks?: readonly PlaybackTrack[];
  /** `speed` is a multiple of real time. */
  playback?: { playing: boolean; speed: number };
  seek?: { t: number; n: number } | null;
  /** Each new count above 0 stops and rewinds the playback. */
  reset?: number;
  onPlaybackTime?: (time: PlaybackTime) => void;
}

export interface PageFunctions {
  setTrackViewConf(conf: Partial<TrackViewConf>): void;
  setTuning(tuning: Partial<MapTuning>): void;
  setBasemap(key: Basemap): void;
  setData(data: GameData): void;
  setMembers(members: readonly MapMember[]): void;
  setHeat(spots: readonly HeatSpot[]): void;
  setStops(stops: readonly MapStop[]): void;
  setEncounters(encounters: readonly MapEncounter[]): void;
  setTracks(tracks: readonly MapTrack[]): void;
  focusOn(lat: number, lon: number): void;
  playbackLoad(tracks: readonly PlaybackTrack[]): void;
  playbackSpeed(speed: number): void;
  playbackPlay(): void;
  playbackPause(): void;
  playbackSeek(t: number): void;
  playbackStop(): void;
}

/** A message to the page is a list of these as JSON. It is never code, so no alias can become any. */
export type PageCall = {
  [Name in keyof PageFunctions]: [Name, ...Parameters<PageFunctions[Name]>];
}[keyof PageFunctions];
