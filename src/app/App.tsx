import './start/cryptoPolyfill';
import './start/wiring';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { enableFreeze } from 'react-native-screens';
import { AuthProvider, bootDuringSplash } from '#/account/session';
import { installChronoFileLog } from '#/chrono/acoustic/fileLog';
import { HalvorexAruco } from '#/chrono/vision/HalvorexAruco';
import { VisionHost } from '#/chrono/vision/VisionHost';
import { conf } from '#/core/conf';
import { installGlobalErrorHandler } from '#/core/diagnostics/log';
import { initTelemetryConsent } from '#/core/diagnostics/telemetryConsent';
import { lockAppPortrait } from '#/core/portrait';
import { installDrainDriver } from '#/games/outbox/outbox';
import { exposeToDriver } from '#/platform/system/testDriver';
import { AlertHost } from '#/platform/view/alert';
import { KeyboardProvider } from '#/platform/view/keyboardAware';
import { keepListsDrawing } from '#/platform/view/lists';
import { audio } from '#/sim/audio/bus';
import { bootLoadPacks } from '#/sim/packs/installed';
import { ThemeModeProvider } from '#/ui/themeMode';
import { Gate, ThemedStatusBar } from './start/Gate';
import { LogErrorBoundary } from './start/LogErrorBoundary';
import { OfflineBanner } from './start/OfflineBanner';
import { SplashScreen } from './start/SplashScreen';

enableFreeze(true);
keepListsDrawing();
exposeToDriver({ HalvorexAruco });

export function App() {
  const [ready, setReady] = useState(false);

  useEffect(() => {
    installGlobalErrorHandler();
    void lockAppPortrait();
    void initTelemetryConsent();
    installDrainDriver();
    void bootLoadPacks();
    audio.setMode();
    installChronoFileLog();
    bootDuringSplash();
    const timer = setTimeout(() => setReady(true), conf.ui.splashMinMs);
    return () => clearTimeout(timer);
  }, []);

  if (!ready) return <SplashScreen />;
  return (
    <LogErrorBoundary>
      <GestureHandlerRootView style={StyleSheet.absoluteFill}>
        <KeyboardProvider>
          <SafeAreaProvider>
            <ThemeModeProvider>
              <AuthProvider>
                <Gate />
                <OfflineBanner />
                <ThemedStatusBar />
                <AlertHost />
                <VisionHost />
              </AuthProvider>
            </ThemeModeProvider>
          </SafeAreaProvider>
        </KeyboardProvider>
      </GestureHandlerRootView>
    </LogErrorBoundary>
  );
}
