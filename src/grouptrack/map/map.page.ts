/*
 * Entry point of the map's web page: it runs the app's messages as calls to the drawing functions
 * and sends the playback clock back.
 */
import 'leaflet/dist/leaflet.css';
import './page/map.css';
import { onAppMessage, sendToApp } from '#/platform/view/pageSide';
import type { PageCall, PageFunctions } from './contract';
import { setBasemap } from './page/basemaps';
import { setData } from './page/game';
import { playbackView } from './page/heads';
import { focusOn, setMembers } from './page/members';
import { setEncounters, setHeat, setStops, setTracks } from './page/overview';
import { createPlayback } from './page/playback';
import { setTrackViewConf, setTuning } from './page/settings';

/**
 * The type demands a function for every name a call can carry, and the playback ones come from the
 * spread.
 */
const functions: PageFunctions = {
  setTrackViewConf,
  setTuning,
  setBasemap,
  setData,
  setMembers,
  setHeat,
  setStops,
  setEncounters,
  setTracks,
  focusOn,
  ...createPlayback(playbackView, (time) => sendToApp(JSON.stringify(time))),
};

onAppMessage((text) => {
  for (const [name, ...args] of JSON.parse(text) as PageCall[]) Reflect.apply(functions[name], undefined, args);
});
setBasemap('osm');
// Must come last: the app answers with its first calls, which need the listener above.
sendToApp('ready');
