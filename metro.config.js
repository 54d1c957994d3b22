const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');
const { bundlePages } = require('./scripts/bundlePages');

bundlePages();

const config = getDefaultConfig(__dirname);
// The settings of app.config.ts are written into the code, so code cached under other settings must not be used.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('HALVOREX_'));
config.cacheVersion = JSON.stringify([config.cacheVersion, require('./package.json').version, ...settings]);
// The browser's SQLite is a WebAssembly file, and the range's models are GLB files.
config.resolver.assetExts.push('wasm', 'glb');
// Tests and their stand-ins never belong in a bundle.
config.resolver.blockList = [config.resolver.blockList, /\/src\/platform\/testing\/.*/, /\.test\.tsx?$/]
  .flat()
  .filter(Boolean);

const IN_BROWSERS = {
  // Animations run on React Native's own driver there; the packages that ask for this one do without it.
  'react-native-reanimated': { type: 'empty' },
  // What expo-sqlite's worker keeps its databases in.
  './wa-sqlite/AccessHandlePoolVFS': {
    type: 'sourceFile',
    filePath: join(__dirname, 'src/platform/storage/databaseFiles.web.ts'),
  },
};
// The gesture handler's former side for browsers, which it still imports but never runs.
const inBrowsers = (name) => (name.includes('/web_hammer/') ? { type: 'empty' } : IN_BROWSERS[name]);
const resolve = config.resolver.resolveRequest;
config.resolver.resolveRequest = (context, name, platform) =>
  (platform === 'web' && inBrowsers(name)) || (resolve ?? context.resolveRequest)(context, name, platform);

module.exports = config;
