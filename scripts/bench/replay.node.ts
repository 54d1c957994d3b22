/** How the map's page copes with 30 members over three hours, in Chromium at a phone's size. */
import { chromium, type Page } from '@playwright/test';
import type { PageCall, TacticalMapProps } from '#/grouptrack/map/contract';
import { callsForFreshPage } from '#/grouptrack/map/pageCalls';
import { analyseRecording } from '#/grouptrack/replay/analysis';
import { heatSpots, mapEncounter, mapStops, mapTracks, playbackTracksOf } from '#/grouptrack/replay/layers';
import { pageHtml } from '../bundlePages';
import { findChromium, LOOPBACK_ONLY } from '../chromium';
import { BIG_GAME, playGame } from '../samples/tracks/game';
import { reportTimes } from './timing';

/** Sends the calls as a phone's web view does, and gives the time that each of the next frames took. */
const framesAfter = (page: Page, calls: PageCall[], count: number) =>
  page.evaluate(
    async ({ data, count }) => {
      const stamps = [performance.now()];
      document.dispatchEvent(new MessageEvent('message', { data }));
      while (stamps.length <= count) {
        await new Promise(requestAnimationFrame);
        stamps.push(performance.now());
      }
      return stamps.slice(1).map((stamp, index) => stamp - stamps[index]);
    },
    { data: JSON.stringify(calls), count },
  );

async function main(): Promise<void> {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-gpu-compositing', ...LOOPBACK_ONLY],
  });
  const page = await browser.newPage({ viewport: { width: 360, height: 600 } });
  const bridge = '<script>ReactNativeWebView = { postMessage() {} }</script>';
  await page.setContent(pageHtml('src/grouptrack/map/map.page.ts').replace('<body>', `<body>${bridge}`));

  const { operators, encounters } = analyseRecording(playGame(BIG_GAME));
  const opened: TacticalMapProps = {
    tracks: mapTracks(operators, {}, false),
    stops: mapStops(operators),
    playbackTracks: playbackTracksOf(operators),
  };
  const overlaid = {
    ...opened,
    tracks: mapTracks(operators, {}, true),
    encounters: encounters.map(mapEncounter),
    heat: heatSpots(operators),
  };
  for (const [name, inputs] of Object.entries({ 'as opened': opened, 'with every overlay': overlaid })) {
    const [script, paint] = await framesAfter(page, callsForFreshPage(inputs), 2);
    reportTimes(`drawn ${name}`, [script + paint]);
    reportTimes('  a frame at 60×', await framesAfter(page, [['playbackPlay']], 300));
  }
  await browser.close();
}

void main();
