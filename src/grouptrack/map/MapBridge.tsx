import { useEffect, useRef, useState } from 'react';
import * as v from 'valibot';
import { parseJson } from '#/core/json';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { WebPage } from '#/platform/view/webPage';
import type { WebPageFailure, WebPageHandle } from '#/platform/view/webPageProps';
import { themed, tokens } from '#/ui/theme';
import type { PageCall, PlaybackTime, TacticalMapProps } from './contract';
import html from './map.page.json';
import { callsForChange, callsForFreshPage } from './pageCalls';

const playbackTime: v.GenericSchema<PlaybackTime> = v.object({
  type: v.literal('pb'),
  t: v.number(),
  from: v.number(),
  to: v.number(),
  playing: v.boolean(),
  ended: v.boolean(),
});

/** Keeps the map's page in step with the inputs. Screens take `TacticalMap`. */
export function MapBridge(inputs: TacticalMapProps) {
  const lang = useLang();
  const page = useRef<WebPageHandle>(null);
  /** What the page shows; null until it listens. */
  const shown = useRef<TacticalMapProps | null>(null);
  const [crashes, setCrashes] = useState(0);

  const bringUpToDate = (calls: PageCall[]) => {
    shown.current = inputs;
    if (calls.length > 0) page.current?.send(JSON.stringify(calls));
  };

  useEffect(() => {
    if (shown.current) bringUpToDate(callsForChange(shown.current, inputs));
  });

  const receive = (text: string) => {
    if (text === 'ready') return bringUpToDate(callsForFreshPage(inputs));
    const message = parseJson(text);
    if (v.is(playbackTime, message)) inputs.onPlaybackTime?.(message);
  };

  // Android may end the web view's process while the phone is in a pocket, and the view then stays blank for good.
  const replaceIfDead = (failure: WebPageFailure) => {
    if (failure !== 'process') return;
    shown.current = null;
    setCrashes(crashes + 1);
  };

  return (
    <WebPage
      key={crashes}
      ref={page}
      label={t(lang, 'screens.map_title')}
      html={html}
      onMessage={receive}
      onFailure={replaceIfDead}
      style={s.map}
    />
  );
}

const s = themed(() => ({ map: { flex: 1, backgroundColor: tokens.color.panel2 } }));
