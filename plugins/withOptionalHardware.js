const { withAndroidManifest } = require('expo/config-plugins');

/** From a permission the store concludes that its hardware is required, unless the manifest says otherwise. */
const IMPLIED = ['camera', 'camera.autofocus', 'location', 'location.gps', 'location.network', 'microphone'];

const idOf = (feature) => feature['android:name'] ?? feature['android:glEsVersion'];

function makeOptional({ manifest }, feature) {
  const others = (manifest['uses-feature'] ?? []).filter(({ $ }) => idOf($) !== idOf(feature));
  // Without `replace` a single package that requires the feature would win.
  const optional = { ...feature, 'android:required': 'false', 'tools:replace': 'android:required' };
  manifest['uses-feature'] = [...others, { $: optional }];
}

module.exports = (config) =>
  withAndroidManifest(config, (mod) => {
    for (const name of IMPLIED) makeOptional(mod.modResults, { 'android:name': `android.hardware.${name}` });
    return mod;
  });
module.exports.makeOptional = makeOptional;
