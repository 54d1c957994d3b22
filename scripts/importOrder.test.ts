import { readdirSync, readFileSync } from 'node:fs';
import { posix } from 'node:path';

/** From the ground up: a folder imports only from itself and from folders before it. */
const ORDER = `platform core i18n ballistics ui account equipment tools chrono precision
  sim/audio sim/registry sim/packs sim/engine sim/challenges sim/scene sim/hud sim/ar
  grouptrack notifications games app`.split(/\s+/);

const floorOf = (path: string) => ORDER.findIndex((folder) => path.startsWith(`${folder}/`));
/** What only tests may import, so that no bundle holds it. */
const isForTests = (path: string) => path.includes('/testing/');

test('imports run one way', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((f) =>
    /(?<!\.test|\.d)\.tsx?$/.test(f),
  );
  const upward = files.flatMap((file) =>
    [...readFileSync(`src/${file}`, 'utf8').matchAll(/(?:from |import ?\(?|require\()'(#\/|(?=\.))([^']+)'/g)]
      .map(([, alias, path]) => (alias ? path : posix.join(posix.dirname(file), path)))
      .filter((target) => floorOf(target) > floorOf(file) || (isForTests(target) && !isForTests(file)))
      .map((target) => `${file} -> ${target}`),
  );
  expect({ upward, homeless: files.filter((file) => floorOf(file) < 0) }).toEqual({ upward: [], homeless: [] });
});
