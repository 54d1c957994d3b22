import { isArrayBuffer, isNativeError } from 'node:util/types';
import vm from 'node:vm';
import { AR_SCENE, arCoreModules, arViewConfig, track } from './arCore';
import { CAMERA_VIEW, getViewConfig } from './camera';
import { deviceEvents } from './deviceEvents';
import { GL_VIEW, glContext } from './gl';
import { answering, NativeObject, nativeModules, SCREEN, type Surroundings } from './nativeModules';
import { audioEngine } from './speaker';
import { runPage } from './webView';

/** A native view, as React Native's renderer asks for it. */
export interface View {
  tag: number;
  name: string;
  props: Record<string, unknown>;
  children: View[];
  /** By this the renderer knows where an event comes from. */
  handle: object;
  /** By this the worklets know a native object, which they don't try to copy. */
  REANIMATED_MAGIC_KEY: true;
}

interface Task {
  work: unknown;
}

/** What the app offers to the native side. */
interface Callable {
  runApplication(name: string, start: object): void;
  emit(event: string, payload?: object): void;
}

interface RejectionTracker {
  onUnhandled(id: number, reason: unknown): void;
}

type Dispatch = (handle: object, event: string, payload: object) => void;
type Measured = (...frame: number[]) => void;

const WHOLE_SCREEN = [0, 0, SCREEN.width, SCREEN.height];
/** The state of a screen that no other one covers. */
const ON_TOP = 2;
/** What `console.error` logs with. */
const ERROR = 3;
/** What Node's engine has, or a later one will, and the phone's lacks. */
const NOT_IN_HERMES = [
  'console',
  'SharedArrayBuffer',
  'Atomics',
  'WebAssembly',
  'FinalizationRegistry',
  'Array.prototype.toSorted',
  'Object.groupBy',
];

function* visible(views: View[], coveredToo = true): Generator<View> {
  for (const view of views) {
    if (view.name === 'RNSScreen' && view.props.activityState !== ON_TOP) continue;
    if (view.props.display === 'none') continue;
    if (!coveredToo && view.props.importantForAccessibility === 'no-hide-descendants') continue;
    yield view;
    yield* visible(view.children, coveredToo);
  }
}

function* all(views: View[]): Generator<View> {
  for (const view of views) {
    yield view;
    yield* all(view.children);
  }
}

/** What a screen reader would say. */
export const nameOf = ({ props, children }: View): string =>
  String(props.accessibilityLabel ?? props.text ?? children.map(nameOf).join(''));

