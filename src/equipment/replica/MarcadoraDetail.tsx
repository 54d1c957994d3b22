/*
 * Shows one replica with its photo, identity, invoice and status, and links to its setup, sight,
 * acoustic and history screens. The replica comes from the store's list when it is there, else
 * from the registry, and the same load adds up the number of history entries. Its status decides
 * what can be done: editing, transferring and archiving need 'active', while a pending transfer
 * offers only the way to that transfer. Changes of state are written first, and archiving then
 * refreshes the store before the screen closes.
 */
import { useNavigation } from '@react-navigation/native';
import type { StackScreenProps } from '@react-navigation/stack';
import { useCallback, useState } from 'react';
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { StackParams } from '#/core/navigation/routes';
import { parseMarcadoraAcoustic } from '#/equipment/registry/acousticProfile';
import { brandAndKind, replicaName, setupSummary } from '#/equipment/registry/labels';
import { historyCounts } from '#/equipment/registry/logs';
import { get, type Marcadora, setStatus } from '#/equipment/registry/repository';
import { SIGHT_DISTANCES } from '#/equipment/registry/sightZeros';
import { refresh, setActive, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { fmtDate } from '#/i18n/dates';
import { fill } from '#/i18n/fill';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Confirm } from '#/ui/controls/Confirm';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { useWriting } from '#/ui/hooks/useWriting';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { MediaImage } from './MediaImage';

type Props = StackScreenProps<StackParams, 'MarcadoraDetail'>;

export function MarcadoraDetail({ route, navigation }: Props) {
  const lang = useLang();
  const id = route.params?.id;
  const { list, activeId } = useEquipment();
  const listed = list.find((replica) => replica.id === id);
  // load changes whenever id or listed does, so a replica that leaves the list or is replaced in
  // it brings a new function to useReloadable. The counts and the replica are read side by side;
  // with a listed replica, only the counts need a query.
  const load = useCallback(async () => {
    // Without an id there is nothing to look up, and the result equals the starting value.
    if (!id) return { entries: 0, replica: null };
    // One that has left the list is read from the registry.
    const [counts, replica] = await Promise.all([historyCounts(id), listed ?? get(id)]);
    // The counts are added whatever their keys are: 2, 3 and 0 give 5 entries.
    return { entries: Object.values(counts).reduce((sum, count) => sum + count, 0), replica };
  }, [id, listed]);
  // Until the first load is done the history row shows 0 entries, and a replica from the list can
  // already be drawn.
  const { data } = useReloadable<{ entries: number; replica: Marcadora | null }>(load, { entries: 0, replica: null });

  // The store's copy wins, because it is there on the first render and follows each refresh, while
  // data holds the result of the last load.
  const replica = listed ?? data.replica;
  // Blank while an unlisted replica is being read, and also when no replica is found. The hooks
  // stand above this return, since React needs the same hooks on each render.
  if (!replica) return <View style={s.blank} />;

  const { kind, status, photoUri, acquiredOn, sight } = replica;
  // Guards the edit button, the transfer link and archiving. With 'pending_transfer',
  // 'transferred_out' or 'archived' all three are gone, but the section links remain.
  const isOurs = status === 'active';
  // Used here for the calibration date alone; the acoustic screen parses the same JSON for itself.
  const acoustic = parseMarcadoraAcoustic(replica.acousticJson);
  // Called while rendering, it returns the press handler, so section('MarcadoraSetup') doesn't
  // navigate yet. The union limits it to the four screens that are opened with nothing but the id.
  const section = (screen: 'MarcadoraSetup' | 'MarcadoraSight' | 'MarcadoraAcoustic' | 'MarcadoraHistory') => () =>
    navigation.navigate(screen, { id: replica.id });

  // The sight row exists only for a primary replica. Its summary puts the number of stored zeros
  // against the number of SIGHT_DISTANCES; a sight with an empty zeros array still reads as 0 of
  // that total, and the "none" text is kept for a missing sight.
  return (
    <Page
      title={t(lang, 'equipment.detail_title')}
      action={
        isOurs && (
          <Press
            reach={10}
            accessibilityRole="button"
            style={s.edit}
            onPress={() => navigation.navigate('MarcadoraForm', { id: replica.id })}
          >
            <Text style={s.editLabel}>{t(lang, 'equipment.edit')}</Text>
          </Press>
        )
      }
    >
      {photoUri && <MediaImage path={photoUri} label={t(lang, 'equipment.photo')} style={s.photo} />}
      <View style={[s.card, s.identity]}>
        <View style={[s.kind, { backgroundColor: kind === 'primary' ? tokens.color.green : tokens.color.bravo }]} />
        <View style={s.fill}>
          <Text numberOfLines={2} style={s.name}>
            {replicaName(lang, replica.name)}
          </Text>
          <Text style={s.about}>{brandAndKind(lang, replica.brand, kind)}</Text>
          {acquiredOn ? (
            <Text style={s.about}>
              {t(lang, 'equipment.acquired_label')}: {fmtDate(acquiredOn)}
            </Text>
          ) : null}
        </View>
        {replica.id === activeId && <Text style={s.activeBadge}>{t(lang, 'equipment.active_badge')}</Text>}
      </View>
      <Invoice replica={replica} />
      <Status replica={replica} isActive={replica.id === activeId} />

      <SectionHeader label={t(lang, 'equipment.sections_header')} />
      <LinkRow
        label={t(lang, 'equipment.setup_title')}
        summary={setupSummary(replica.setup) ?? t(lang, 'equipment.setup_empty')}
        onPress={section('MarcadoraSetup')}
      />
      {kind === 'primary' && (
        <LinkRow
          label={t(lang, 'equipment.sight_title')}
          summary={
            sight
              ? fill(t(lang, 'equipment.sight_zeros_n'), { n: sight.zeros.length, total: SIGHT_DISTANCES.length })
              : t(lang, 'equipment.sight_none')
          }
          onPress={section('MarcadoraSight')}
        />
      )}
      <LinkRow
        label={t(lang, 'equipment.acoustic_title')}
        summary={acoustic ? fmtDate(acoustic.calibratedAt) : t(lang, 'equipment.acoustic_uncal')}
        onPress={section('MarcadoraAcoustic')}
      />
      <LinkRow
        label={t(lang, 'equipment.history_title')}
        summary={fill(t(lang, 'equipment.history_entries_n'), { n: data.entries })}
        onPress={section('MarcadoraHistory')}
      />

      {isOurs && (
        <>
          <LinkRow
            variant="action"
            label={t(lang, 'equipment.transfer_action')}
            onPress={() => navigation.navigate('TransferOut', { id: replica.id })}
          />
          <Archive id={replica.id} onArchived={() => navigation.isFocused() && navigation.goBack()} />
        </>
      )}
    </Page>
  );
}

