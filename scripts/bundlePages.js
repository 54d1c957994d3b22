const { existsSync, readdirSync, readFileSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { buildSync } = require('esbuild');

const ROOT = join(__dirname, '..');

/** The whole document for a page's entry file, with its script and the styles that it imports. It fetches nothing. */
function pageHtml(entry) {
  const { outputFiles } = buildSync({
    entryPoints: [entry],
    tsconfig: join(ROOT, 'tsconfig.json'),
    bundle: true,
    minify: true,
    // The web view of a phone that has long gone without updates.
    target: 'chrome87',
    loader: { '.png': 'dataurl', '.svg': 'dataurl' },
    outdir: 'page',
    write: false,
  });
  const text = (ending) => outputFiles.find(({ path }) => path.endsWith(ending))?.text ?? '';
  return `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<style>${text('.css')}</style><body><script>${text('.js')}</script></body>`;
}

/**
 * Writes the HTML of each `src/…/NAME.page.ts` into `NAME.page.json` beside it, for the app to import and hand to
 * `WebPage`. The phone's bytecode keeps no source text, so a page can't be made of the app's own functions at run time.
 */
function bundlePages() {
  for (const name of readdirSync(join(ROOT, 'src'), { recursive: true })) {
    if (!name.endsWith('.page.ts')) continue;
    const entry = join(ROOT, 'src', name);
    const file = entry.replace(/\.ts$/, '.json');
    const json = JSON.stringify(pageHtml(entry));
    // Another bundler may be reading or watching it.
    if (!existsSync(file) || readFileSync(file, 'utf8') !== json) writeFileSync(file, json);
  }
}

module.exports = { bundlePages, pageHtml };
