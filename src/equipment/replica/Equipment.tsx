/*
 * Shows the replicas in the store as rows, followed by the archived ones in a section of their
 * own. The two groups come from different places: the main rows and the active id from
 * useEquipment, the archived rows from a separate read through useReloadable. Each time the screen
 * gains focus, pending transfers are reconciled, and a change makes the archived rows load again.
 * A row leads to the detail screen, the plus sign to the form without an id, and the last link to
 * the incoming transfer.
 */
import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { brandAndKind, replicaName } from '#/equipment/registry/labels';
import { listArchived, type Marcadora } from '#/equipment/registry/repository';
import { reconcilePendingTransfers, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { LinkRow } from '#/ui/controls/LinkRow';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { IconMarker } from '#/ui/icons';
import { Page } from '#/ui/page/Page';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { MediaImage } from './MediaImage';

/**
 * One array at module level, so the starting value given to useReloadable is the same object on
 * every render; an inline [] would be a new one each time.
 */
const NONE: Marcadora[] = [];

export function Equipment() {
  const lang = useLang();
  const navigation = useNavigation();
  const { loaded, available, list, activeId } = useEquipment();
  const { data: archived, reload } = useReloadable(listArchived, NONE);
  // useFocusEffect runs its callback again whenever the function changes while the screen has
  // focus. Without useCallback each render would start another reconciliation.
  useFocusEffect(
    useCallback(() => {
      reconcilePendingTransfers().then(
        // A replica that was claimed goes on in the archived section.
        (changed) => {
          // The archived rows are a local copy that the store doesn't hold, so they have to be
          // read again here after a change.
          if (changed) void reload();
        },
        (error) => logError('equipment.reconcile', error),
      );
    }, [reload]),
  );

  // With available false the crash note appears whether or not there are rows. The empty text
  // needs available true and a list of length 0, so the two never show together. The archived
  // header needs at least one archived row.
  return (
    <Page
      title={t(lang, 'equipment.title')}
      subtitle={t(lang, 'equipment.subtitle')}
      loading={!loaded}
      action={
        <Press
          reach={10}
          accessibilityRole="button"
          accessibilityLabel={t(lang, 'equipment.new_title')}
          style={s.add}
          onPress={() => navigation.navigate('MarcadoraForm')}
        >
          <Text style={s.addSign}>+</Text>
        </Press>
      }
    >
      {list.map((replica) => (
        <Row key={replica.id} replica={replica} activeId={activeId} />
      ))}
      {/* An empty list would read as if everything were lost. */}
      {!available && (
        <Text style={s.note}>
          {t(lang, 'common.crash_title')}. {t(lang, 'common.crash_hint')}
        </Text>
      )}
      {available && list.length === 0 && <Text style={s.note}>{t(lang, 'equipment.empty')}</Text>}
      <LinkRow
        variant="add"
        label={t(lang, 'equipment.receive_entry')}
        left={<IconMarker size={20} color={tokens.color.green} />}
        onPress={() => navigation.navigate('TransferIn')}
      />
      {archived.length > 0 && (
        <>
          <SectionHeader label={t(lang, 'equipment.archived_section')} />
          {archived.map((replica) => (
            <Row key={replica.id} replica={replica} activeId={activeId} dimmed />
          ))}
        </>
      )}
    </Page>
  );
}

/**
 * activeId is null when no replica is selected, and then no row matches it. Leaving out dimmed
 * means false.
 */
interface RowProps {
  replica: Marcadora;
  activeId: string | null;
  dimmed?: boolean;
}

/**
 * The marker on the left is the photo if there is one. Otherwise it is a small square: the dim
 * colour for an archived row, else the colour of the kind.
 */
function Row({ replica, activeId, dimmed = false }: RowProps) {
  const lang = useLang();
  const navigation = useNavigation();
  const { color } = tokens;
  const { id, name, brand, kind, status, photoUri } = replica;
  // A kind other than 'primary' takes the second colour, so there is no third case to draw.
  const kindColor = kind === 'primary' ? color.green : color.bravo;
  return (
    <LinkRow
      variant="record"
      label={replicaName(lang, name)}
      summary={brandAndKind(lang, brand, kind)}
      left={
        photoUri ? (
          <MediaImage path={photoUri} label={t(lang, 'equipment.photo')} style={s.photo} />
        ) : (
          <View style={[s.kind, { backgroundColor: dimmed ? color.dim : kindColor }]} />
        )
      }
      right={<Badge status={status} isActive={id === activeId} />}
      dimmed={dimmed}
      onPress={() => navigation.navigate('MarcadoraDetail', { id })}
    />
  );
}

/**
 * Gives at most one badge. An active replica that isn't the selected one gets none, and neither
 * does an archived one, since its status matches no branch.
 */
function Badge({ status, isActive }: { status: Marcadora['status']; isActive: boolean }) {
  const lang = useLang();
  // Both conditions count: a replica whose id is still the active one but whose status is
  // 'pending_transfer' falls through to the pending badge. The second style in the array overrides
  // the colours of s.badge.
  if (status === 'active' && isActive) {
    return <Text style={[s.badge, s.badgeActive]}>{t(lang, 'equipment.active_badge')}</Text>;
  }
  if (status === 'pending_transfer') {
    return <Text style={[s.badge, s.badgePending]}>{t(lang, 'equipment.badge_pending')}</Text>;
  }
  return status === 'transferred_out' ? <Text style={s.badge}>{t(lang, 'equipment.badge_transferred')}</Text> : null;
}

/**
 * tokens is read inside the callback, so the colours are those it holds when themed runs the
 * function.
 */
const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    add: {
      width: 38,
      height: 38,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: alpha(color.green, 0.06),
      borderWidth: 1,
      borderColor: color.green,
      borderRadius: radius.sm,
    },
    addSign: { fontFamily: font.mono, fontSize: 22, lineHeight: 26, color: color.green },
    note: { marginTop: 28, marginBottom: 32, textAlign: 'center', ...textStyle.note, lineHeight: 19, color: color.dim },
    photo: { width: 34, height: 34, borderRadius: radius.xs },
    kind: { width: 10, height: 10, marginHorizontal: 12 },
    badge: {
      paddingHorizontal: 7,
      paddingVertical: 3,
      ...textStyle.micro,
      letterSpacing: 1,
      color: color.dim,
      borderWidth: 1,
      borderColor: color.dim,
      borderRadius: radius.xs,
    },
    badgeActive: { fontWeight: '700', color: color.onGreen, backgroundColor: color.green, borderColor: color.green },
    badgePending: { color: color.amber, borderColor: color.amber },
  };
});