/**
 * Three cases follow from invoiceKind. An 'image' shows a thumbnail that opens the viewer, and a
 * 'pdf' shows a lettered tile that can't be pressed. Any other value, null included, shows the
 * thumbnail but is disabled as well. Only the image case has the button role and the hint to view
 * it, so what is announced matches what a press does.
 */
function Invoice({ replica: { invoiceUri, invoiceKind } }: { replica: Marcadora }) {
  const lang = useLang();
  // Keeps the cross clear of a notch or status bar: with a top inset of 47 it sits at 61. The
  // cross is plain text without a handler; closing goes through the dialog's onClose.
  const insets = useSafeAreaInsets();
  const [open, setOpen] = useState(false);
  // Comes after the hooks, so that adding or removing an invoice doesn't change how many of them
  // run.
  if (!invoiceUri) return null;
  const label = t(lang, 'equipment.invoice');
  const isPdf = invoiceKind === 'pdf';
  return (
    <>
      <Press
        accessibilityRole={invoiceKind === 'image' ? 'button' : undefined}
        disabled={invoiceKind !== 'image'}
        style={[s.card, s.invoice]}
        onPress={() => setOpen(true)}
      >
        {isPdf ? (
          <View style={[s.thumbnail, s.pdf]}>
            <Text style={s.pdfText}>PDF</Text>
          </View>
        ) : (
          <MediaImage path={invoiceUri} label={label} style={s.thumbnail} />
        )}
        <View style={s.fill}>
          <Text style={s.invoiceLabel}>{label}</Text>
          {invoiceKind === 'image' && <Text style={s.about}>{t(lang, 'equipment.invoice_view')}</Text>}
        </View>
      </Press>
      <Dialog form="viewer" visible={open} label={label} onClose={() => setOpen(false)}>
        <MediaImage path={invoiceUri} label={label} resizeMode="contain" style={s.viewed} />
        <Text style={[s.cross, { top: insets.top + 14 }]}>✕</Text>
      </Dialog>
    </>
  );
}

/** Where the replica stands in the registry, with the one action that fits. */
function Status({ replica: { id, status }, isActive }: { replica: Marcadora; isActive: boolean }) {
  const lang = useLang();
  // busy disables the button while the write is under way, so a second press can't start another
  // setActive.
  const [busy, write] = useWriting('equipment.active');
  // The order of the checks matters. Status is settled before isActive is looked at, so a replica
  // that is still the active id while its transfer is pending shows the transfer and not the
  // active mark.
  if (status === 'transferred_out') return <Text style={s.stamp}>{t(lang, 'equipment.status_transferred')}</Text>;
  if (status === 'pending_transfer') return <Pending id={id} />;
  // Catches whatever is left besides 'active', so a status unknown to the checks above would also
  // read as archived.
  if (status !== 'active') return <Text style={s.stamp}>{t(lang, 'equipment.status_archived')}</Text>;
  if (isActive) {
    return (
      <View style={s.feeds}>
        <View style={[s.dot, s.round]} />
        <Text style={s.feedsLabel}>{t(lang, 'equipment.is_active')}</Text>
      </View>
    );
  }
  // Reached only by a replica with status 'active' that isn't the selected one. Once activeId in
  // the store equals this id, isActive turns true and the mark above replaces the button.
  return (
    <Button
      variant="outline"
      label={t(lang, 'equipment.make_active')}
      disabled={busy}
      onPress={() => write(() => setActive(id))}
    />
  );
}

