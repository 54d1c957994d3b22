import { type ComponentType, useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { themed, tokens } from '#/ui/theme';

export interface WaitingProps {
  failed: boolean;
  retry(): void;
}

function LoaderOrRetry({ failed, retry }: WaitingProps) {
  const lang = useLang();
  return (
    <View style={s.wait}>
      {failed ? (
        <Button label={t(lang, 'common.retry')} variant="outline" onPress={retry} />
      ) : (
        <OpsLoader label={t(lang, 'common.loading')} />
      )}
    </View>
  );
}

/**
 * A screen whose code a browser fetches when it is first opened. Without a connection it offers another try, where
 * React's own `lazy` would bring the whole app down.
 */
export function lazyScreen<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  Waiting: ComponentType<WaitingProps> = LoaderOrRetry,
): ComponentType<Props> {
  let loaded: ComponentType<Props> | null = null;

  return function LazyScreen(props: Props) {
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

    return Screen ? <Screen {...props} /> : <Waiting failed={failed} retry={fetch} />;
  };
}

const s = themed(() => ({
  wait: { flex: 1, minHeight: 200, alignItems: 'center', justifyContent: 'center', backgroundColor: tokens.color.bg },
}));
