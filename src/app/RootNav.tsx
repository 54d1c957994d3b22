import { createStackNavigator, type StackCardInterpolationProps } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { StackParams } from '#/core/navigation';
import { BbTests } from '#/equipment/BbTests';
import { ChronoLog } from '#/equipment/ChronoLog';
import { Equipment } from '#/equipment/Equipment';
import { MaintenanceLog } from '#/equipment/MaintenanceLog';
import { MarcadoraAcoustic } from '#/equipment/MarcadoraAcoustic';
import { MarcadoraDetail } from '#/equipment/MarcadoraDetail';
import { MarcadoraForm } from '#/equipment/MarcadoraForm';
import { MarcadoraHistory } from '#/equipment/MarcadoraHistory';
import { MarcadoraSetup } from '#/equipment/MarcadoraSetup';
import { MarcadoraSight } from '#/equipment/MarcadoraSight';
import { PhoneMount } from '#/equipment/PhoneMount';
import { PrecisionLog } from '#/equipment/PrecisionLog';
import { TransferIn } from '#/equipment/TransferIn';
import { TransferOut } from '#/equipment/TransferOut';
import { UsageLog } from '#/equipment/UsageLog';
import { ARTestOverlay } from '#/sim/ARTestOverlay';
import { Emergency } from '#/tools/Emergency';
import { Utilities } from '#/tools/Utilities';
import { UtilityTool } from '#/tools/UtilityTool';
import { IconCell, IconIntel, IconMap, IconTarget } from '#/ui/icons';
import { lazyScreen } from '#/ui/lazyScreen';
import { withTheme } from '#/ui/themeMode';
import { About } from './About';
import { comingSoonRoute } from './comingSoon';
import { ExitConfirm } from './ExitConfirm';
import { Tabs } from './Tabs';
import { UpdateRequired } from './UpdateRequired';

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the parameters of its own route
type RouteScreen = ComponentType<any>;

const mission = comingSoonRoute('games.title', IconCell);
const inbox = comingSoonRoute('notifs.title', IconIntel);
const news = comingSoonRoute('notifs.news_title', IconIntel);
const groupGps = comingSoonRoute('grouptrack.title', IconMap);

const ROUTES: Record<keyof StackParams, RouteScreen> = {
  Tabs,
  Auth: lazyScreen(async () => (await import('./accountForms')).AuthFlow),
  UpdateRequired,
  About,
  GameDetail: mission,
  SignupFlow: mission,
  FieldDetail: mission,
  Notifications: inbox,
  News: news,
  NewsDetail: news,
  Command: mission,
  RosterBroadcast: mission,
  NotificationPrefs: inbox,
  ProfileComplete: lazyScreen(async () => (await import('./accountForms')).ProfileComplete),
  Utilities,
  UtilityTool,
  PhoneMount,
  Equipment,
  Precision: comingSoonRoute('precision.title', IconTarget),
  Emergency,
  MarcadoraDetail,
  MarcadoraForm,
  MarcadoraSetup,
  MarcadoraSight,
  MarcadoraAcoustic,
  MarcadoraHistory,
  ChronoLog,
  PrecisionLog,
  MaintenanceLog,
  BbTests,
  UsageLog,
  TransferOut,
  TransferIn,
  GroupGps: groupGps,
  GroupConsent: groupGps,
  GroupScan: groupGps,
  GroupTracks: groupGps,
  GroupTrackMap: groupGps,
  GroupLive: groupGps,
};

/** A sideways drag on these belongs to what they show: a map, a model, the tabs. */
const NO_SWIPE_BACK: readonly string[] = ['Tabs', 'PhoneMount', 'GroupTrackMap', 'GroupLive'];

const Stack = createStackNavigator<StackParams>();

const slideFromRight = ({ current, layouts }: StackCardInterpolationProps) => ({
  cardStyle: {
    transform: [
      { translateX: current.progress.interpolate({ inputRange: [0, 1], outputRange: [layouts.screen.width, 0] }) },
    ],
  },
});

export function RootNav() {
  const { width } = useWindowDimensions();
  return (
    <View style={StyleSheet.absoluteFill}>
      <Stack.Navigator
        initialRouteName="Tabs"
        screenOptions={{
          headerShown: false,
          freezeOnBlur: true,
          // In a browser a card is only as high as its content unless told otherwise.
          cardStyle: { flex: 1 },
          gestureResponseDistance: width,
          cardStyleInterpolator: slideFromRight,
        }}
      >
        {(Object.keys(ROUTES) as (keyof StackParams)[]).map((name) => (
          <Stack.Screen
            key={name}
            name={name}
            component={withTheme(ROUTES[name])}
            options={{ gestureEnabled: !NO_SWIPE_BACK.includes(name) }}
          />
        ))}
      </Stack.Navigator>
      <ARTestOverlay />
      <ExitConfirm />
    </View>
  );
}
