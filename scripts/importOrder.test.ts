import { readdirSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';

/** From the ground up: a folder imports only from itself and from folders before it. */
const ORDER = `platform core i18n ballistics ui account equipment tools chrono precision
  sim/audio sim/registry sim/packs sim/engine sim/challenges sim/scene sim/hud sim/ar
  grouptrack notifications games app`.split(/\s+/);

const floorOf = (path: string) => ORDER.findIndex((folder) => path.startsWith(`${folder}/`));
/** What only tests may import, so that no bundle holds it. */
const isForTests = (path: string) => path.includes('/testing/');

/** The server and the scripts are no part of the app. */
const isOutside = (path: string) => path.startsWith('../') && !/^\.\.\/(assets|node_modules)\//.test(path);

const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
  /(?<!\.test|\.d)\.tsx?$/.test(file),
);
const sourceOf = (file: string) => readFileSync(`src/${file}`, 'utf8');

/** Our own files that `file` imports, by their paths from `src/`. */
const importsOf = (file: string) =>
  [...sourceOf(file).matchAll(/(?:from |import ?\(?|require\()\s*['`](#\/|(?=\.))([^'`]+)/g)].map(([, alias, path]) =>
    posix.relative('src', posix.join('src', alias ? '' : posix.dirname(file), path)),
  );

test('imports run one way', () => {
  const upward = files.flatMap((file) =>
    importsOf(file)
      .filter(
        (target) => floorOf(target) > floorOf(file) || isOutside(target) || (isForTests(target) && !isForTests(file)),
      )
      .map((target) => `${file} -> ${target}`),
  );
  expect({ upward, homeless: files.filter((file) => floorOf(file) < 0) }).toEqual({ upward: [], homeless: [] });
});

test('nothing outside platform/ reaches the device in a way that the linter overlooks', () => {
  const overlooked = /require\(\s*'(expo|react-native')|\* as \w+ from 'react-native'/;
  expect(files.filter((file) => !file.startsWith('platform/') && overlooked.test(sourceOf(file)))).toEqual([]);
});
