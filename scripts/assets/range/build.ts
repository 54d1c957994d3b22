/** `npm run assets -- [NAME…]`: builds the named files (without folder and extension), groups or scripts, or all. */
import { execFileSync } from 'node:child_process';
import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join, parse } from 'node:path';
import { ASSETS, ROOT, select } from './groups';
import type { Recipe } from './kit/recipe';

/** The scripts beside this folder, which write their own files. */
const SCRIPTS = ['brand', 'signals', 'regions'];

function runScript(name: string): void {
  const script = join('scripts/assets', `${name}.ts`);
  execFileSync(process.execPath, [...process.execArgv, script], { cwd: ROOT, stdio: 'inherit' });
}

async function build(recipe: Recipe): Promise<void> {
  const start = performance.now();
  const { bytes, note } = await recipe.build();
  const path = join(ASSETS, recipe.file);
  mkdirSync(dirname(path), { recursive: true });
  // A review or the dev server may be reading it.
  writeFileSync(`${path}.part`, bytes);
  renameSync(`${path}.part`, path);
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  const facts = [`${Math.round(bytes.length / 1024)} KB`, note, `built in ${seconds} s`];
  console.log(`${recipe.file}: ${facts.filter(Boolean).join(', ')}`);
}

const names = process.argv.slice(2);
const wanted = names.filter((name) => !SCRIPTS.includes(name));

for (const script of SCRIPTS) {
  if (!names.length || names.includes(script)) runScript(script);
}
if (!names.length || wanted.length) {
  const recipes = await select<Recipe>({
    wanted,
    load: async (group) => (await import(`./${group}/recipes.ts`)).recipes,
    nameOf: ({ file }) => parse(file).name,
  });
  for (const recipe of recipes) await build(recipe);
}
