import { memo, useCallback, useEffect } from 'react';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { navigateTo } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { fmtDateTime } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { notifSeverityColor, notifTypeTag } from '#/notifications/alerts/avisos';
import { BarPage } from '#/notifications/BarPage';
import { MirrorList } from '#/notifications/MirrorList';
import { resolveNotifRoute } from '#/notifications/routing';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import type { InboxNotification } from './inboxTable';
import { useNotifications } from './NotificationsProvider';

export function Notifications() {
  const lang = useLang();
  const { items, loading, failed, olderFailed, hasMoreBefore, refresh, loadOlder, markRead, markAllRead } =
    useNotifications();

  useEffect(() => void refresh(), [refresh]);

  const open = useCallback(
    (item: InboxNotification) => {
      if (!item.read) void markRead(item.id);
      const route = resolveNotifRoute(item);
      if (route) navigateTo(route.screen, route.params);
    },
    [markRead],
  );

  async function catchUp() {
    await Promise.all([refresh(), olderFailed && loadOlder()]);
  }

  return (
    <BarPage
      title={t(lang, 'notifs.title')}
      loading={loading && items.length === 0}
      action={
        <Press reach={8} accessibilityRole="button" style={s.action} onPress={markAllRead}>
          <Text style={s.markAll}>{t(lang, 'notifs.mark_all')}</Text>
        </Press>
      }
    >
      <MirrorList
        data={items}
        renderItem={({ item }) => <NotifRow item={item} onPress={open} />}
        emptyText={t(lang, 'notifs.empty')}
        failed={failed || olderFailed}
        refresh={catchUp}
        onEndReached={() => hasMoreBefore && void loadOlder()}
        onEndReachedThreshold={conf.notifications.loadOlderThreshold}
      />
    </BarPage>
  );
}

interface RowProps {
  item: InboxNotification;
  onPress: (item: InboxNotification) => void;
}

const NotifRow = memo(function NotifRow({ item, onPress }: RowProps) {
  const accent = notifSeverityColor(item.severity);
  return (
    <Press accessibilityRole="button" style={[s.row, !item.read && s.unread]} onPress={() => onPress(item)}>
      <View style={[s.marker, !item.read && { backgroundColor: accent }]} />
      <View style={s.column}>
        <View style={s.head}>
          <Text numberOfLines={1} style={[s.tag, { color: accent }]}>
            {notifTypeTag(item.type)}
          </Text>
          <Text style={s.time}>{fmtDateTime(item.created_at, '')}</Text>
        </View>
        <Text style={s.title}>{item.title}</Text>
        {item.body ? <Text style={s.body}>{item.body}</Text> : null}
      </View>
    </Press>
  );
});

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    action: { maxWidth: '100%' },
    markAll: { textAlign: 'right', ...textStyle.label, color: color.green },
    row: {
      flexDirection: 'row',
      gap: 10,
      padding: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    unread: { borderColor: color.faint },
    marker: { width: 8, height: 8, marginTop: 2, backgroundColor: color.borderSoft },
    column: { flex: 1, gap: 4 },
    head: { flexDirection: 'row', gap: 8 },
    tag: { flex: 1, ...textStyle.caption, fontWeight: '700', letterSpacing: 2 },
    time: { ...textStyle.caption, color: color.dim },
    title: { ...textStyle.item, fontWeight: '600', color: color.fg },
    body: { ...textStyle.note, lineHeight: 18, color: color.dim },
  };
});
