import {
  type ComponentType,
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { applyThemeMode, getThemeMode, loadThemeMode, saveThemeMode, type ThemeMode } from './theme';

interface ThemeModeState {
  mode: ThemeMode;
  /** Rises on every change, so that whatever reads it re-renders. */
  version: number;
  setMode: (mode: ThemeMode) => void;
}

const ThemeModeContext = createContext<ThemeModeState>({ mode: 'system', version: 0, setMode: () => {} });

export function ThemeModeProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState({ mode: getThemeMode(), version: 0 });
  const chosen = useRef(false);

  const show = useCallback((mode: ThemeMode) => setState(({ version }) => ({ mode, version: version + 1 })), []);
  const setMode = useCallback(
    (mode: ThemeMode) => {
      chosen.current = true;
      applyThemeMode(mode);
      show(mode);
      void saveThemeMode(mode);
    },
    [show],
  );

  useEffect(() => {
    void loadThemeMode().then((mode) => {
      // The user may have been faster than the storage.
      if (chosen.current) return;
      if (mode !== getThemeMode()) applyThemeMode(mode);
      show(mode);
    });
  }, [show]);

  const value = useMemo(() => ({ ...state, setMode }), [state, setMode]);
  return <ThemeModeContext.Provider value={value}>{children}</ThemeModeContext.Provider>;
}

export const useThemeMode = () => useContext(ThemeModeContext);

export const useThemeVersion = () => useThemeMode().version;

// biome-ignore lint/suspicious/noExplicitAny: any screen, whatever its props
type AnyComponent = ComponentType<any>;

const wrappers = new WeakMap<AnyComponent, AnyComponent>();

/** Re-renders a screen on every change of theme. The same component always gets the same wrapper. */
export function withTheme<Props extends object>(Screen: ComponentType<Props>): ComponentType<Props> {
  const known = wrappers.get(Screen);
  if (known) return known;
  const Themed = (props: Props) => {
    useThemeVersion();
    return <Screen {...props} />;
  };
  Themed.displayName = `withTheme(${Screen.displayName || Screen.name || 'Screen'})`;
  wrappers.set(Screen, Themed);
  return Themed;
}
