/*
 * Draws the settings page where a user switches notification channels and topics on and off.
 * usePrefs holds the preferences, and the two lists from prefsApi decide which rows appear and in
 * what order. A press on a row passes the opposite of its shown value to change, and the new value
 * comes back through prefs. The row's name is built into the key of its text, so a name added to a
 * list needs its words as well.
 */
import { ScrollView, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { EXTRA_WORDS } from '#/i18n/extraWords';
import { t } from '#/i18n/t';
import { BarPage } from '#/notifications/BarPage';
import { ServerNotice } from '#/notifications/ServerNotice';
import { push } from '#/platform/system/push';
import { SwitchTrack } from '#/ui/controls/choices';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { CHANNELS, TOPICS } from './prefsApi';
import { usePrefs } from './usePrefs';

/**
 * The page counts as loading only while there is neither an answer nor a failure. The notice and
 * the list can stand together: a failed first load shows the notice alone, a failed save shows it
 * above the list.
 */
export function NotificationPrefs() {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  const { prefs, failed, retry, change } = usePrefs();
  return (
    <BarPage title={t(lang, 'notifprefs.title')} loading={!prefs && !failed}>
      {failed && <ServerNotice onRetry={retry} />}
      {prefs && (
        <ScrollView contentContainerStyle={[s.content, { paddingBottom: bottom + 24 }]}>
          <Text style={s.note}>{t(lang, 'notifprefs.note')}</Text>
          {push.provider === 'none' && <Text style={[s.note, s.noPush]}>{EXTRA_WORDS[lang].noPush}</Text>}
          <SectionHeader label={t(lang, 'notifprefs.channels')} style={s.section} />
          {CHANNELS.map((name) => (
            <Row
              key={name}
              label={t(lang, `notifprefs.ch_${name}`)}
              value={prefs.channels[name]}
              onChange={(value) => change('channels', name, value)}
            />
          ))}
          <SectionHeader label={t(lang, 'notifprefs.topics')} style={s.section} />
          {TOPICS.map((name) => (
            <Row
              key={name}
              label={t(lang, `notifprefs.tp_${name}`)}
              value={prefs.topics[name]}
              onChange={(value) => change('topics', name, value)}
            />
          ))}
          <Text style={s.foot}>{t(lang, 'notifprefs.foot')}</Text>
        </ScrollView>
      )}
    </BarPage>
  );
}

interface RowProps {
  label: string;
  /**
   * A name that the server left out is undefined here, and Row draws it as off.
   */
  value?: boolean;
  onChange: (value: boolean) => void;
}

/**
 * The whole row is the switch: SwitchTrack gets no handler and is just given the value.
 */
function Row({ label, value = false, onChange }: RowProps) {
  return (
    <Press accessibilityRole="switch" aria-checked={value} style={s.row} onPress={() => onChange(!value)}>
      <Text style={s.label}>{label}</Text>
      <SwitchTrack on={value} />
    </Press>
  );
}

/**
 * In a style array the later entry wins, so noPush turns the dim note amber.
 */
const s = themed(() => {
  const { color } = tokens;
  return {
    content: { padding: 16 },
    note: { ...textStyle.note, lineHeight: 19, color: color.dim },
    noPush: { marginTop: 8, color: color.amber },
    section: { marginBottom: 4 },
    row: {
      minHeight: 52,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      borderBottomWidth: 1,
      borderBottomColor: color.borderSoft,
    },
    label: { flex: 1, ...textStyle.item, color: color.fg },
    foot: { marginTop: 16, ...textStyle.label, color: color.dim },
  };
});
