import { type RouteProp, StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSession } from '#/account/session';
import { conf } from '#/core/conf';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { asText, stored } from '#/core/stored';
import { ALIAS_MAX, isValidAlias, sanitizeAlias } from '#/grouptrack/protocol/alias';
import type { GroupInvite } from '#/grouptrack/protocol/invite';
import { createGroup, joinGroup } from '#/grouptrack/session/manager';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { type TextKey, t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { CheckRow } from '#/ui/controls/CheckRow';
import { Press } from '#/ui/controls/Press';
import { AuthField } from '#/ui/fields/AuthField';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { FormScroll } from '#/ui/page/FormScroll';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { alpha, darkColors, themed, tokens } from '#/ui/theme';
import { ReqRow } from './ReqRow';
import { groupName, notificationTexts } from './texts';
import { type Requirements, useRequirements } from './useRequirements';

const storedGuestAlias = stored('grouptrack.guest_alias', asText);

/** The name under which the group sees the user: the account's, or one that a guest types. */
function useAlias() {
  const { user } = useSession();
  const isGuest = !user;
  const [typed, setTyped] = useState('');
  useEffect(() => {
    if (isGuest) void storedGuestAlias.read().then((last) => setTyped((now) => now || (last ?? '')));
  }, [isGuest]);
  const alias = user ? (user.callsign || user.name || 'OP').trim() : sanitizeAlias(typed);
  return { isGuest, alias, isValid: !isGuest || isValidAlias(alias), typed, setTyped };
}

export function GroupConsent() {
  const lang = useLang();
  const navigation = useNavigation();
  const { bottom } = useSafeAreaInsets();
  const { params } = useRoute<RouteProp<StackParams, 'GroupConsent'>>();
  const creates = params?.mode === 'create';
  const invite = creates ? undefined : (params?.invite as GroupInvite | undefined);
  const name = groupName(lang, creates ? params.name : invite?.name);
  const createRecords = creates && Boolean(params.record);

  const [busy, once] = useOneAtATime();
  const [error, setError] = useState<TextKey | null>(null);
  const [optIn, setOptIn] = useState(conf.groupTrack.record.joinOptInDefault);
  const requirements = useRequirements(setError);
  const { isGuest, alias, isValid, typed, setTyped } = useAlias();
  const ready = requirements.met && isValid;

  async function confirm(): Promise<void> {
    setError(null);
    try {
      if (!(await requirements.checkLocation())) return;
      if (isGuest) void storedGuestAlias.write(alias);
      const notif = notificationTexts(lang);
      if (creates) await createGroup({ name, alias, record: createRecords, notif });
      else if (invite) await joinGroup(invite, alias, { record: invite.rec && optIn, notif });
      else return setError('grouptrack.err_start');
      // Whoever went back meanwhile finds the group on the hub.
      if (navigation.isFocused()) navigation.dispatch(StackActions.replace('GroupLive'));
    } catch (failure) {
      logError('grouptrack.consent', failure);
      setError('grouptrack.err_start');
    }
  }

  return (
    <Page layout="fill" title={t(lang, 'grouptrack.consent_title')}>
      <FormScroll contentContainerStyle={s.body}>
        <Terms name={name} records={createRecords} />
        {invite?.rec && <RecordingOffer accepted={optIn} onChange={setOptIn} />}
        {requirements.apply && <RequirementRows {...requirements} />}
        {isGuest ? (
          <GuestAlias value={typed} onChange={setTyped} />
        ) : (
          <Text style={s.lead}>{`${t(lang, 'grouptrack.consent_alias')}: ${alias}`}</Text>
        )}
      </FormScroll>
      <View style={[s.footer, { paddingBottom: bottom + 12 }]}>
        {/* Beside the button: at the end of the form it could lie out of sight. */}
        {error && (
          <Text role="alert" style={s.error}>
            {t(lang, error)}
          </Text>
        )}
        {!ready && <Text style={s.blocked}>{t(lang, 'grouptrack.req_blocked_hint')}</Text>}
        <Button
          label={t(lang, 'grouptrack.consent_accept')}
          size="sm"
          disabled={!ready}
          busy={busy}
          busyLook="faded"
          style={s.accept}
          onPress={() => once(confirm)}
        />
        <Button
          label={t(lang, 'common.cancel')}
          size="sm"
          variant="neutral"
          disabled={busy}
          onPress={navigation.goBack}
        />
      </View>
    </Page>
  );
}

function Terms({ name, records }: { name: string; records: boolean }) {
  const lang = useLang();
  return (
    <>
      <View aria-hidden style={s.badge}>
        <Text style={s.badgeMark}>!</Text>
      </View>
      <Text style={s.lead}>{t(lang, 'grouptrack.consent_lead')}</Text>
      <Text numberOfLines={3} style={s.name}>
        {name.toUpperCase()}
      </Text>
      <Text style={s.point}>{fill(t(lang, 'grouptrack.consent_p1'), { h: conf.groupTrack.sessionHours })}</Text>
      <Text style={s.point}>{t(lang, 'grouptrack.consent_p2')}</Text>
      {records && <Text style={s.point}>{t(lang, 'grouptrack.consent_rec_create')}</Text>}
    </>
  );
}

function RecordingOffer({ accepted, onChange }: { accepted: boolean; onChange: (accepted: boolean) => void }) {
  const lang = useLang();
  return (
    <View style={s.offer}>
      <Text style={s.notice}>{t(lang, 'grouptrack.consent_rec_notice')}</Text>
      <CheckRow
        tone="amber"
        label={t(lang, 'grouptrack.consent_rec_join')}
        sub={t(lang, 'grouptrack.consent_rec_join_sub')}
        checked={accepted}
        onToggle={onChange}
      />
    </View>
  );
}

function RequirementRows({ locationGranted, batteryAcked, askLocation, askBattery }: Requirements) {
  const lang = useLang();
  return (
    <>
      <Text style={s.heading}>{t(lang, 'grouptrack.req_title')}</Text>
      <ReqRow
        done={locationGranted}
        head={t(lang, 'grouptrack.req_bg_head')}
        note={t(lang, 'grouptrack.req_bg_note')}
        cta={t(lang, locationGranted ? 'grouptrack.req_done' : 'grouptrack.req_bg_btn')}
        onPress={askLocation}
      />
      <ReqRow
        done={batteryAcked}
        head={t(lang, batteryAcked ? 'grouptrack.bg_battery_head_done' : 'grouptrack.bg_battery_head')}
        note={t(lang, 'grouptrack.bg_battery_note')}
        cta={t(lang, batteryAcked ? 'grouptrack.bg_battery_done' : 'grouptrack.bg_battery_btn')}
        onPress={askBattery}
      />
    </>
  );
}

function GuestAlias({ value, onChange }: { value: string; onChange: (text: string) => void }) {
  const lang = useLang();
  const { requireAuth } = useSession();
  return (
    <View style={s.guest}>
      <AuthField
        label={t(lang, 'grouptrack.guest_alias_label')}
        placeholder={t(lang, 'grouptrack.guest_alias_ph')}
        maxLength={ALIAS_MAX}
        autoCapitalize="characters"
        value={value}
        onChange={onChange}
      />
      <Text style={s.hint}>{t(lang, 'grouptrack.guest_alias_hint')}</Text>
      <Press accessibilityRole="link" style={s.signIn} onPress={() => requireAuth()}>
        <Text style={s.signInText}>{t(lang, 'grouptrack.guest_sign_in')}</Text>
      </Press>
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    body: { flexGrow: 1, justifyContent: 'center', gap: 12, paddingHorizontal: 18, paddingBottom: 16 },
    badge: {
      alignSelf: 'center',
      width: 52,
      height: 52,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: alpha(color.amber, 0.12),
      borderWidth: 2,
      borderColor: color.amber,
      borderRadius: radius.pill,
    },
    badgeMark: { ...textStyle.headline, fontWeight: '700', color: color.amber },
    lead: { ...textStyle.item, lineHeight: 21, textAlign: 'center', color: color.fg },
    name: { ...textStyle.title, letterSpacing: 1, textAlign: 'center', color: color.green },
    point: { ...textStyle.note, lineHeight: 19, color: color.dim },
    offer: { gap: 12, padding: 12, borderWidth: 1, borderColor: color.amber, borderRadius: radius.sm },
    notice: { ...textStyle.note, lineHeight: 18, color: color.amber },
    heading: { marginTop: 6, ...textStyle.label, letterSpacing: 2, color: color.dim },
    guest: { marginTop: 6 },
    hint: { marginTop: -6, ...textStyle.hint, color: color.dim },
    signIn: { minHeight: 44, justifyContent: 'center' },
    signInText: { ...textStyle.note, textDecorationLine: 'underline', color: color.green },
    footer: { gap: 10, paddingTop: 12, paddingHorizontal: 18, borderTopWidth: 1, borderTopColor: color.borderSoft },
    error: { ...textStyle.note, textAlign: 'center', color: color.dangerInk },
    blocked: { ...textStyle.hint, textAlign: 'center', color: color.amber },
    // The light theme's amber is too dark a ground for the label.
    accept: { minHeight: 50, backgroundColor: darkColors.amber, borderColor: color.amber },
  };
});
