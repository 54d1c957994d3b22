import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, mkdtempSync, renameSync, rmSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { transformSync } from '@babel/core';
import { bundle, writeScript } from './bundle';

/** The last release with a VM that runs by itself. Its times lie within a third of those of the phone's newer one. */
const PACKAGE = 'hermes-engine-cli@0.12.0';
const PROGRAMS: Partial<Record<NodeJS.Platform, string>> = { linux: 'linux64-bin/hermes', darwin: 'osx-bin/hermes' };
const CACHE = join(homedir(), '.cache', 'halvorex', PACKAGE);

/** What React Native gives the app and the bare VM lacks. */
const PRELUDE = `globalThis.console = { log: print };
globalThis.performance = { now: Date.now };
globalThis.__DEV__ = false;`;

/** Fetched on first use: the package is 133 MB, which nobody should download only to open the app. */
function vm(): string {
  const program = PROGRAMS[process.platform];
  if (!program) throw new Error(`No Hermes for ${process.platform}`);
  const file = join(CACHE, 'hermes');
  if (existsSync(file)) return file;

  console.log('\nFetching Hermes, once…');
  mkdirSync(CACHE, { recursive: true });
  const cwd = mkdtempSync(join(CACHE, 'download-'));
  try {
    const archive = execFileSync('npm', ['pack', '--silent', PACKAGE], { cwd, encoding: 'utf8' }).trim();
    execFileSync('tar', ['xzf', archive, `package/${program}`], { cwd });
    renameSync(join(cwd, 'package', program), file);
  } finally {
    rmSync(cwd, { recursive: true, force: true });
  }
  return file;
}

function lower(entry: string): string {
  const lowered = transformSync(bundle(entry), {
    filename: 'bundle.js',
    configFile: false,
    compact: false,
    sourceType: 'script',
    presets: [['babel-preset-expo', { unstable_transformProfile: 'hermes-v0', enableBabelRuntime: false }]],
  });
  return writeScript(entry, 'hermes', `${PRELUDE}\n${lowered?.code}`);
}

/** The command that runs a TypeScript file on Hermes. */
export const onHermes = (entry: string): [string, ...string[]] => [vm(), '-O', '-w', lower(entry)];
