/** `npm run assets -- [NAME…]`: runs the named scripts, and builds the range's named files or groups; or everything. */
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';

const SCRIPTS = ['brand', 'signals', 'regions'];

/** Each in a process of its own: they work as they load, and the range's are ES modules. */
function run(script: string, names: string[] = []): void {
  const file = join(__dirname, `${script}.ts`);
  const { status } = spawnSync(process.execPath, [...process.execArgv, file, ...names], { stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}

const names = process.argv.slice(2);
const ofTheRange = names.filter((name) => !SCRIPTS.includes(name));

for (const script of SCRIPTS) {
  if (!names.length || names.includes(script)) run(script);
}
if (!names.length || ofTheRange.length) run('range/build', ofTheRange);
