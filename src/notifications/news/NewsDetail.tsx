/*
 * Shows one announcement in full and marks it read once it is on screen. The route carries only an
 * id, and the item comes from the shared context, so a refresh that changes or removes the
 * announcement shows here too. If the id is not in the list, a short notice takes the article's
 * place.
 */
import type { StackScreenProps } from '@react-navigation/stack';
import { useEffect } from 'react';
import { ScrollView, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { logError } from '#/core/diagnostics/log';
import type { StackParams } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { fmtDateTime } from '#/i18n/dates';
import { t } from '#/i18n/t';
import { BarPage } from '#/notifications/BarPage';
import { links } from '#/platform/sharing/links';
import { Button } from '#/ui/controls/Button';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { useAnnouncements } from './AnnouncementsProvider';
import type { Announcement } from './newsTable';

export function NewsDetail({ route }: StackScreenProps<StackParams, 'NewsDetail'>) {
  const lang = useLang();
  const { items, markRead } = useAnnouncements();
  // Both ids are strings, as the API schema turns numeric ids into text; a number in the route
  // would match nothing.
  const article = items.find(({ id }) => id === route.params.id);

  // Runs again when the article changes, so one that arrives after the screen has opened is marked
  // as well. Marking puts a new object with read set into the context, and the next run then stops
  // at the check.
  useEffect(() => {
    if (article && !article.read) void markRead(article.id);
  }, [article, markRead]);

  return (
    <BarPage title={t(lang, 'notifs.news_title')}>
      {article ? <Article {...article} /> : <Text style={s.gone}>{t(lang, 'notifs.news_gone')}</Text>}
    </BarPage>
  );
}

function Article({ published_at, title, body, link }: Announcement) {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  // The bottom padding replaces the 16 from content on that side only: with an inset of 34 it is
  // 58. An empty link label falls back to the translated text, which is why the label uses || and
  // not ??.
  return (
    <ScrollView contentContainerStyle={[s.content, { paddingBottom: bottom + 24 }]}>
      <Text style={s.time}>{fmtDateTime(published_at, '')}</Text>
      <Text accessibilityRole="header" style={s.title}>
        {title}
      </Text>
      <Text style={s.body}>{body}</Text>
      {link && (
        <Button
          variant="outline"
          size="sm"
          label={`${link.label || t(lang, 'notifs.news_open_link')} ↗`}
          style={s.link}
          onPress={() => links.open(link.url).catch((error) => logError('news.open_link', error))}
        />
      )}
    </ScrollView>
  );
}

const s = themed(() => ({
  content: { padding: 16, gap: 12 },
  time: { ...textStyle.label, color: tokens.color.dim },
  title: { ...textStyle.headline, fontWeight: '600', lineHeight: 28, color: tokens.color.fg },
  body: { ...textStyle.paragraph, lineHeight: 22, color: tokens.color.fg },
  link: { marginTop: 10 },
  gone: { marginTop: 48, marginHorizontal: 16, textAlign: 'center', ...textStyle.paragraph, color: tokens.color.dim },
}));
