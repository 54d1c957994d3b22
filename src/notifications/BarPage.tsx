import { useNavigation } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { BackButton } from '#/ui/controls/BackButton';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

interface Props {
  title: string;
  action?: ReactNode;
  /** Shows a loader in place of the content. */
  loading?: boolean;
  children: ReactNode;
}

/** The frame of the inbox, the news and the preferences: a low bar with the title in its middle. */
export function BarPage({ title, action, loading = false, children }: Props) {
  const lang = useLang();
  const navigation = useNavigation();
  const { top } = useSafeAreaInsets();
  return (
    <View style={[s.page, { paddingTop: top }]}>
      <View style={s.bar}>
        <View style={s.side}>
          <BackButton onPress={() => navigation.goBack()} />
        </View>
        <FitText accessibilityRole="header" style={s.title}>
          {title}
        </FitText>
        <View style={[s.side, !!action && s.end]}>{action}</View>
      </View>
      {loading ? (
        <View style={s.middle}>
          <OpsLoader size={48} label={t(lang, 'common.loading')} />
        </View>
      ) : (
        children
      )}
    </View>
  );
}

const s = themed(() => ({
  page: { flex: 1, backgroundColor: tokens.color.bg },
  bar: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderBottomColor: tokens.color.borderSoft,
  },
  side: { flex: 1, minWidth: 22 },
  end: { minWidth: 92, alignItems: 'flex-end' },
  title: { flexShrink: 1, ...textStyle.heading, letterSpacing: 1, color: tokens.color.fg },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
}));
