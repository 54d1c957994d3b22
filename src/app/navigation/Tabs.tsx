import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Settings } from '#/account/profile/Settings';
import { Base } from '#/app/home/Base';
import type { TabParams } from '#/core/navigation/routes';
import { useLang } from '#/i18n/current';
import { type TextKey, t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { IconBase, IconCell, IconGear, IconIntel, IconMap } from '#/ui/icons';
import { covered } from '#/ui/page/covered';
import { withTabSwipe } from '#/ui/page/TabSwipe';
import { themed, tokens } from '#/ui/theme';
import { withTheme } from '#/ui/themeMode';
import { makeComingSoon } from './comingSoon';
import { serverScreen } from './serverScreen';

/** Without the safe area below it. */
export const TAB_BAR_HEIGHT = 62;

const TABS = [
  { name: 'Base', label: 'tabs.base', icon: IconBase, screen: Base },
  {
    name: 'Map',
    label: 'tabs.map',
    icon: IconMap,
    screen: makeComingSoon('screens.map_title', 'screens.map_sub', IconMap),
  },
  {
    name: 'Intel',
    label: 'tabs.intel',
    icon: IconIntel,
    screen: makeComingSoon('screens.intel_title', 'screens.intel_sub', IconIntel),
  },
  { name: 'Games', label: 'tabs.games', icon: IconCell, screen: serverScreen('Games') },
  { name: 'Settings', label: 'tabs.settings', icon: IconGear, screen: Settings },
] as const satisfies readonly { name: keyof TabParams; label: TextKey; icon: unknown; screen: unknown }[];

const Tab = createBottomTabNavigator<TabParams>();

/** In a browser, a tab that was left stays behind the one in front. */
function TabScene({ children }: { children: ReactNode }) {
  return (
    <View style={StyleSheet.absoluteFill} {...covered(!useIsFocused())}>
      {children}
    </View>
  );
}

export function Tabs() {
  const lang = useLang();
  const { bottom } = useSafeAreaInsets();
  return (
    <Tab.Navigator
      screenLayout={({ children }) => <TabScene>{children}</TabScene>}
      screenOptions={{
        headerShown: false,
        animation: 'none',
        freezeOnBlur: true,
        tabBarActiveTintColor: tokens.color.green,
        tabBarInactiveTintColor: tokens.color.faint,
        tabBarStyle: {
          height: TAB_BAR_HEIGHT + bottom,
          backgroundColor: tokens.color.bg,
          borderTopWidth: 1,
          borderTopColor: tokens.color.borderSoft,
        },
        tabBarLabelPosition: 'below-icon',
      }}
    >
      {TABS.map(({ name, label, icon: Icon, screen }) => (
        <Tab.Screen
          key={name}
          name={name}
          component={withTheme(withTabSwipe(screen))}
          options={{
            tabBarLabel: ({ color }) => (
              <View style={s.labelRoom}>
                <FitText style={[s.label, { color }]}>{t(lang, label)}</FitText>
              </View>
            ),
            tabBarAccessibilityLabel: t(lang, label),
            tabBarIcon: ({ color }) => <Icon color={color} size={20} />,
          }}
        />
      ))}
    </Tab.Navigator>
  );
}

const s = themed(() => ({
  // On a narrow phone a long name needs the tab's own padding.
  labelRoom: { alignSelf: 'stretch', marginHorizontal: -4 },
  label: { textAlign: 'center', fontFamily: tokens.font.mono, fontSize: 8, letterSpacing: 1 },
}));
