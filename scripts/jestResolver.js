const { existsSync } = require('node:fs');
const { basename, dirname, join } = require('node:path');

const PLATFORM = join(__dirname, '../src/platform');

/** A facility that has a namesake in `platform/testing/` is replaced by it, however it is imported. */
module.exports = (request, options) => {
  const file = options.defaultResolver(request, options);
  if (dirname(dirname(file)) !== PLATFORM) return file;
  const standIn = join(PLATFORM, 'testing', basename(file).replace(/(\.web)?\.tsx?$/, '.ts'));
  return existsSync(standIn) ? standIn : file;
};
