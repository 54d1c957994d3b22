import { mkdirSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { buildSync } from 'esbuild';

const OUT = 'dist/bench';

/** One script that needs no device: what would reach for one is replaced, and a model or a sound is its file name. */
export function bundle(entry: string): string {
  const { outputFiles } = buildSync({
    entryPoints: [entry],
    bundle: true,
    write: false,
    outdir: OUT,
    tsconfig: 'tsconfig.node.json',
    define: { 'process.env.NODE_ENV': '"production"' },
    loader: { '.glb': 'file', '.wav': 'file', '.mp3': 'file', '.png': 'file', '.jpg': 'file' },
    alias: {
      '#/core/diagnostics/log': './scripts/bench/standIns.ts',
      '#/equipment/registry/store': './scripts/bench/standIns.ts',
      '#/platform/storage/secureStorage': './src/platform/testing/secureStorage.ts',
    },
  });
  return outputFiles.filter(({ path }) => path.endsWith('.js'))[0].text;
}

export function writeScript(entry: string, engine: string, code: string): string {
  const file = join(OUT, `${basename(entry, '.ts')}.${engine}.js`);
  mkdirSync(OUT, { recursive: true });
  writeFileSync(file, code);
  return file;
}
