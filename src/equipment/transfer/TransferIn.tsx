import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { useSession } from '#/account/session';
import { ApiError, refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import { brandAndKind, replicaName } from '#/equipment/registry/labels';
import { importTransfer } from '#/equipment/registry/store';
import { claimTransfer, previewTransfer, type TransferPreview } from '#/equipment/registry/transfers';
import { useLang } from '#/i18n/current';
import { fill } from '#/i18n/fill';
import { type TextKey, t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Button } from '#/ui/controls/Button';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { fieldStyle } from '#/ui/fields/fieldStyle';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { LogScaffold } from '#/ui/page/LogScaffold';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

type Preview = NonNullable<TransferPreview['preview']>;

const ERRORS: Record<string, TextKey | undefined> = {
  not_found: 'equipment.receive_err_notfound',
  expired: 'equipment.receive_err_gone',
  gone: 'equipment.receive_err_gone',
  claimed: 'equipment.receive_err_gone',
  // On offer, but not as anything that this app could take in.
  pending: 'common.crash_title',
};

const COUNTS = [
  ['chrono', 'equipment.hist_chrono'],
  ['maintenance', 'equipment.hist_maintenance'],
  ['bbs', 'equipment.hist_bbs'],
  ['usage', 'equipment.hist_usage'],
] as const;

export function TransferIn() {
  const { lang, user } = useSession();
  const navigation = useNavigation();
  const [typed, setTyped] = useState('');
  const [preview, setPreview] = useState<Preview | null>(null);
  const [error, setError] = useState('');
  const [busy, run] = useOneAtATime();
  const code = typed.trim().toUpperCase();
  const callsign = user?.callsign ?? '';

  const refuse = (status: string) => {
    setPreview(null);
    setError(t(lang, ERRORS[status] ?? 'equipment.receive_err_network'));
  };

  const fail = (type: string, failure: unknown) => {
    logError(type, failure);
    const isServers = failure instanceof ApiError;
    setError(refusalOf(failure) ?? t(lang, isServers ? 'equipment.receive_err_network' : 'common.crash_title'));
  };

  const look = async () => {
    setError('');
    setPreview(null);
    try {
      const answer = await previewTransfer(code);
      // "claimed" may mean by this device, which then still holds the replica that it could not write.
      const isOpen = answer.status === 'pending' || (answer.status === 'claimed' && (await isKept()));
      if (isOpen && answer.preview) setPreview(answer.preview);
      else refuse(answer.status);
    } catch (failure) {
      fail('equipment.transfer.preview', failure);
    }
  };
  const isKept = async () => (await claimTransfer(code, callsign)).status === 'claimed';

  const open = (id: string) => {
    if (navigation.isFocused()) navigation.navigate('MarcadoraDetail', { id });
  };

  const accept = async () => {
    setError('');
    try {
      const claim = await claimTransfer(code, callsign);
      if (claim.status === 'own') return open(claim.marcadoraId);
      if (claim.status !== 'claimed') return refuse(claim.status);
      open(await importTransfer(claim.payload, callsign, claim.fingerprint));
    } catch (failure) {
      fail('equipment.transfer.claim', failure);
    }
  };

  return (
    <LogScaffold title={t(lang, 'equipment.receive_title')}>
      <Text style={s.intro}>{t(lang, 'equipment.receive_intro')}</Text>
      <Text style={fieldStyle.label}>{t(lang, 'equipment.receive_code_label')}</Text>
      <TextInput
        accessibilityLabel={t(lang, 'equipment.receive_code_label')}
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          setPreview(null);
          setError('');
        }}
        // What the server answers belongs to the code that it was asked about.
        editable={!busy}
        autoCapitalize="characters"
        autoCorrect={false}
        returnKeyType="go"
        onSubmitEditing={() => code && run(look)}
        placeholder={t(lang, 'equipment.receive_code_ph')}
        placeholderTextColor={tokens.color.faint}
        style={[fieldStyle.control, s.code]}
      />
      {error ? <Text style={s.error}>{error}</Text> : null}
      {preview ? (
        <>
          <SectionHeader label={t(lang, 'equipment.receive_contains')} />
          <Contents preview={preview} />
          <Button
            label={t(lang, 'equipment.receive_accept')}
            busy={busy}
            busyLook="faded"
            onPress={() => run(accept)}
          />
        </>
      ) : (
        <Button
          label={t(lang, 'equipment.receive_preview_btn')}
          busy={busy}
          busyLook="faded"
          disabled={!code}
          onPress={() => run(look)}
        />
      )}
    </LogScaffold>
  );
}

function Contents({ preview: { name, brand, kind, counts, provenance } }: { preview: Preview }) {
  const lang = useLang();
  return (
    <View style={s.card}>
      <Text numberOfLines={2} style={s.name}>
        {replicaName(lang, name)}
      </Text>
      <Text style={s.about}>{brandAndKind(lang, brand, kind)}</Text>
      <View style={s.counts}>
        {COUNTS.map(([log, label]) => (
          <View key={log} style={s.count}>
            <Text style={s.number}>{counts[log]}</Text>
            <FitText numberOfLines={3} style={s.countLabel}>
              {t(lang, label)}
            </FitText>
          </View>
        ))}
      </View>
      {provenance > 0 && (
        <Text style={s.about}>{fill(t(lang, 'equipment.receive_provenance'), { n: provenance })}</Text>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    intro: { marginBottom: 20, ...textStyle.note, lineHeight: 20, color: color.dim },
    code: { marginBottom: 16, textAlign: 'center', fontSize: 24, letterSpacing: 6 },
    error: { marginBottom: 14, ...textStyle.note, lineHeight: 19, color: color.dangerInk },
    card: {
      marginBottom: 16,
      padding: 16,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    name: { ...textStyle.title, letterSpacing: 0.5, color: color.fg },
    about: { marginTop: 3, ...textStyle.label, color: color.dim },
    counts: { flexDirection: 'row', gap: 8, marginTop: 16, marginBottom: 6 },
    count: { flex: 1, minWidth: 0, alignItems: 'center', gap: 4 },
    number: { ...textStyle.headline, color: color.green },
    countLabel: { alignSelf: 'stretch', textAlign: 'center', ...textStyle.micro, color: color.dim },
  };
});
