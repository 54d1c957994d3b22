// Checks a generated AndroidManifest.xml together with the packages' manifests, which Gradle would merge into it.
// What Gradle fetches by itself (Firebase, Play services, the launchers' badges) is not seen here.
import assert from 'node:assert/strict';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { strFromU8, unzipSync } from 'fflate';

/** Every permission, under the feature that needs it. */
const NEEDED = {
  'server, relays and the offline strip': ['INTERNET', 'ACCESS_NETWORK_STATE'],
  'rangefinder, photos, QR codes and AR': ['CAMERA'],
  'chronograph, firing by sound and clips': ['RECORD_AUDIO'],
  'compass, weather and groups': ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION'],
  'a group in the pocket': [
    'ACCESS_BACKGROUND_LOCATION',
    'FOREGROUND_SERVICE',
    'FOREGROUND_SERVICE_LOCATION',
    'RECEIVE_BOOT_COMPLETED',
    'REQUEST_IGNORE_BATTERY_OPTIMIZATIONS',
  ],
  'aiming by the sensors': ['HIGH_SAMPLING_RATE_SENSORS'],
  'sound and vibration': ['MODIFY_AUDIO_SETTINGS', 'VIBRATE'],
  'picking and saving pictures, up to Android 12': ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'],
  'unlocking by fingerprint': ['USE_BIOMETRIC', 'USE_FINGERPRINT'],
  push: ['POST_NOTIFICATIONS'],
};
const MANIFEST = 'AndroidManifest.xml';

const inside = (folder: string) => (existsSync(folder) ? readdirSync(folder).map((name) => join(folder, name)) : []);

function manifestsOf(packageFolder: string): string[] {
  const android = join(packageFolder, 'android');
  const source = join(android, 'src/main', MANIFEST);
  if (existsSync(source)) return [readFileSync(source, 'utf8')];
  if (!existsSync(android)) return [];
  return readdirSync(android, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.aar'))
    .map((file) => unzipSync(readFileSync(join(android, file)), { filter: ({ name }) => name === MANIFEST }))
    .map((files) => strFromU8(files[MANIFEST]));
}

const tags = (xml: string, name: string) => xml.match(new RegExp(`<${name}\\s[^>]*>`, 'g')) ?? [];
const nameOf = (tag: string) =>
  tag.match(/android:(?:name|glEsVersion)="(?:android\.permission\.)?([^"]+)"/)?.[1] ?? tag;
const isOptional = (tag: string) => tag.includes('android:required="false"');

const own = readFileSync(process.argv[2], 'utf8');
const installed = inside('node_modules').flatMap((folder) => (folder.includes('@') ? inside(folder) : folder));
const merged = [own, ...[...installed, ...inside('modules')].flatMap(manifestsOf)].join('\n');

assert.match(own, /<queries>.*android:scheme="https".*<\/queries>/s, 'The app could no longer find a browser');

const optional = tags(own, 'uses-feature').filter(isOptional).map(nameOf);
const required = tags(merged, 'uses-feature').filter((tag) => !isOptional(tag) && !optional.includes(nameOf(tag)));
assert.deepEqual(required, [], 'Hardware is required');
for (const feature of ['android.hardware.camera', 'android.hardware.camera.autofocus']) {
  assert(optional.includes(feature), `The camera's permission makes ${feature} required`);
}

const blocked = tags(own, 'uses-permission').filter((tag) => tag.includes('tools:node="remove"'));
const asked = new Set(tags(merged, 'uses-permission').map(nameOf));
for (const tag of blocked) asked.delete(nameOf(tag));
assert.deepEqual([...asked].sort(), Object.values(NEEDED).flat().sort());
console.log(`The manifest asks for ${asked.size} permissions and requires no hardware.`);
