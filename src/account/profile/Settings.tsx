import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { StyleSheet, Switch, Text, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { isAvailable } from '#/account/deviceCredentials';
import { tellServer } from '#/account/preferences';
import { getUser, useSession } from '#/account/session';
import { ApiError } from '#/core/api';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import { setTelemetryConsent, useTelemetryConsent } from '#/core/diagnostics/telemetryConsent';
import { LANGS, type Lang, langLabel, type Units } from '#/i18n/languages';
import { t } from '#/i18n/t';
import { links } from '#/platform/sharing/links';
import { appConfig } from '#/platform/system/appConfig';
import { Button } from '#/ui/controls/Button';
import { Segmented } from '#/ui/controls/choices';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { PickerField } from '#/ui/fields/PickerField';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { alpha, type ThemeMode, themed, tokens } from '#/ui/theme';
import { useThemeMode } from '#/ui/themeMode';
import { AvatarPicker, IdentitySummary, initialsOf, useAvatarChange } from './identity';

const version = `v${appConfig.version || '0.1.0'}`;
const LANG_OPTIONS = LANGS.map((code) => ({ value: code, label: langLabel(code) }));

export function Settings() {
  const session = useSession();
  const { user, lang, units } = session;
  const { mode, setMode } = useThemeMode();
  const diagnostics = useTelemetryConsent();
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();

  // The choice holds here whether or not the server hears of it. A language may arrive after a sign-out.
  const tell = (choice: { lang: Lang } | { units: Units }) => {
    const user = getUser();
    if (user) tellServer(user.id, choice).catch(() => {});
  };

  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      style={{ backgroundColor: tokens.color.bg }}
      contentContainerStyle={[s.screen, { paddingTop: insets.top }]}
    >
      <SectionHeader label={t(lang, 'profile.sec_account')} />
      {user ? <Account /> : <GuestCard />}

      <SectionHeader label={t(lang, 'profile.sec_app')} />
      <LanguageField
        label={t(lang, 'profile.language')}
        value={lang}
        onChange={async (next) => {
          if (await session.setLang(next)) tell({ lang: next });
        }}
      />
      <Text style={s.label}>{t(lang, 'profile.units')}</Text>
      <Segmented
        options={(['metric', 'imperial'] as const).map((value) => ({
          value,
          label: t(lang, `profile.units_${value}`),
        }))}
        value={units}
        onChange={(next) => {
          session.setUnits(next as Units);
          tell({ units: next as Units });
        }}
      />
      <Text style={s.label}>{t(lang, 'profile.theme')}</Text>
      <Segmented
        options={(['system', 'light', 'dark'] as const).map((value) => ({
          value,
          label: t(lang, `profile.theme_${value}`),
        }))}
        value={mode}
        onChange={(next) => setMode(next as ThemeMode)}
      />
      <View style={[s.card, s.list]}>
        <LinkRow
          variant="setting"
          label={t(lang, 'profile.about')}
          right={<Text style={s.rowNote}>{version}</Text>}
          onPress={() => navigation.navigate('About')}
        />
      </View>
      <View style={s.card}>
        <SwitchLine
          label={t(lang, 'profile.telemetry')}
          hint={t(lang, 'profile.telemetry_help')}
          value={diagnostics}
          onChange={(on) => void setTelemetryConsent(on)}
        />
      </View>

      {user && <SessionRows />}
    </ScrollView>
  );
}

function Account() {
  const { user, lang } = useSession();
  const avatar = useAvatarChange((failure) =>
    logError('settings.avatar', failure instanceof ApiError ? failure.message : failure),
  );
  if (!user) return null;
  return (
    <>
      <IdentitySummary
        user={user}
        lang={lang}
        avatar={<AvatarPicker {...avatar} lang={lang} size={64} hideLabel initials={initialsOf(user)} />}
      />
      <View style={[s.card, s.active]}>
        <Dot color={tokens.color.green} />
        <View>
          <Text style={s.activeTitle}>{t(lang, 'profile.session_active')}</Text>
          <Text style={s.activeNote}>
            {t(lang, 'profile.device_label')} · {version}
          </Text>
        </View>
      </View>
    </>
  );
}

function GuestCard() {
  const { lang, requireAuth } = useSession();
  return (
    <View style={[s.card, s.clipped]}>
      <View style={s.accent} />
      <View style={s.guest}>
        <Text style={s.guestTitle}>{t(lang, 'profile.guest_cta_title')}</Text>
        <Text style={s.guestBody}>{t(lang, 'profile.guest_cta_body')}</Text>
        <Button label={t(lang, 'profile.guest_cta_btn')} size="sm" onPress={() => requireAuth()} />
      </View>
    </View>
  );
}

