import { conf } from '#/core/conf';
import type { PageCall, TacticalMapProps } from './contract';

const LAYER_INPUTS = [
  'zones',
  'positions',
  'self',
  'fieldImage',
  'members',
  'tracks',
  'stops',
  'encounters',
  'heat',
  'basemap',
  'trackView',
] as const;

const DEFAULT_TUNING = { labelMax: conf.groupTrack.labelMaxVisible, cullPad: conf.groupTrack.cullPaddingPct };

/** Lines and areas lie in the order in which they are drawn, so all are sent together. */
function layerCalls(inputs: TacticalMapProps): PageCall[] {
  const { zones = [], positions = [], self = 0, fieldImage = null, trackView } = inputs;
  const calls: PageCall[] = [
    ['setTuning', inputs.tuning ?? DEFAULT_TUNING],
    ['setBasemap', inputs.basemap ?? 'osm'],
    ['setData', { zones, positions, self, field_image: fieldImage }],
    ['setMembers', inputs.members ?? []],
    ['setHeat', inputs.heat ?? []],
    ['setStops', inputs.stops ?? []],
    ['setEncounters', inputs.encounters ?? []],
    ['setTracks', inputs.tracks ?? []],
  ];
  return trackView ? [['setTrackViewConf', trackView], ...calls] : calls;
}

function loadCalls({ playbackTracks, playback }: TacticalMapProps): PageCall[] {
  if (!playbackTracks) return [];
  const load: PageCall = ['playbackLoad', playbackTracks];
  return playback ? [load, ['playbackSpeed', playback.speed]] : [load];
}

/** What a page that has just loaded needs. Its playback then stands at the start. */
export const callsForFreshPage = (inputs: TacticalMapProps): PageCall[] => [
  ...layerCalls(inputs),
  ...loadCalls(inputs),
];

export function callsForChange(before: TacticalMapProps, now: TacticalMapProps): PageCall[] {
  const { playback, seek, reset, focus, tuning } = now;
  const retuned = tuning?.labelMax !== before.tuning?.labelMax || tuning?.cullPad !== before.tuning?.cullPad;
  const calls = retuned || LAYER_INPUTS.some((name) => now[name] !== before[name]) ? layerCalls(now) : [];
  if (now.playbackTracks !== before.playbackTracks) calls.push(...loadCalls(now));
  if (playback && playback.playing !== before.playback?.playing) {
    calls.push(playback.playing ? ['playbackPlay'] : ['playbackPause']);
  }
  if (playback && playback.speed !== before.playback?.speed) calls.push(['playbackSpeed', playback.speed]);
  if (seek && seek.n !== before.seek?.n) calls.push(['playbackSeek', seek.t]);
  if (reset && reset !== before.reset) calls.push(['playbackStop']);
  if (focus && focus.n !== before.focus?.n) calls.push(['focusOn', focus.lat, focus.lon]);
  return calls;
}