/**
 * Opens the same TransferOut screen that starts a transfer, with the same id. It takes navigation
 * from the hook, as Status doesn't pass it down.
 */
function Pending({ id }: { id: string }) {
  const lang = useLang();
  const navigation = useNavigation();
  return (
    <View style={s.pending}>
      <View style={s.pendingHead}>
        <View style={[s.dot, s.round, s.amber]} />
        <Text style={s.pendingLabel}>{t(lang, 'equipment.status_pending')}</Text>
      </View>
      <Button
        size="sm"
        variant="neutral"
        label={t(lang, 'equipment.view_transfer')}
        onPress={() => navigation.navigate('TransferOut', { id })}
      />
    </View>
  );
}

/**
 * Archiving takes two presses: the first swaps the label for a question, and only its confirmation
 * runs archive. Cancelling goes back to the label without writing. The onArchived given by the
 * parent goes back only while the screen has focus, so a user who has moved on during the writes
 * doesn't lose the screen they are on.
 */
function Archive({ id, onArchived }: { id: string; onArchived: () => void }) {
  const lang = useLang();
  const [asking, setAsking] = useState(false);
  const label = t(lang, 'equipment.archive');
  const archive = async () => {
    // If this write fails, the steps below are skipped: the store isn't refreshed and the screen
    // stays open, with the rejection passed to Confirm.
    await setStatus(id, 'archived');
    // setStatus belongs to the repository and the list to the store, so the store has to read
    // again. Waiting for it means the list is up to date by the time the screen closes.
    await refresh();
    onArchived();
  };
  return (
    <View style={s.archiving}>
      {asking ? (
        <Confirm
          question={t(lang, 'equipment.archive_confirm')}
          label={label}
          logType="equipment.archive"
          onConfirm={archive}
          onCancel={() => setAsking(false)}
        />
      ) : (
        <Press accessibilityRole="button" style={s.archive} onPress={() => setAsking(true)}>
          <Text style={s.archiveLabel}>{label}</Text>
        </Press>
      )}
    </View>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  // Shared base of the invoice, pending and archive labels; each spreads it and adds its own
  // colour, so a change here reaches all three.
  const label = { fontFamily: font.display, fontSize: 14, letterSpacing: 1 };
  return {
    blank: { flex: 1, backgroundColor: color.bg },
    fill: { flex: 1, minWidth: 0 },
    edit: {
      paddingHorizontal: 11,
      paddingVertical: 7,
      borderWidth: 1,
      borderColor: alpha(color.green, 0.45),
      borderRadius: radius.sm,
    },
    editLabel: { ...textStyle.label, letterSpacing: 1, color: color.green },
    photo: { width: '100%', height: 180, marginBottom: 12, backgroundColor: color.panel2, borderRadius: radius.sm },
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      marginBottom: 10,
      paddingHorizontal: 14,
      paddingVertical: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    identity: { paddingVertical: 16 },
    kind: { width: 12, height: 12 },
    name: { ...textStyle.title, letterSpacing: 0.5, color: color.fg },
    about: { marginTop: 3, ...textStyle.label, color: color.dim },
    activeBadge: {
      paddingHorizontal: 7,
      paddingVertical: 3,
      ...textStyle.micro,
      fontWeight: '700',
      letterSpacing: 1,
      color: color.onGreen,
      backgroundColor: color.green,
      borderRadius: radius.xs,
    },

    invoice: { paddingVertical: 10 },
    invoiceLabel: { ...label, color: color.fg },
    thumbnail: { width: 40, height: 40, borderRadius: radius.xs },
    pdf: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderColor: color.amber },
    pdfText: { ...textStyle.label, fontWeight: '700', color: color.amber },
    viewed: { width: '94%', height: '80%' },
    cross: { position: 'absolute', right: 20, fontFamily: font.mono, fontSize: 22, color: '#ffffff' },

    stamp: {
      paddingVertical: 12,
      textAlign: 'center',
      fontFamily: font.stencil,
      fontSize: 14,
      letterSpacing: 3,
      color: color.dim,
      borderWidth: 1,
      borderStyle: 'dashed',
      borderColor: color.dim,
      borderRadius: radius.sm,
    },
    dot: { width: 7, height: 7, backgroundColor: color.green },
    round: { borderRadius: 4 },
    amber: { backgroundColor: color.amber },
    feeds: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 9, paddingVertical: 10 },
    feedsLabel: { ...textStyle.label, letterSpacing: 2, color: color.green },
    pending: {
      gap: 12,
      padding: 14,
      backgroundColor: alpha(color.amber, 0.08),
      borderWidth: 1,
      borderColor: color.amber,
      borderRadius: radius.sm,
    },
    pendingHead: { flexDirection: 'row', alignItems: 'center', gap: 9 },
    pendingLabel: { flexShrink: 1, ...label, color: color.amber },

    // As high with the question as without, or the answers would open below the edge of the screen.
    archiving: { minHeight: 128, marginTop: 6 },
    archive: { alignItems: 'center', paddingVertical: 14 },
    archiveLabel: { ...label, color: color.dangerInk },
  };
});
