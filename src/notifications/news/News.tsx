/*
 * Lists the announcements from the shared context as rows that open the detail screen. Opening the
 * list asks for an unforced refresh, which does nothing while the last success is recent, whereas
 * the refresh handed to the list is forced. A tap passes on only the item's id; the detail screen
 * looks the item up in the same context and marks it read there.
 */
import { useNavigation } from '@react-navigation/native';
import { memo, useCallback, useEffect } from 'react';
import { Text, View } from 'react-native';
import { conf } from '#/core/conf';
import { useLang } from '#/i18n/current';
import { fmtDateTime } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { BarPage } from '#/notifications/BarPage';
import { MirrorList } from '#/notifications/MirrorList';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useAnnouncements } from './AnnouncementsProvider';
import type { Announcement } from './newsTable';

export function News() {
  const lang = useLang();
  const navigation = useNavigation();
  const { items, loading, failed, refresh } = useAnnouncements();

  // The void keeps the promise from being returned, since React expects an effect to return a
  // cleanup function or nothing.
  useEffect(() => void refresh(), [refresh]);

  // Stays the same function between renders, without which the memo on NewsRow would have no
  // effect.
  const open = useCallback((id: string) => navigation.navigate('NewsDetail', { id }), [navigation]);

  // The page counts as loading only while there is nothing to show, so stored items stay visible
  // during a refresh. As the items come newest first, the slice cuts off the oldest.
  return (
    <BarPage title={t(lang, 'notifs.news_title')} loading={loading && items.length === 0}>
      <MirrorList
        data={items.slice(0, conf.announcements.archiveMax)}
        renderItem={({ item }) => <NewsRow item={item} moreLabel={t(lang, 'notifs.news_more')} onOpen={open} />}
        emptyText={t(lang, 'notifs.news_empty')}
        failed={failed}
        refresh={() => refresh(true)}
      />
    </BarPage>
  );
}

interface RowProps {
  item: Announcement;
  moreLabel: string;
  onOpen: (id: string) => void;
}

/**
 * Takes the id through onOpen so that one callback serves all rows. Marking an item read replaces
 * only that item's object, so the other rows skip rendering; a refresh brings new objects and
 * renders them again.
 */
const NewsRow = memo(function NewsRow({ item, moreLabel, onOpen }: RowProps) {
  return (
    <Press accessibilityRole="button" style={[s.row, !item.read && s.unread]} onPress={() => onOpen(item.id)}>
      <View style={s.head}>
        <Text style={s.time}>{fmtDateTime(item.published_at, '')}</Text>
        {item.link && <Text style={s.more}>↗</Text>}
      </View>
      <Text style={s.title}>{item.title}</Text>
      <Text numberOfLines={3} style={s.body}>
        {item.body}
      </Text>
      <Text style={s.more}>{moreLabel} →</Text>
    </Press>
  );
});

/**
 * The unread style changes only the border colour. It relies on the border width from row and must
 * come after row in the style array to win.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    row: {
      gap: 6,
      padding: 14,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    unread: { borderColor: color.amber },
    head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    time: { ...textStyle.caption, color: color.dim },
    title: { ...textStyle.subtitle, fontWeight: '600', color: color.fg },
    body: { ...textStyle.note, lineHeight: 18, color: color.dim },
    more: { ...textStyle.detail, letterSpacing: 1, color: color.green },
  };
});
