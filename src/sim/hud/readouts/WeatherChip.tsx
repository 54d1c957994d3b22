import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useLang, useUnits } from '#/i18n/current';
import { useWind } from '#/sim/engine/field/wind';
import { hud, onScene } from '#/sim/hud/hudStyle';
import { LAYER } from '#/sim/hud/layers';
import { useWeather } from '#/sim/hud/weather';
import { IconPin } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed } from '#/ui/theme';
import { weatherText } from './texts';

export function WeatherChip({ scope = false }: { scope?: boolean }) {
  const lang = useLang();
  const units = useUnits();
  const { top, bottom } = useSafeAreaInsets();
  const { data } = useWeather();
  const { enabled, source } = useWind();
  const text = data && enabled && source === 'real' ? weatherText(lang, data, units) : '';
  if (!text) return null;

  const place = scope ? ({ top: top + 8, alignSelf: 'center' } as const) : { bottom: bottom + 112, left: 12 };
  return (
    <View style={[hud.panel, s.chip, place, data?.stale && s.stale]}>
      <IconPin color={onScene.green} size={11} />
      <Text numberOfLines={1} style={[s.text, hud.legible]}>
        {text}
      </Text>
    </View>
  );
}

const s = themed(() => ({
  chip: {
    position: 'absolute',
    zIndex: LAYER.weather,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    paddingVertical: 4,
    backgroundColor: alpha(onScene.panel, 0.7),
    pointerEvents: 'none',
  },
  stale: { opacity: 0.55 },
  text: { ...textStyle.label, color: onScene.green },
}));
