import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { useSession } from '#/account/session';
import { refusalOf } from '#/core/api';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { replicaName } from '#/equipment/registry/labels';
import { get } from '#/equipment/registry/repository';
import { cancelPendingTransfer, markPendingTransfer } from '#/equipment/registry/store';
import { buildExportPayload, createTransfer, fingerprint, listPending } from '#/equipment/registry/transfers';
import { fmtDate } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { clipboard } from '#/platform/sharing/clipboard';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useOneAtATime, useWriting } from '#/ui/hooks/useWriting';
import { LogScaffold } from '#/ui/page/LogScaffold';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

type Props = StackScreenProps<StackParams, 'TransferOut'>;

export function TransferOut({ route, navigation }: Props) {
  const { lang, user } = useSession();
  const id = route.params?.id ?? '';
  const callsign = user?.callsign ?? '';
  const load = useCallback(async () => {
    const [replica, pending] = await Promise.all([get(id), listPending()]);
    return { replica, pending: pending.find(({ marcadoraId }) => marcadoraId === id) ?? null };
  }, [id]);
  const { data, setData, failed } = useReloadable<Awaited<ReturnType<typeof load>>>(load, {
    replica: null,
    pending: null,
  });
  const [copied, setCopied] = useState<'code' | 'backup' | null>(null);
  const [error, setError] = useState('');
  const [generating, run] = useOneAtATime();
  const [cancelling, cancel] = useWriting('equipment.transfer.cancel');
  const [, copy] = useWriting('equipment.transfer.copy');
  const { replica, pending } = data;

  const generate = async () => {
    setError('');
    try {
      const payload = await buildExportPayload(id, callsign);
      if (!payload) return setError(t(lang, 'equipment.transfer_error'));
      const { code, expires_at } = await createTransfer(payload, fingerprint(payload));
      await markPendingTransfer(id, code, expires_at);
      setData({ replica, pending: { marcadoraId: id, code, expiresAt: expires_at } });
    } catch (failure) {
      logError('equipment.transfer.create', failure);
      setError(refusalOf(failure) ?? t(lang, 'equipment.transfer_error'));
    }
  };

  const copyBackup = async () => {
    const payload = await buildExportPayload(id, callsign);
    if (!payload) return;
    await clipboard.copy(JSON.stringify(payload));
    setCopied('backup');
  };

  return (
    <LogScaffold title={t(lang, 'equipment.transfer_title')}>
      <Text style={s.name}>{replica && replicaName(lang, replica.name)}</Text>
      {pending ? (
        <>
          <SectionHeader label={t(lang, 'equipment.transfer_code_label')} />
          <Press
            accessibilityRole="button"
            style={s.box}
            onPress={() =>
              copy(async () => {
                await clipboard.copy(pending.code);
                setCopied('code');
              })
            }
          >
            <Text adjustsFontSizeToFit numberOfLines={1} style={s.code}>
              {pending.code}
            </Text>
            <Text style={s.hint}>
              {t(lang, copied === 'code' ? 'equipment.transfer_copied' : 'equipment.transfer_copy')}
            </Text>
          </Press>
          <Text style={s.text}>
            {t(lang, 'equipment.transfer_expires')}: {fmtDate(pending.expiresAt)}
          </Text>
          <View style={s.waiting}>
            <View style={s.dot} />
            <Text style={s.waitingText}>{t(lang, 'equipment.transfer_waiting')}</Text>
          </View>
          <Button
            variant="neutral"
            label={t(lang, 'equipment.transfer_cancel')}
            disabled={cancelling}
            onPress={() =>
              cancel(async () => {
                await cancelPendingTransfer(id);
                if (navigation.isFocused()) navigation.goBack();
              })
            }
          />
        </>
      ) : (
        <>
          <Text style={s.text}>{t(lang, 'equipment.transfer_intro')}</Text>
          {failed && <Text style={s.error}>{t(lang, 'common.crash_title')}</Text>}
          {error ? <Text style={s.error}>{error}</Text> : null}
          <Button
            label={t(lang, 'equipment.transfer_generate')}
            // A code may be out already.
            disabled={failed}
            busy={generating}
            busyLook="faded"
            onPress={() => run(generate)}
          />
        </>
      )}

      <SectionHeader label={t(lang, 'equipment.transfer_backup')} style={s.backup} />
      <Text style={s.text}>{t(lang, 'equipment.transfer_backup_note')}</Text>
      <Button
        variant="outline"
        label={t(lang, copied === 'backup' ? 'equipment.transfer_backup_done' : 'equipment.transfer_backup_btn')}
        onPress={() => copy(copyBackup)}
      />
    </LogScaffold>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    name: { marginBottom: 10, fontFamily: font.display, fontSize: 26, letterSpacing: 0.5, color: color.fg },
    text: { marginBottom: 16, ...textStyle.note, lineHeight: 20, color: color.dim },
    error: { marginBottom: 12, ...textStyle.note, lineHeight: 19, color: color.dangerInk },
    box: {
      alignItems: 'center',
      gap: 8,
      marginBottom: 12,
      paddingHorizontal: 10,
      paddingVertical: 20,
      backgroundColor: alpha(color.green, 0.06),
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.md,
    },
    code: { fontFamily: font.mono, fontSize: 30, fontWeight: '700', letterSpacing: 6, color: color.ink },
    hint: { ...textStyle.caption, letterSpacing: 2, color: color.dim },
    waiting: { flexDirection: 'row', alignItems: 'center', gap: 9, marginBottom: 18 },
    dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: color.amber },
    waitingText: { flex: 1, ...textStyle.note, color: color.amber },
    backup: { marginTop: 34 },
  };
});
