import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { ScrollView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Path } from 'react-native-svg';
import { badges } from '#/core/navigation/badges';
import { navigationRef } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Press } from '#/ui/controls/Press';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

const NEWSPAPER = 'M4 5h13v14H6a2 2 0 0 1-2-2zM17 9h3v8a2 2 0 0 1-2 2h-2M7 8.5h7M7 12h3M7 15.5h3M12.5 12H14v3.5h-1.5z';
const BELL = 'M6 17V11a6 6 0 0 1 12 0v6l1.5 1.5h-15zM12 5V3M10 21h4';

interface Props {
  title?: string;
  subtitle?: string;
  /** Stands before the titles: the way back, on a screen of the stack. */
  before?: ReactNode;
  /** Centred on the screen, in place of the titles. */
  center?: ReactNode;
  /** Takes the free width of the header, in place of `center` and the titles. */
  lead?: ReactNode;
  action?: ReactNode;
  scroll?: boolean;
  children?: ReactNode;
}

/** The frame of the tab screens: a header that ends in the news and the notifications. */
export function Screen({ title, subtitle, before, center, lead, action, scroll = true, children }: Props) {
  const lang = useLang();
  const insets = useSafeAreaInsets();
  const unread = badges.use();
  const { color } = tokens;
  const centred = !lead && !!center;

  return (
    <View style={[s.root, { paddingTop: insets.top }]}>
      <View style={s.header}>
        {before ? <View style={s.before}>{before}</View> : null}
        {lead ? (
          <View style={s.lead}>{lead}</View>
        ) : centred ? (
          <View style={s.center}>{center}</View>
        ) : (
          <View style={s.lead}>
            {title ? (
              <FitText accessibilityRole="header" style={s.title}>
                {title}
              </FitText>
            ) : null}
            {subtitle ? <FitText style={s.subtitle}>{subtitle}</FitText> : null}
          </View>
        )}
        <View style={[s.actions, centred && s.actionsOver]}>
          {action}
          <Unread
            name={t(lang, 'notifs.news_title')}
            drawing={NEWSPAPER}
            count={unread.news}
            badgeColor={color.amber}
            onPress={() => navigationRef.navigate('News')}
          />
          <Unread
            name={t(lang, 'notifs.title')}
            drawing={BELL}
            count={unread.notifications}
            badgeColor={color.green}
            onPress={() => navigationRef.navigate('Notifications')}
          />
        </View>
      </View>
      {scroll ? (
        <ScrollView
          showsVerticalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={s.body}
          contentContainerStyle={s.scrolled}
        >
          {children}
        </ScrollView>
      ) : (
        <View style={[s.body, s.inset]}>{children}</View>
      )}
    </View>
  );
}

interface UnreadProps {
  name: string;
  drawing: string;
  count: number;
  badgeColor: string;
  onPress: () => void;
}

function Unread({ name, drawing, count, badgeColor, onPress }: UnreadProps) {
  const shown = count > 99 ? '99+' : String(count);
  return (
    <Press
      reach={10}
      accessibilityRole="button"
      accessibilityLabel={count > 0 ? `${name}, ${shown}` : name}
      onPress={onPress}
    >
      <Svg width={24} height={24} viewBox="0 0 24 24" fill="none">
        <Path d={drawing} stroke={tokens.color.green} strokeWidth={1.6} strokeLinecap="round" strokeLinejoin="round" />
      </Svg>
      {count > 0 && (
        <View style={[s.badge, { backgroundColor: badgeColor }]}>
          <Text style={s.badgeText}>{shown}</Text>
        </View>
      )}
    </Press>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    root: { flex: 1, backgroundColor: color.bg },
    header: { flexDirection: 'row', alignItems: 'center', gap: 16, paddingHorizontal: 16, paddingVertical: 12 },
    before: { marginRight: -8, zIndex: 1 },
    lead: { flex: 1, minWidth: 0 },
    center: { flex: 1, alignItems: 'center' },
    title: { ...textStyle.title, color: color.fg },
    subtitle: { marginTop: 2, ...textStyle.caption, color: color.dim },
    actions: { flexDirection: 'row', alignItems: 'center', gap: 16 },
    // Closer together, so that three icons fit beside the home screen's emblem on the narrowest phones.
    actionsOver: { position: 'absolute', right: 16, top: 12, bottom: 12, gap: 10 },
    badge: {
      position: 'absolute',
      top: -6,
      left: 13,
      minWidth: 16,
      height: 16,
      paddingHorizontal: 4,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.pill,
    },
    badgeText: { ...textStyle.micro, lineHeight: 12, fontWeight: '700', color: color.bg },
    body: { flex: 1 },
    inset: { paddingHorizontal: 16 },
    scrolled: { paddingHorizontal: 16, paddingBottom: 24 },
  };
});
