import { createStackNavigator, type StackCardInterpolationProps } from '@react-navigation/stack';
import type { ComponentType } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { UpdateRequired } from '#/app/about/UpdateRequired';
import type { StackParams } from '#/core/navigation/routes';
import { useStageOpen } from '#/core/navigation/stage';
import { Equipment } from '#/equipment/replica/Equipment';
import { ARTestOverlay } from '#/sim/ar/ARTestOverlay';
import { Emergency } from '#/tools/emergency/Emergency';
import { Utilities } from '#/tools/Utilities';
import { covered } from '#/ui/page/covered';
import { lazyScreen } from '#/ui/page/lazyScreen';
import { withTheme } from '#/ui/themeMode';
import { ExitConfirm } from './ExitConfirm';
import { serverScreen } from './serverScreen';
import { Tabs } from './Tabs';
import { UtilityTool } from './UtilityTool';

// biome-ignore lint/suspicious/noExplicitAny: each screen takes the parameters of its own route
type RouteScreen = ComponentType<any>;

const groupScreen = (name: keyof typeof import('#/grouptrack/screens') & keyof StackParams) =>
  lazyScreen(async (): Promise<RouteScreen> => (await import('#/grouptrack/screens'))[name]);

const replicaScreen = (name: keyof typeof import('#/equipment/screens')) =>
  lazyScreen(async (): Promise<RouteScreen> => (await import('#/equipment/screens'))[name]);

const ROUTES: Record<keyof StackParams, RouteScreen> = {
  Tabs,
  Auth: lazyScreen(async () => (await import('./accountForms')).AuthFlow),
  UpdateRequired,
  About: lazyScreen(async () => (await import('#/app/about/About')).About),
  GameDetail: serverScreen('GameDetail'),
  SignupFlow: serverScreen('SignupFlow'),
  FieldDetail: serverScreen('FieldDetail'),
  Notifications: serverScreen('Notifications'),
  News: serverScreen('News'),
  NewsDetail: serverScreen('NewsDetail'),
  Command: serverScreen('Command'),
  RosterBroadcast: serverScreen('RosterBroadcast'),
  NotificationPrefs: serverScreen('NotificationPrefs'),
  ProfileComplete: lazyScreen(async () => (await import('./accountForms')).ProfileComplete),
  Utilities,
  UtilityTool,
  PhoneMount: replicaScreen('PhoneMount'),
  Equipment,
  Precision: lazyScreen(async () => (await import('#/precision/Precision')).Precision),
  Emergency,
  MarcadoraDetail: replicaScreen('MarcadoraDetail'),
  MarcadoraForm: replicaScreen('MarcadoraForm'),
  MarcadoraSetup: replicaScreen('MarcadoraSetup'),
  MarcadoraSight: replicaScreen('MarcadoraSight'),
  MarcadoraAcoustic: replicaScreen('MarcadoraAcoustic'),
  MarcadoraHistory: replicaScreen('MarcadoraHistory'),
  ChronoLog: replicaScreen('ChronoLog'),
  PrecisionLog: replicaScreen('PrecisionLog'),
  MaintenanceLog: replicaScreen('MaintenanceLog'),
  BbTests: replicaScreen('BbTests'),
  UsageLog: replicaScreen('UsageLog'),
  TransferOut: replicaScreen('TransferOut'),
  TransferIn: replicaScreen('TransferIn'),
  GroupGps: groupScreen('GroupGps'),
  GroupConsent: groupScreen('GroupConsent'),
  GroupScan: groupScreen('GroupScan'),
  GroupTracks: groupScreen('GroupTracks'),
  GroupTrackMap: groupScreen('GroupTrackMap'),
  GroupLive: groupScreen('GroupLive'),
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
      <View style={StyleSheet.absoluteFill} {...covered(useStageOpen())}>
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
      </View>
      <ARTestOverlay />
      <ExitConfirm />
    </View>
  );
}