/** Runs an Android bundle on React Native's own renderer. Only what lies below JavaScript is simulated. */
export function startPhone(bundle: string, surroundings: Surroundings, onError: (text: string) => void) {
  // Like the phone's engine, a new realm has the language and nothing that Node adds to it.
  const realm = vm.createContext({});
  const runtime = vm.runInContext('globalThis', realm);
  for (const name of NOT_IN_HERMES) vm.runInContext(`delete ${name}`, realm);
  const language = Object.getOwnPropertyNames(runtime);
  // The worklets refuse plain objects of another realm.
  const parse = vm.runInContext('JSON.parse', realm);
  const inRealm = (data: object) => parse(JSON.stringify(data));
  // What fails on the native side is an error to the app as well.
  const { Error: RealmError } = runtime;
  Object.defineProperty(RealmError, Symbol.hasInstance, {
    value(this: unknown, error: unknown) {
      return this === RealmError ? isNativeError(error) : Function.prototype[Symbol.hasInstance].call(this, error);
    },
  });
  // And the bytes of a file are a buffer.
  Object.defineProperty(runtime.ArrayBuffer, Symbol.hasInstance, { value: isArrayBuffer });

  let dispatch: Dispatch = () => {};
  const emit = (view: View, event: string, payload = {}) =>
    dispatch(view.handle, event, inRealm({ target: view.tag, ...payload }));

  let root = 1;
  let screen: View[] = [];
  const placed = new Set<number>();
  const pages = new Map<number, (text: string) => void>();
  /** Only pages that draw nothing can run here. */
  function loadPage(view: View): void {
    const { html } = view.props.newSource as { html?: string };
    if (!html?.includes('OffscreenCanvas')) return;
    pages.set(
      view.tag,
      runPage(html, (data) => setTimeout(emit, 0, view, 'topMessage', { data })),
    );
  }

  function createSurface(view: View): void {
    runtime.__EXGLContexts = { [view.tag]: glContext(SCREEN.width * SCREEN.scale, SCREEN.height * SCREEN.scale) };
    emit(view, 'topSurfaceCreate', { exglCtxId: view.tag });
  }

  const isShown = (view: View) => [...visible(screen)].some(({ tag }) => tag === view.tag);

  function show(views: View[]): void {
    screen = views;
    const frame = { x: 0, y: 0, width: SCREEN.width, height: SCREEN.height };
    const insets = { top: 24, right: 0, bottom: 24, left: 0 };
    for (const view of visible(views)) {
      if (placed.has(view.tag)) continue;
      placed.add(view.tag);
      if (view.props.onLayout) setTimeout(emit, 0, view, 'topLayout', { layout: frame });
      if (view.name === CAMERA_VIEW) setTimeout(emit, 0, view, 'topCameraReady');
      if (view.name === GL_VIEW) setTimeout(createSurface, 0, view);
      if (view.name === AR_SCENE)
        void track(
          (event, payload) => emit(view, event, payload),
          () => isShown(view),
        );
      if (view.name === 'RNCWebView') loadPage(view);
      if (view.name === 'RNCSafeAreaProvider') setTimeout(emit, 0, view, 'topInsetsChange', { frame, insets });
    }
  }

  const copy = (view: View, props: object | null, children: View[]): View => ({
    ...view,
    props: { ...view.props, ...props },
    children,
  });
  const renderer = {
    unstable_DefaultEventPriority: 16,
    unstable_DiscreteEventPriority: 1,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 0,
    unstable_getCurrentEventPriority: () => 16,
    registerEventHandler: (handler: Dispatch) => {
      dispatch = handler;
    },
    createNode: (tag: number, name: string, _root: number, props: View['props'] | null, handle: object): View => ({
      tag,
      name,
      props: props ?? {},
      children: [],
      handle,
      REANIMATED_MAGIC_KEY: true,
    }),
    cloneNode: (view: View) => copy(view, null, view.children),
    cloneNodeWithNewProps: (view: View, props: object) => copy(view, props, view.children),
    cloneNodeWithNewChildren: (view: View, children: View[] = []) => copy(view, null, children),
    cloneNodeWithNewChildrenAndProps: (view: View, children: View[] | object, props: object) =>
      Array.isArray(children) ? copy(view, props, children) : copy(view, children, []),
    appendChild: (view: View, child: View) => {
      view.children.push(child);
      return view;
    },
    dispatchCommand: (view: View, command: string, [text]: string[]) =>
      command === 'postMessage' && pages.get(view.tag)?.(text),
    createChildSet: () => [],
    appendChildToSet: (set: View[], child: View) => void set.push(child),
    completeRoot: (of: number, views: View[]) => of === root && show(views),
    measure: (_view: View, done: Measured) => done(...WHOLE_SCREEN, 0, 0),
    measureInWindow: (_view: View, done: Measured) => done(...WHOLE_SCREEN),
  };

  const scheduler = {
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_now: () => performance.now(),
    unstable_shouldYield: () => false,
    unstable_requestPaint() {},
    unstable_scheduleCallback(_priority: number, work: unknown): Task {
      const task = { work };
      const run = () => {
        // What is left to do comes back as a function.
        if (typeof task.work === 'function') task.work = task.work(false);
        if (typeof task.work === 'function') setImmediate(run);
      };
      setImmediate(run);
      return task;
    },
    unstable_cancelCallback: (task: Task) => {
      task.work = null;
    },
  };

  const modules = nativeModules(surroundings);
  const callables: Record<string, () => Callable> = {};
  const driver: Record<string, unknown> = {};
  let rejectionTracker: RejectionTracker | undefined;
  const emptyObjects = () => () => inRealm({});
  Object.assign(runtime, {
    global: runtime,
    ...audioEngine,
    halvorexDriver: driver,
    HermesInternal: {
      hasPromise: () => true,
      enablePromiseRejectionTracker: (tracker: RejectionTracker) => {
        rejectionTracker = tracker;
      },
    },
    TextEncoder,
    atob,
    setTimeout,
    clearTimeout,
    setInterval,
    clearInterval,
    btoa,
    requestAnimationFrame: (draw: (now: number) => void) => setTimeout(() => draw(performance.now()), 16),
    cancelAnimationFrame: clearTimeout,
    nativeLoggingHook: (text: string, severity: number) => severity >= ERROR && onError(text),
    nativeFabricUIManager: answering(renderer, () => () => undefined),
    nativeRuntimeScheduler: scheduler,
    nativeModuleProxy: arCoreModules(surroundings.storage),
    __turboModuleProxy: modules.reactNative,
    // Worklets never run: shared values keep what they start with.
    __workletsModuleProxy: answering({ synchronizableGetBlocking: () => false }, emptyObjects),
    __reanimatedModuleProxy: answering(
      {
        getSettledUpdates: () => [],
        getStaticFeatureFlag: (flag: string) => flag === 'USE_SYNCHRONIZABLE_FOR_MUTABLES',
      },
      emptyObjects,
    ),
    RN$Bridgeless: true,
    RN$registerCallableModule: (name: string, module: () => Callable) => {
      callables[name] = module;
    },
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: arViewConfig,
    expo: {
      EventEmitter: NativeObject,
      NativeModule: NativeObject,
      SharedObject: NativeObject,
      SharedRef: NativeObject,
      getViewConfig,
      modules: answering({}, modules.expo),
    },
  });

  // The language's own names are parameters because looking them up in the realm takes forty times as long.
  vm.compileFunction(bundle, language, { parsingContext: realm, filename: 'bundle.js' }).apply(
    runtime,
    language.map((name) => runtime[name]),
  );

  deviceEvents.emit = (name, payload) => callables.RCTDeviceEventEmitter().emit(name, inRealm(payload));

  const topModal = () => [...visible(screen)].findLast(({ name }) => name === 'RCTModalHostView');
  const reachable = () => [...visible([topModal() ?? screen].flat(), false)];
  return {
    /** What the app hands to `exposeToDriver`. */
    driver,
    /** Opens the app, or opens it anew after a crash. */
    openApp() {
      root += 10;
      callables.AppRegistry().runApplication('main', { rootTag: root, initialProps: {}, fabric: true });
    },
    /** What can be pressed, text fields included. */
    buttons: () => reachable().filter(({ props }) => props.onClick),
    press(view: View, text = '5') {
      emit(view, 'topClick');
      if (view.name.endsWith('TextInput')) emit(view, 'topChange', { text, eventCount: 1 });
    },
    async longPress(view: View) {
      const touch = { identifier: 0, target: view.tag, pageX: 1, pageY: 1, timestamp: Date.now() };
      emit(view, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
      await new Promise((resolve) => setTimeout(resolve, 700));
      emit(view, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
    },
    /** Every view, those that are hidden too. */
    views: () => [...all(screen)],
    emit,
    /** All that is written on the screen. */
    text: () =>
      reachable()
        .map(({ props }) => props.text ?? '')
        .join(' '),
    /** As the engine tells of an error that nobody caught, and of a promise that nobody waited for. */
    throwUncaught: (error: Error) => runtime.ErrorUtils.reportFatalError(error),
    rejectUnhandled: (error: Error) => rejectionTracker?.onUnhandled(0, error),
    isModalOpen: () => topModal() !== undefined,
    pressBack() {
      const modal = topModal();
      if (modal) emit(modal, 'topRequestClose');
      else callables.RCTDeviceEventEmitter().emit('hardwareBackPress');
    },
  };
}