function SessionRows() {
  const { lang, biometricEnabled, setBiometric, signOut } = useSession();
  const navigation = useNavigation();
  const [canUnlock, setCanUnlock] = useState(false);
  const [leaving, run] = useOneAtATime();
  const { green, amber, bravo, dim, danger } = tokens.color;

  useEffect(() => {
    void isAvailable().then(setCanUnlock);
  }, []);

  return (
    <>
      <SectionHeader label={t(lang, 'profile.sec_session')} />
      <View style={[s.card, s.list]}>
        <LinkRow
          variant="setting"
          left={<Dot color={green} />}
          label={t(lang, 'profile.complete_row')}
          onPress={() => navigation.navigate('ProfileComplete')}
        />
        <LinkRow
          variant="setting"
          left={<Dot color={amber} />}
          label={t(lang, 'profile.push_notifs')}
          onPress={() => navigation.navigate('NotificationPrefs')}
        />
        {canUnlock && (
          <SwitchLine
            dot={bravo}
            label={t(lang, 'profile.biometric')}
            value={biometricEnabled}
            onChange={(on) => void setBiometric(on)}
          />
        )}
        <LinkRow
          variant="setting"
          left={<Dot color={dim} />}
          label={t(lang, 'profile.privacy')}
          onPress={() => links.open(conf.app.privacyUrl).catch((failure) => logError('settings.privacy.open', failure))}
        />
        <Press
          accessibilityRole="button"
          disabled={leaving}
          style={[s.row, leaving && s.rowOff]}
          onPress={() => run(signOut)}
        >
          <Dot color={danger} />
          <Text style={[s.rowLabel, s.rowDanger]}>{t(lang, 'profile.sign_out')}</Text>
        </Press>
      </View>
    </>
  );
}

const Dot = ({ color }: { color: string }) => <View style={[s.dot, { backgroundColor: color }]} />;

interface SwitchLineProps {
  label: string;
  /** Colour of the mark at the left. */
  dot?: string;
  hint?: string;
  value: boolean;
  onChange: (on: boolean) => void;
}

function SwitchLine({ label, dot, hint, value, onChange }: SwitchLineProps) {
  const { green, dim, border } = tokens.color;
  return (
    <View>
      <View style={s.row}>
        {dot && <Dot color={dot} />}
        <Text style={s.rowLabel}>{label}</Text>
        {/* The switch is too small for a glove, so the whole row works it. */}
        <Press
          accessible={false}
          aria-hidden
          tabIndex={-1}
          style={StyleSheet.absoluteFill}
          onPress={() => onChange(!value)}
        />
        <Switch
          accessibilityLabel={label}
          value={value}
          onValueChange={onChange}
          trackColor={{ false: border, true: alpha(green, 0.4) }}
          thumbColor={value ? green : dim}
          // Browsers have a name of their own for the colour when on.
          {...{ activeThumbColor: green }}
        />
      </View>
      {hint && <Text style={s.hint}>{hint}</Text>}
    </View>
  );
}

interface LanguageProps {
  label: string;
  value: Lang;
  onChange: (code: Lang) => void;
}

export function LanguageField({ label, value, onChange }: LanguageProps) {
  return <PickerField label={label} value={value} options={LANG_OPTIONS} onChange={(code) => onChange(code as Lang)} />;
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    screen: { paddingHorizontal: 16, paddingBottom: 24 },
    label: { ...fieldStyle.label, textTransform: 'uppercase' },
    card: {
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    clipped: { overflow: 'hidden' },
    list: { marginBottom: 12 },
    dot: { width: 8, height: 8, borderRadius: 4 },

    active: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      marginTop: 16,
      paddingHorizontal: 14,
      paddingVertical: 12,
    },
    activeTitle: { fontFamily: font.display, fontSize: 13, letterSpacing: 1, color: color.fg },
    activeNote: { marginTop: 2, ...textStyle.label, color: color.dim },

    accent: { height: 3, backgroundColor: color.green },
    guest: { padding: 16 },
    guestTitle: { ...textStyle.heading, letterSpacing: 1, color: color.fg },
    guestBody: { marginTop: 6, marginBottom: 16, ...textStyle.note, lineHeight: 19, color: color.dim },

    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      minHeight: 50,
      paddingHorizontal: 14,
      paddingVertical: 10,
    },
    rowOff: { opacity: 0.5 },
    rowLabel: { flex: 1, ...textStyle.paragraph, color: color.fg },
    rowDanger: { color: color.dangerInk },
    hint: { paddingHorizontal: 14, paddingBottom: 14, ...textStyle.hint, lineHeight: 17, color: color.dim },
    rowNote: { ...textStyle.detail, color: color.dim },
  };
});
