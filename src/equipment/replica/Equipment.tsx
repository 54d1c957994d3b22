import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback } from 'react';
import { Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { brandAndKind, replicaName } from '#/equipment/registry/labels';
import { listArchived, type Marcadora } from '#/equipment/registry/repository';
import { reconcilePendingTransfers, useEquipment } from '#/equipment/registry/store';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Press } from '#/ui/controls/Press';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { useReloadable } from '#/ui/hooks/useReloadable';
import { IconMarker } from '#/ui/icons';
import { Page } from '#/ui/page/Page';
import { alpha, themed, tokens } from '#/ui/theme';
import { MediaImage } from './MediaImage';

const NONE: Marcadora[] = [];

export function Equipment() {
  const lang = useLang();
  const navigation = useNavigation();
  const { loaded, available, list, activeId } = useEquipment();
  const { data: archived, reload } = useReloadable(listArchived, NONE);
  useFocusEffect(
    useCallback(() => {
      reconcilePendingTransfers().then(
        // A replica that was claimed goes on in the archived section.
        (changed) => {
          if (changed) void reload();
        },
        (error) => logError('equipment.reconcile', error),
      );
    }, [reload]),
  );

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
      <Press accessibilityRole="button" style={s.receive} onPress={() => navigation.navigate('TransferIn')}>
        <IconMarker size={20} color={tokens.color.green} />
        <Text style={s.receiveLabel}>{t(lang, 'equipment.receive_entry')}</Text>
        <Text style={s.chevron}>›</Text>
      </Press>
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

interface RowProps {
  replica: Marcadora;
  activeId: string | null;
  dimmed?: boolean;
}

function Row({ replica, activeId, dimmed = false }: RowProps) {
  const lang = useLang();
  const navigation = useNavigation();
  const { color } = tokens;
  const { id, name, brand, kind, status, photoUri } = replica;
  const kindColor = kind === 'primary' ? color.green : color.bravo;
  return (
    <Press
      accessibilityRole="button"
      style={[s.row, dimmed && s.dimmed]}
      onPress={() => navigation.navigate('MarcadoraDetail', { id })}
    >
      {photoUri ? (
        <MediaImage path={photoUri} label={t(lang, 'equipment.photo')} style={s.photo} />
      ) : (
        <View style={[s.kind, { backgroundColor: dimmed ? color.dim : kindColor }]} />
      )}
      <View style={s.texts}>
        <Text numberOfLines={1} style={[s.name, dimmed && { color: color.dim }]}>
          {replicaName(lang, name)}
        </Text>
        <Text numberOfLines={1} style={s.about}>
          {brandAndKind(lang, brand, kind)}
        </Text>
      </View>
      {id === activeId && status === 'active' ? (
        <Text style={[s.badge, s.badgeActive]}>{t(lang, 'equipment.active_badge')}</Text>
      ) : status === 'pending_transfer' ? (
        <Text style={[s.badge, s.badgePending]}>{t(lang, 'equipment.badge_pending')}</Text>
      ) : status === 'transferred_out' ? (
        <Text style={s.badge}>{t(lang, 'equipment.badge_transferred')}</Text>
      ) : null}
      <Text style={s.chevron}>›</Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  const row = {
    flexDirection: 'row' as const,
    alignItems: 'center' as const,
    gap: 12,
    marginBottom: 10,
    minHeight: 62,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
  };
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
    note: {
      marginTop: 28,
      marginBottom: 32,
      textAlign: 'center',
      fontFamily: font.body,
      fontSize: 13,
      lineHeight: 19,
      color: color.dim,
    },
    row: { ...row, backgroundColor: color.panel, borderColor: color.borderSoft },
    dimmed: { opacity: 0.6 },
    photo: { width: 34, height: 34, borderRadius: radius.xs },
    kind: { width: 10, height: 10, marginHorizontal: 12 },
    texts: { flex: 1, minWidth: 0 },
    name: { fontFamily: font.display, fontSize: 16, letterSpacing: 0.5, color: color.fg },
    about: { marginTop: 3, fontFamily: font.mono, fontSize: 11, color: color.dim },
    badge: {
      paddingHorizontal: 7,
      paddingVertical: 3,
      fontFamily: font.mono,
      fontSize: 9,
      letterSpacing: 1,
      color: color.dim,
      borderWidth: 1,
      borderColor: color.dim,
      borderRadius: radius.xs,
    },
    badgeActive: { fontWeight: '700', color: color.onGreen, backgroundColor: color.green, borderColor: color.green },
    badgePending: { color: color.amber, borderColor: color.amber },
    chevron: { fontFamily: font.display, fontSize: 20, color: color.dim },
    receive: { ...row, marginTop: 6, borderStyle: 'dashed', borderColor: alpha(color.green, 0.6) },
    receiveLabel: { flex: 1, fontFamily: font.displaySemi, fontSize: 14, letterSpacing: 0.5, color: color.green },
  };
});
