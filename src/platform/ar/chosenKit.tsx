/** Chooses the engine at every opening: Viro where ARCore and the camera can be had, and three.js otherwise. */
import { type ComponentType, createContext, use, useEffect, useEffectEvent, useState } from 'react';
import { arEngine } from '#/platform/ar/arEngine';
import { camera } from '#/platform/media/camera';
import { NothingToTrack, startMark } from './arCoreStart';
import type { NavigatorProps, SceneKit } from './contract';
import { threeKit } from './three/kit';

const KitContext = createContext(threeKit);

const loaded = new Set([threeKit]);
/** For an engine that loads after they were made. */
const registrations: ((kit: SceneKit) => void)[] = [];
/** Until the app restarts: nobody should wait for the same failure at every opening. */
let viroFailed = false;

function register(registration: (kit: SceneKit) => void): void {
  registrations.push(registration);
  loaded.forEach(registration);
}

async function mayUseCamera(): Promise<boolean> {
  const permission = await camera.permission();
  return (permission === 'askable' ? await camera.requestPermission() : permission) === 'granted';
}

async function bestKit(): Promise<SceneKit> {
  if (viroFailed) return threeKit;
  if (await startMark.wasLeft()) throw new Error('The app ended while ARCore started');
  if (!(await arEngine.isSupported()) || !(await mayUseCamera())) return threeKit;
  const { viroKit } = await import('./viro/kit');
  if (!loaded.has(viroKit)) for (const registration of registrations) registration(viroKit);
  loaded.add(viroKit);
  return viroKit;
}

function ArNavigator({ onFallback, ...props }: NavigatorProps) {
  const { active, onUnavailable } = props;
  const [kit, setKit] = useState<SceneKit>();
  // The last opening's engine stays mounted meanwhile, but must not report poses of a world that may be another.
  const [chosen, setChosen] = useState(false);

  function fallBack(error: unknown): void {
    viroFailed = !(error instanceof NothingToTrack);
    onFallback?.(error);
    setKit(threeKit);
    setChosen(true);
  }
  const onChoiceFailed = useEffectEvent(fallBack);
  useEffect(() => {
    if (!active) return setChosen(false);
    let wanted = true;
    bestKit().then(
      (best) => {
        if (!wanted) return;
        setKit(best);
        setChosen(true);
      },
      (error) => wanted && onChoiceFailed(error),
    );
    return () => {
      wanted = false;
    };
  }, [active]);

  if (!kit) return null;
  return (
    <KitContext value={kit}>
      <kit.ArNavigator
        {...props}
        active={active && chosen}
        onUnavailable={kit === threeKit ? onUnavailable : fallBack}
      />
    </KitContext>
  );
}

/** The component of that name of whichever engine the navigator above has chosen. */
function ofChosenKit(name: Extract<keyof SceneKit, `Ar${string}`>) {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each name, as the module loads
  return function Chosen(props: object) {
    const Component = use(KitContext)[name] as ComponentType;
    return <Component {...props} />;
  };
}

export const chosenKit: SceneKit = {
  ArNavigator,
  ArScene: ofChosenKit('ArScene'),
  ArNode: ofChosenKit('ArNode'),
  ArBox: ofChosenKit('ArBox'),
  ArQuad: ofChosenKit('ArQuad'),
  ArImage: ofChosenKit('ArImage'),
  ArSphere: ofChosenKit('ArSphere'),
  ArSpheres: ofChosenKit('ArSpheres'),
  ArPolylines: ofChosenKit('ArPolylines'),
  ArText: ofChosenKit('ArText'),
  ArModel: ofChosenKit('ArModel'),
  ArSky: ofChosenKit('ArSky'),
  ArAmbientLight: ofChosenKit('ArAmbientLight'),
  ArDirectionalLight: ofChosenKit('ArDirectionalLight'),
  ArPointLight: ofChosenKit('ArPointLight'),
  ArParticles: ofChosenKit('ArParticles'),
  ArPlaneSelector: ofChosenKit('ArPlaneSelector'),
  registerMaterials: (materials) => register((kit) => kit.registerMaterials(materials)),
  registerAnimations: (animations) => register((kit) => kit.registerAnimations(animations)),
  warm: threeKit.warm,
  forget(source) {
    for (const kit of loaded) kit.forget(source);
  },
};
