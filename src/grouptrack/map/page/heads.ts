import * as L from 'leaflet';
import type { PlaybackTrack } from '#/grouptrack/map/contract';
import { indexAt, interpAt } from '#/grouptrack/tracks/paths';
import { stepBack } from './overview';
import type { PlaybackView } from './playback';
import { trackView } from './settings';
import { element, map, newLayer, pairOf, symbol } from './stage';

map.createPane('heads');
/** Apart from the paths' canvas, which would be painted afresh each time a trail moves. */
const trailRenderer = L.svg();
const layer = newLayer();

/** One operator's head and trail. They are made once and then moved. */
function runner({ pts, color, isSelf, alias }: PlaybackTrack) {
  const points = pts.map(([lat, lon, t]) => ({ lat, lon, t }));
  const clock = element('head-time');
  const label = element('head-label');
  label.append(element('head-alias', alias), clock);
  const figure = element(isSelf ? 'head own' : 'head', '', color);
  figure.append(element('head-ring'), element('head-dot'), label);
  const head = symbol(pairOf(points[0]), figure, { pane: 'heads' });
  const trail = L.polyline([], {
    renderer: trailRenderer,
    color,
    weight: isSelf ? 5 : 4,
    opacity: 0.95,
    interactive: false,
  });
  layer.addLayer(trail).addLayer(head);

  const recent = (t: number) => {
    const since = t - trackView.trailSec;
    return points.slice(indexAt(points, since), indexAt(points, t) + 1).filter((point) => point.t >= since);
  };

  return (t: number, time: string, withTrail: boolean) => {
    const place = interpAt(points, t);
    figure.hidden = !place;
    if (withTrail) trail.setLatLngs(place ? [...recent(t), place].map(pairOf) : []);
    if (!place) return;
    head.setLatLng(pairOf(place));
    clock.textContent = time;
  };
}

let runners: ReturnType<typeof runner>[] = [];

export const playbackView: PlaybackView = {
  engage(tracks) {
    stepBack(true);
    runners = tracks.map(runner);
  },
  disengage() {
    runners = [];
    layer.clearLayers();
    stepBack(false);
  },
  draw(t, withTrails) {
    const time = new Date(t * 1000).toTimeString().slice(0, 'HH:MM:SS'.length);
    for (const move of runners) move(t, time, withTrails);
  },
};
