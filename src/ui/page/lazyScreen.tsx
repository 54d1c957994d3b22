import { type ComponentType, useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { themed, tokens } from '#/ui/theme';

/**
 * A screen whose code a browser fetches when it is first opened. Without a connection it offers another try, where
 * React's own `lazy` would bring the whole app down.
 */
export function lazyScreen<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  let loaded: ComponentType<Props> | null = null;

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each screen, while the module loads
  return function LazyScreen(props: Props) {
    const lang = useLang();
    const [Screen, setScreen] = useState(() => loaded);
    const [failed, setFailed] = useState(false);

    const fetch = useCallback(async () => {
      setFailed(false);
      try {
        loaded = await load();
        setScreen(() => loaded);
      } catch {
        setFailed(true);
      }
    }, []);
    useEffect(() => {
      if (!loaded) void fetch();
    }, [fetch]);

    if (Screen) return <Screen {...props} />;
    return (
      <View style={s.wait}>
        {failed ? (
          <Button label={t(lang, 'common.retry')} variant="outline" onPress={fetch} />
        ) : (
          <OpsLoader label={t(lang, 'common.loading')} />
        )}
      </View>
    );
  };
}

const s = themed(() => ({
  wait: { flex: 1, minHeight: 200, alignItems: 'center', justifyContent: 'center', backgroundColor: tokens.color.bg },
}));
