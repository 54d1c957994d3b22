import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigateTo } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useNotifications } from '#/notifications/inbox/NotificationsProvider';
import { useAnnouncements } from '#/notifications/news/AnnouncementsProvider';
import { resolveNotifRoute } from '#/notifications/routing';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { alertIndex, pageDots } from './alertPages';
import { type Aviso, fromAnnouncement, fromNotification, sortAvisos } from './avisos';
import { SwipeAvisoCard } from './SwipeAvisoCard';

/** The unread notifications and news, newest first. */
export function AlertCarousel() {
  const lang = useLang();
  const navigation = useNavigation();
  const inbox = useNotifications();
  const news = useAnnouncements();
  const [page, setPage] = useState(0);

  const alerts = sortAvisos([
    ...inbox.items.filter((item) => !item.read).map(fromNotification),
    ...news.items.filter((item) => !item.read).map((item) => fromAnnouncement(item, t(lang, 'notifs.tag_news'))),
  ]);
  const count = alerts.length;
  const index = alertIndex(page, count);
  const alert = alerts[index];
  if (!alert) return null;

  const open = ({ newsId, notifId }: Aviso) => {
    if (newsId !== null) return navigation.navigate('NewsDetail', { id: newsId });
    if (notifId !== null) void inbox.markRead(notifId);
    const item = inbox.items.find(({ id }) => id === notifId);
    const route = item && resolveNotifRoute(item);
    if (!route || !navigateTo(route.screen, route.params)) navigation.navigate('Notifications');
  };

  const { dots, rest } = pageDots(index, count);
  return (
    <View>
      <Press reach={8} accessibilityRole="link" style={styles.head} onPress={() => navigation.navigate('News')}>
        <Text style={styles.label}>
          {t(lang, 'notifs.avisos')}
          {count > 1 && ` · ${count}`}
        </Text>
        <Text style={styles.more}>{t(lang, 'notifs.news_title')} →</Text>
      </Press>
      <SwipeAvisoCard
        a={alert}
        pageable={count > 1}
        onPress={() => open(alert)}
        onSwipe={(direction) => setPage((current) => current - direction)}
      />
      {count > 1 && (
        <View style={styles.dots}>
          {dots.map((dot) => (
            <View key={dot} style={[styles.dot, dot === index && styles.lit]} />
          ))}
          {rest > 0 && <Text style={styles.rest}>+{rest}</Text>}
        </View>
      )}
    </View>
  );
}

const styles = themed(() => ({
  head: { flexDirection: 'row', justifyContent: 'space-between', marginBottom: 10 },
  label: { color: tokens.color.dim, ...textStyle.label, letterSpacing: 2 },
  more: { color: tokens.color.amber, ...textStyle.label, letterSpacing: 1 },
  dots: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6, marginTop: 10 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: tokens.color.faint },
  lit: { backgroundColor: tokens.color.green },
  rest: { color: tokens.color.dim, ...textStyle.caption },
}));
