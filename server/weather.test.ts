import { startServer } from './server';
import { testClient } from './testClient';

test('a signed-in player gets the sample weather of a place, the same for an hour', async () => {
  let now = Date.UTC(2026, 5, 1, 12);
  const server = await startServer({ clock: () => now });
  try {
    const call = testClient(server.url);
    const { player: email, password } = server.samples;
    const { token } = (await call('POST', '/auth/login', { body: { email, password } })).json;
    const weather = (query: string) => call('GET', `/weather?${query}`, { token });

    const { json } = await weather('lat=40.4&lon=-3.7');
    const figure = expect.any(Number);
    expect(json).toEqual({ temperature_c: figure, wind: { speed_kmh: figure, from_deg: figure }, stale: false });
    now += 59 * 60_000;
    expect((await weather('lat=40.4&lon=-3.7')).json).toEqual(json);
    expect((await weather('lat=60&lon=0')).json).not.toEqual(json);

    for (const query of ['lat=91&lon=0', 'lat=&lon=0', 'lat=1', 'lat=1&lon=west']) {
      expect((await weather(query)).status).toBe(422);
    }
    expect((await call('GET', '/weather?lat=1&lon=1')).status).toBe(401);
  } finally {
    await server.close();
  }
});
