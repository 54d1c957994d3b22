import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { BasemapSwitch } from '#/grouptrack/map/BasemapSwitch';
import type { Basemap, TrackViewConf } from '#/grouptrack/map/contract';
import { MapChip } from '#/grouptrack/map/MapChip';
import { TacticalMap } from '#/grouptrack/map/TacticalMap';
import type { Encounter } from '#/grouptrack/tracks/encounters';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { OperatorEntry } from './analysis';
import { encountersOf, heatSpots, mapEncounter, mapStops, mapTracks, playbackTracksOf } from './layers';
import type { Playback } from './usePlayback';

const { trackView } = conf.groupTrack;
const TRACK_VIEW: TrackViewConf = {
  chevronMinSpacingM: trackView.chevronMinSpacingM,
  chevronMaxPerTrack: trackView.chevronMaxPerTrack,
  trailSec: trackView.playbackTrailSec,
  headFps: trackView.playbackHeadFps,
  postMs: trackView.playbackTimePostMs,
};

const BASEMAPS = ['satellite', 'topo', 'dark'] as const;
const OVERLAYS = ['stops', 'encounters', 'heat', 'speed'] as const;

interface Props {
  shown: readonly OperatorEntry[];
  /** Of the whole recording. */
  encounters: readonly Encounter[];
  playback: Playback;
}

/** The map with the switches that float over it. */
export function ReplayMap({ shown, encounters, playback }: Props) {
  const lang = useLang();
  const [basemap, setBasemap] = useState<Basemap>('satellite');
  const [on, setOn] = useState({ stops: true, encounters: false, heat: false, speed: false });

  const met = useMemo(() => encountersOf(shown, encounters), [shown, encounters]);
  const playbackTracks = useMemo(() => playbackTracksOf(shown), [shown]);
  const layers = useMemo(() => {
    const caps = { startLabel: t(lang, 'grouptrack.map_start'), endLabel: t(lang, 'grouptrack.map_end') };
    return {
      tracks: mapTracks(shown, caps, on.speed),
      stops: on.stops ? mapStops(shown) : [],
      encounters: on.encounters ? met.map(mapEncounter) : [],
      heat: on.heat ? heatSpots(shown) : [],
    };
  }, [shown, met, on, lang]);

  const hasStops = shown.some(({ stops }) => stops.length > 0);
  const hasAnything = { stops: hasStops, encounters: met.length > 0, heat: hasStops, speed: true };

  return (
    <View style={s.area}>
      {shown.length === 0 ? (
        <Text style={s.empty}>{t(lang, 'grouptrack.map_empty')}</Text>
      ) : (
        <TacticalMap
          {...layers}
          {...playback.mapInputs}
          basemap={basemap}
          trackView={TRACK_VIEW}
          playbackTracks={playbackTracks}
        />
      )}
      <View style={s.switches}>
        <View style={s.overlays}>
          {OVERLAYS.map((overlay) => (
            <MapChip
              key={overlay}
              kind="switch"
              label={t(lang, `grouptrack.ov_${overlay}`)}
              on={on[overlay]}
              color={tokens.color.amber}
              style={!hasAnything[overlay] && s.idle}
              onPress={() => setOn({ ...on, [overlay]: !on[overlay] })}
            />
          ))}
        </View>
        <BasemapSwitch order={BASEMAPS} value={basemap} onChange={setBasemap} />
      </View>
    </View>
  );
}

const s = themed(() => ({
  area: { flex: 1, justifyContent: 'center', backgroundColor: tokens.color.panel2 },
  empty: { ...textStyle.note, textAlign: 'center', color: tokens.color.dim },
  switches: {
    position: 'absolute',
    top: 8,
    right: 8,
    left: 8,
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 8,
    pointerEvents: 'box-none',
  },
  overlays: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 3, rowGap: 10, pointerEvents: 'box-none' },
  idle: { opacity: 0.45 },
}));
