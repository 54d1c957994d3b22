import { WebIO } from '@gltf-transform/core';
import { startServer } from '../server';
import { testClient } from '../testClient';
import type { catalogueEntries } from './entries';

const download = async (url: string) => new Uint8Array(await (await fetch(url)).arrayBuffer());

test("a guest gets the catalogue, and each entry's clips, measures and sounds are those of its files", async () => {
  const server = await startServer({});
  try {
    const assets: ReturnType<typeof catalogueEntries> = (await testClient(server.url)('GET', '/ar-assets')).json.assets;
    expect(assets.map(({ key }) => key)).toEqual(['depot_guard', 'flying_eye', 'wormhole_concept']);

    for (const asset of assets) {
      const model = (await new WebIO().readBinary(await download(asset.model_url))).getRoot();
      const clips = asset.clips.map(({ name }) => name);
      expect(model.listAnimations().map((clip) => clip.getName())).toEqual(expect.arrayContaining(clips));

      const body = model.listMeshes()[0].listPrimitives()[0].getAttribute('POSITION');
      const [min, max] = [body?.getMin([]) ?? [], body?.getMax([]) ?? []];
      const lift = ('height_nudge_m' in asset && asset.height_nudge_m) || 0;
      const stated = [asset.bbox_w, asset.bbox_h, asset.bbox_d, asset.bbox_min_y - lift];
      expect([...max.map((end, axis) => end - min[axis]), min[1]]).toEqual(
        stated.map((metres) => expect.closeTo(metres, 1)),
      );
      if (asset.key === 'wormhole_concept') {
        expect([min[2], max[2], max[0]]).toEqual([-6.466, 0.431, 1.702].map((units) => expect.closeTo(units, 3)));
      }

      for (const { beats, audios } of asset.stories) {
        expect(clips).toEqual(expect.arrayContaining(beats.map(({ clip }) => clip)));
        for (const { url } of audios) {
          const sound = await fetch(url);
          expect(sound.headers.get('content-type')).toBe('audio/wav');
          expect((await sound.text()).slice(0, 4)).toBe('RIFF');
        }
      }
    }
    const outside = assets[0].model_url.replace('depot_guard.glb', '..%2F..%2Fpackage.json');
    expect((await fetch(outside)).status).toBe(404);
  } finally {
    await server.close();
  }
});
