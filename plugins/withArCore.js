const { dirname, join, relative, sep } = require('node:path');
const {
  AndroidConfig,
  withAndroidManifest,
  withAppBuildGradle,
  withMainApplication,
  withSettingsGradle,
} = require('expo/config-plugins');
const { makeOptional } = require('./withOptionalHardware');

// Links Viro. Its own plugin replaces the manifest's <queries>, requires a camera, unblocks a permission, and lets the
// app crash at its start on a CPU for which Viro has no libraries.

const PROJECTS = ['gvr_common', 'arcore_client', 'react_viro', 'viro_renderer'];
/** The projects are bare archives, which name no dependencies. Compare with Viro's plugin at every update. */
const LIBRARIES = [
  'androidx.media3:media3-exoplayer:1.1.1',
  'androidx.media3:media3-exoplayer-dash:1.1.1',
  'androidx.media3:media3-exoplayer-hls:1.1.1',
  'androidx.media3:media3-exoplayer-smoothstreaming:1.1.1',
  'com.google.protobuf.nano:protobuf-javanano:3.1.0',
  'com.google.android.gms:play-services-location:21.0.1',
];
/** The renderer's own manifest requires these. */
const OPTIONAL_FEATURES = [
  { 'android:glEsVersion': '0x00030000' },
  { 'android:name': 'android.hardware.sensor.accelerometer' },
  { 'android:name': 'android.hardware.sensor.gyroscope' },
];
const PACKAGE_LIST = 'PackageList(this).packages.apply {';
const PACKAGE = `
          if (runCatching { System.loadLibrary("viro_renderer") }.isSuccess) {
            add(com.viromedia.bridge.ReactViroPackage(com.viromedia.bridge.ReactViroPackage.ViroPlatform.AR))
          }`;

/** A prebuild may run over the result of an earlier one. */
function append(file, text) {
  if (!file.contents.includes(text)) file.contents += `\n${text}\n`;
}

function withProjects(config) {
  return withSettingsGradle(config, (mod) => {
    const archives = join(dirname(require.resolve('@reactvision/react-viro/package.json')), 'android');
    const folder = relative(mod.modRequest.platformProjectRoot, archives).replaceAll(sep, '/');
    for (const name of PROJECTS) {
      append(mod.modResults, `include ':${name}'\nproject(':${name}').projectDir = file('${folder}/${name}')`);
    }
    return mod;
  });
}

function withDependencies(config) {
  return withAppBuildGradle(config, (mod) => {
    const all = [...PROJECTS.map((name) => `project(':${name}')`), ...LIBRARIES.map((name) => `'${name}'`)];
    append(mod.modResults, `dependencies {\n${all.map((one) => `    implementation ${one}\n`).join('')}}`);
    return mod;
  });
}

function withPackage(config) {
  return withMainApplication(config, (mod) => {
    const { contents } = mod.modResults;
    if (!contents.includes(PACKAGE_LIST)) throw new Error('MainApplication has no list of packages to add Viro to');
    if (!contents.includes(PACKAGE)) mod.modResults.contents = contents.replace(PACKAGE_LIST, PACKAGE_LIST + PACKAGE);
    return mod;
  });
}

function withNothingRequired(config) {
  return withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    AndroidConfig.Manifest.addMetaDataItemToMainApplication(application, 'com.google.ar.core', 'optional');
    for (const feature of OPTIONAL_FEATURES) makeOptional(mod.modResults, feature);
    return mod;
  });
}

module.exports = (config) => withNothingRequired(withPackage(withDependencies(withProjects(config))));
