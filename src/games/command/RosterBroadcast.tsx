import type { StackScreenProps } from '@react-navigation/stack';
import { Text, TextInput, type TextInputProps, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { conf } from '#/core/conf';
import type { StackParams } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { ServerNotice } from '#/notifications/ServerNotice';
import { Button } from '#/ui/controls/Button';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { FormScroll } from '#/ui/page/FormScroll';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { AudienceChoice, ChannelChoice } from './broadcastChoices';
import type { Broadcast, RosterEntry } from './commandApi';
import { isSendable } from './draft';
import { useBroadcast } from './useBroadcast';

export function RosterBroadcast({ route }: StackScreenProps<StackParams, 'RosterBroadcast'>) {
  const { publicId, gameTitle, roster } = route.params;
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  const { draft, edit, sending, send, error, sentTo, recent, recentInDoubt, loadRecent } = useBroadcast(publicId);
  const blocked = sending || !isSendable(draft);

  return (
    <Page layout="fill" title={t(lang, 'messaging.title')} subtitle={`${gameTitle} · ${t(lang, 'messaging.subtitle')}`}>
      {recentInDoubt && <ServerNotice onRetry={loadRecent} />}
      <FormScroll contentContainerStyle={[s.form, { paddingBottom: bottom + 24 }]}>
        <Field
          label={t(lang, 'messaging.field_title')}
          placeholder={t(lang, 'messaging.ph_title')}
          maxLength={conf.messaging.titleMax}
          readOnly={sending}
          value={draft.title}
          onChangeText={(title) => edit({ title })}
        />
        <Field
          multiline
          label={t(lang, 'messaging.field_body')}
          placeholder={t(lang, 'messaging.ph_body')}
          maxLength={conf.messaging.bodyMax}
          readOnly={sending}
          value={draft.body}
          onChangeText={(body) => edit({ body })}
        />
        <SectionHeader label={t(lang, 'messaging.audience')} style={s.underFields} />
        <AudienceChoice draft={draft} edit={edit} roster={roster as readonly RosterEntry[]} />
        <SectionHeader label={t(lang, 'messaging.channels')} />
        <ChannelChoice draft={draft} edit={edit} />
        {error && (
          <Text accessibilityRole="alert" style={[s.outcome, s.error]}>
            {error}
          </Text>
        )}
        {sentTo !== undefined && (
          <Text accessibilityRole="alert" style={s.outcome}>
            {t(lang, 'messaging.sent_to')} {sentTo} {t(lang, 'messaging.players')}
          </Text>
        )}
        <Button
          label={t(lang, sending ? 'messaging.sending' : 'messaging.send')}
          disabled={blocked}
          style={[s.send, blocked && s.blocked]}
          onPress={send}
        />
        <SectionHeader label={t(lang, 'messaging.recent')} />
        {recent.length === 0 && <Text style={s.note}>{t(lang, 'messaging.no_sent')}</Text>}
        {recent.map((broadcast) => (
          <SentRow key={broadcast.uuid} {...broadcast} />
        ))}
      </FormScroll>
    </Page>
  );
}

function Field({ label, ...input }: TextInputProps & { label: string }) {
  return (
    <View style={fieldStyle.wrap}>
      <Text style={fieldStyle.label}>{label}</Text>
      <TextInput
        {...input}
        accessibilityLabel={label}
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, input.multiline && s.manyLines]}
      />
    </View>
  );
}

function SentRow({ title, audience, recipient_count, channels, status }: Broadcast) {
  const lang = useLang();
  const to =
    audience.mode === 'all' ? t(lang, 'messaging.to_all') : `${recipient_count} ${t(lang, 'messaging.players')}`;
  return (
    <View style={s.sent}>
      <View style={s.sentTexts}>
        <Text style={s.sentTitle}>{title}</Text>
        <Text style={s.note}>{[to, ...channels.filter((channel) => channel !== 'in_app')].join(' · ')}</Text>
      </View>
      <Text style={[s.status, status !== 'sent' && s.notSent]}>{status.toUpperCase()}</Text>
    </View>
  );
}

const s = themed(() => {
  const { color } = tokens;
  return {
    form: { paddingTop: 8, paddingHorizontal: 18 },
    manyLines: { minHeight: 110, textAlignVertical: 'top' },
    underFields: { marginTop: 7 },
    outcome: { marginTop: 16, ...textStyle.data, color: color.green },
    error: { color: color.dangerInk },
    send: { marginTop: 16 },
    blocked: { opacity: 0.4 },
    note: { ...textStyle.detail, color: color.dim },
    sent: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingVertical: 10,
      borderBottomWidth: 1,
      borderBottomColor: color.borderSoft,
    },
    sentTexts: { flex: 1, gap: 3 },
    sentTitle: { ...textStyle.item, color: color.fg },
    status: { ...textStyle.caption, letterSpacing: 1, color: color.green },
    notSent: { color: color.amber },
  };
});
