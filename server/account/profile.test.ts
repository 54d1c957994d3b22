/** @jest-environment node */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startServer } from '../server';
import { testClient } from '../testClient';
import { LANGS } from './accounts';

const dataDir = mkdtempSync(join(tmpdir(), 'server-'));
afterAll(() => rmSync(dataDir, { recursive: true }));

async function signedIn() {
  const server = await startServer({ dataDir });
  const call = testClient(server.url);
  const { player: email, password } = server.samples;
  const { json } = await call('POST', '/auth/login', { body: { email, password } });
  const token: string = json.token;
  return { server, call, token, save: (body: unknown) => call('PATCH', '/me/profile', { token, body }) };
}

test('profile and photo outlive a restart, and no secret lies in the file', async () => {
  const first = await signedIn();
  await first.save({ name: 'Dana R.', phone: '+5491122334455', blood_type: 'O-', medical_notes: 'Penicillin' });
  const form = new FormData();
  const photo = Buffer.from('RIFF\x04\0\0\0WEBPVP8 ', 'latin1');
  form.append('avatar', new Blob([photo], { type: 'image/webp' }), 'avatar.webp');
  await first.call('POST', '/me/avatar', { token: first.token, body: form });
  await first.save({ callsign: 'VESPER', city: null, blood_type: null });
  await first.server.close();

  const file = readFileSync(join(dataDir, 'server.json'), 'utf8');
  expect(file).toContain('"blood_type":"","medical_notes":"Penicillin"');
  expect(file).not.toContain(first.token);
  expect(file).not.toContain(first.server.samples.password);

  const { server, call, token } = await signedIn();
  const { json } = await call('GET', '/me', { token });
  expect(json).toMatchObject({ name: 'Dana R.', phone: '+5491122334455', city: '' });
  expect(JSON.stringify(json)).not.toContain('Penicillin');
  expect(Buffer.from(await (await fetch(json.avatar)).arrayBuffer())).toEqual(photo);
  const removed = await call('DELETE', '/me/avatar', { token });
  expect(removed.json.avatar).toBeNull();
  expect((await fetch(json.avatar)).status).toBe(404);
  await server.close();
});

test('a sample account leaves the phone its language until the player chooses one', async () => {
  const { server, call, token, save } = await signedIn();
  const lang = async () => (await call('GET', '/me', { token })).json.lang;
  expect(LANGS).not.toContain(await lang());
  await save({ lang: 'fr' });
  expect(await lang()).toBe('fr');
  await server.close();
});

test('values that make no sense are refused and change nothing', async () => {
  const { server, call, token, save } = await signedIn();
  const before = await call('GET', '/me', { token });
  for (const wrong of [{ birthdate: '2999-01-01' }, { birthdate: '2001-02-30' }, { phone: '123' }, { lang: 'xx' }]) {
    expect((await save({ city: 'Elsewhere', ...wrong })).status).toBe(422);
  }
  const notAnImage = new FormData();
  notAnImage.append('avatar', new Blob(['<svg/>']), 'avatar.webp');
  expect((await call('POST', '/me/avatar', { token, body: notAnImage })).status).toBe(422);
  expect(await call('GET', '/me', { token })).toEqual(before);
  await server.close();
});
