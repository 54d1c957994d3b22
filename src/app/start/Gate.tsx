import { NavigationContainer } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StatusBar } from 'react-native';
import { useSession } from '#/account/session';
import { RootNav } from '#/app/navigation/RootNav';
import { SafetyReminder } from '#/app/notices/SafetyReminder';
import { SatisfactionModal } from '#/app/notices/SatisfactionModal';
import { SimNotice } from '#/app/notices/SimNotice';
import { TelemetryConsentModal } from '#/app/notices/TelemetryConsentModal';
import { UntoldGroupEnd } from '#/app/notices/UntoldGroupEnd';
import { navigationRef } from '#/core/navigation/routes';
import { isStageOpen, onStageChange } from '#/core/navigation/stage';
import { NotificationsProvider } from '#/notifications/inbox/NotificationsProvider';
import { AnnouncementsProvider } from '#/notifications/news/AnnouncementsProvider';
import { PushHookup } from '#/notifications/push/PushHookup';
import { exposeToDriver } from '#/platform/system/testDriver';
import { followScreen } from '#/platform/view/screenFocus';
import { activeScheme, navTheme } from '#/ui/theme';
import { useThemeVersion } from '#/ui/themeMode';
import { BiometricOffer } from './BiometricOffer';
import { LanguageFirstRun } from './LanguageFirstRun';
import { SplashScreen } from './SplashScreen';

exposeToDriver({ navigationRef });

const follow = () => followScreen(isStageOpen() ? 'stage' : (navigationRef.getCurrentRoute()?.key ?? ''));
onStageChange(follow);

export function ThemedNavContainer({ children }: { children: ReactNode }) {
  useThemeVersion();
  return (
    <NavigationContainer
      ref={navigationRef}
      theme={navTheme}
      documentTitle={{ enabled: false }}
      onReady={follow}
      onStateChange={follow}
    >
      {children}
    </NavigationContainer>
  );
}

export function ThemedStatusBar() {
  useThemeVersion();
  return <StatusBar barStyle={activeScheme() === 'light' ? 'dark-content' : 'light-content'} />;
}

export function Gate() {
  const { status, user, needsLangChoice, bioOffer, resolveLangChoice } = useSession();
  if (status === 'loading') return <SplashScreen />;
  if (needsLangChoice) return <LanguageFirstRun onPick={resolveLangChoice} />;
  if (bioOffer) return <BiometricOffer />;
  return (
    <NotificationsProvider enabled={Boolean(user)}>
      <AnnouncementsProvider enabled={Boolean(user)}>
        <ThemedNavContainer>
          <RootNav />
        </ThemedNavContainer>
        <PushHookup />
        <UntoldGroupEnd />
        <TelemetryConsentModal />
        <SatisfactionModal />
        <SafetyReminder />
        <SimNotice />
      </AnnouncementsProvider>
    </NotificationsProvider>
  );
}
