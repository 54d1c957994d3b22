/** Builds the range's files that are named (without folder and extension), a group's, or all. */
import { mkdirSync, renameSync, writeFileSync } from 'node:fs';
import { dirname, join, parse } from 'node:path';
import { ASSETS, select } from './groups';
import type { Recipe } from './kit/recipe';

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

const recipes = await select<Recipe>({
  wanted: process.argv.slice(2),
  load: async (group) => (await import(`./${group}/recipes.ts`)).recipes,
  nameOf: ({ file }) => parse(file).name,
});
for (const recipe of recipes) await build(recipe);
