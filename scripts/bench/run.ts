/**
 * `npm run bench`, or `npm run bench -- ballistics` for the files whose names begin so. A subject is one file here:
 * - `NAME.timed.ts` times code that the phone runs. It runs on Node and on Hermes, so it imports nothing of Node's.
 * - `NAME.node.ts` prints what no engine changes, such as accuracy, or what it measures in a browser.
 */
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { bundle, writeScript } from './bundle';
import { onHermes } from './hermes';

type Command = [program: string, ...args: string[]];

const onNode = (file: string): Command => ['npx', 'tsx', '--tsconfig', 'tsconfig.node.json', file];

function run(heading: string, [program, ...args]: Command): void {
  console.log(`\n${heading}`);
  if (spawnSync(program, args, { stdio: 'inherit' }).status !== 0) process.exitCode = 1;
}

const wanted = process.argv.slice(2);
for (const name of readdirSync(__dirname)) {
  const [, subject, kind] = name.match(/^(.+)\.(timed|node)\.ts$/) ?? [];
  if (!subject || (wanted.length > 0 && !wanted.some((start) => name.startsWith(start)))) continue;
  const file = join(__dirname, name);
  if (kind === 'node') {
    run(subject, onNode(file));
  } else {
    run(`${subject} on Node`, ['node', writeScript(file, 'node', bundle(file))]);
    run(`${subject} on Hermes`, onHermes(file));
  }
}
