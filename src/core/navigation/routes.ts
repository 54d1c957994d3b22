import {
  createNavigationContainerRef,
  type NavigationContainerRefWithCurrent,
  type NavigatorScreenParams,
} from '@react-navigation/native';
import { TABS } from './tabs';

type None = undefined;
type OfReplica = { id: string };

export type TabParams = Record<(typeof TABS)[number], None>;

/** What features pass along (a game, a roster, an invite) is theirs: the screen that receives it knows its type. */
export type StackParams = {
  Tabs: NavigatorScreenParams<TabParams> | undefined;
  Auth: None;
  UpdateRequired: None;
  About: None;
  GameDetail: { publicId?: string; public_id?: string; game?: object };
  SignupFlow: { game: object; reserve?: boolean };
  FieldDetail: { publicId: string };
  Notifications: None;
  News: None;
  NewsDetail: { id: string };
  Command: None;
  RosterBroadcast: { publicId: string; gameTitle: string; roster: readonly object[] };
  NotificationPrefs: None;
  ProfileComplete: None;
  Utilities: None;
  UtilityTool: { tool: string };
  PhoneMount: None;
  Equipment: None;
  Precision: None;
  Emergency: None;
  MarcadoraDetail: OfReplica;
  MarcadoraForm: Partial<OfReplica> | undefined;
  MarcadoraSetup: OfReplica;
  MarcadoraSight: OfReplica;
  MarcadoraAcoustic: OfReplica;
  MarcadoraHistory: OfReplica;
  ChronoLog: OfReplica;
  PrecisionLog: OfReplica;
  MaintenanceLog: OfReplica;
  BbTests: OfReplica;
  UsageLog: OfReplica;
  TransferOut: OfReplica;
  TransferIn: None;
  GroupGps: None;
  GroupConsent: { mode: 'create' | 'join'; name?: string; record?: boolean; invite?: object };
  GroupScan: None;
  GroupTracks: None;
  GroupTrackMap: { groupId: string; name: string };
  GroupLive: None;
};

export type RootParams = StackParams & TabParams;

declare global {
  namespace ReactNavigation {
    interface RootParamList extends StackParams {}
  }
}

type ParamsOf<Name extends keyof RootParams> = undefined extends RootParams[Name]
  ? [params?: RootParams[Name]]
  : [params: RootParams[Name]];

interface NavigationRef extends Omit<NavigationContainerRefWithCurrent<StackParams>, 'navigate'> {
  navigate<Name extends keyof RootParams>(name: Name, ...params: ParamsOf<Name>): void;
}

const container = createNavigationContainerRef<StackParams>();
const openRoute = container.navigate as (name: string, params?: object, options?: { pop?: boolean }) => void;
const isTab = (name: string) => (TABS as readonly string[]).includes(name);

function open(name: string, params?: object): void {
  // The stack knows the tabs only as screens inside `Tabs`, and would lay a second `Tabs` over the routes above it.
  if (isTab(name)) openRoute('Tabs', { screen: name }, { pop: true });
  else openRoute(name, params, { pop: name === 'Tabs' });
}

/** For code outside the screens. Attach it to the navigation container. */
export const navigationRef: NavigationRef = Object.assign(container, { navigate: open });

/** Opens a route whose name came from outside. False when there is no such route or the navigation is not ready. */
export function navigateTo(name: string, params?: object): boolean {
  if (!container.isReady()) return false;
  if (!isTab(name) && !container.getRootState()?.routeNames.includes(name as keyof StackParams)) return false;
  open(name, params);
  return true;
}
