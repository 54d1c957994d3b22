const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

// Replicas with years of history move to a new phone. Secrets don't, as their key never leaves the old one. Nor does a
// group's task, which would start there by itself, nor which permissions the old phone has asked for.
const RULES = `
    <include domain="file" path="." />
    <include domain="sharedpref" path="." />
    <exclude domain="sharedpref" path="SecureStore" />
    <exclude domain="sharedpref" path="TaskManagerModule" />
    <exclude domain="sharedpref" path="expo.modules.permissions.asked" />`;

// Lint takes `.` for a name, so it finds the exclusion in no included folder and would stop a release build.
const UNCHECKED = 'xmlns:tools="http://schemas.android.com/tools" tools:ignore="FullBackupContent"';

const FILES = {
  // Android 11 and older
  'backup_rules.xml': `<full-backup-content ${UNCHECKED}>${RULES}\n</full-backup-content>`,
  'data_extraction_rules.xml': `<data-extraction-rules ${UNCHECKED}>
  <cloud-backup>${RULES}
  </cloud-backup>
  <device-transfer>${RULES}
  </device-transfer>
</data-extraction-rules>`,
};

function withRuleFiles(config) {
  return withDangerousMod(config, [
    'android',
    (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      for (const [name, rules] of Object.entries(FILES)) {
        writeFileSync(join(folder, name), `<?xml version="1.0" encoding="utf-8"?>\n${rules}\n`);
      }
      return mod;
    },
  ]);
}

function withRulesInManifest(config) {
  return withAndroidManifest(config, (mod) => {
    const { $: attributes } = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults);
    attributes['android:fullBackupContent'] = '@xml/backup_rules';
    attributes['android:dataExtractionRules'] = '@xml/data_extraction_rules';
    return mod;
  });
}

module.exports = (config) => withRulesInManifest(withRuleFiles(config));
