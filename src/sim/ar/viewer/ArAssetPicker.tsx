import { useCallback, useEffect, useState } from 'react';
import { Image, Text, View } from 'react-native';
import { logError } from '#/core/diagnostics/log';
import { type ArAsset, arAssets } from '#/sim/registry/arAssets';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { OpsLoader } from '#/ui/display/OpsLoader';
import { Screen } from '#/ui/page/Screen';
import { textStyle } from '#/ui/textStyle';
import { darkColors, themed, tokens } from '#/ui/theme';
import { openArAsset } from './controller';

function metaLine({ category, animations, sound_url }: ArAsset): string {
  const parts = [category?.toUpperCase() || '—', animations > 0 && `▶ ${animations}`];
  return [...parts, sound_url ? '♪ LOOP' : '· SIN SONIDO'].filter(Boolean).join('  ');
}

function AssetRow({ asset }: { asset: ArAsset }) {
  return (
    <Press accessibilityRole="button" style={s.row} onPress={() => openArAsset(asset)}>
      <View style={s.thumbnail}>
        {asset.poster_url ? (
          <Image source={{ uri: asset.poster_url }} resizeMode="cover" style={s.poster} />
        ) : (
          <Text style={s.noPoster}>3D</Text>
        )}
      </View>
      <View style={s.texts}>
        <Text numberOfLines={1} style={s.name}>
          {asset.name.toUpperCase()}
        </Text>
        <Text numberOfLines={1} style={s.meta}>
          {metaLine(asset)}
        </Text>
      </View>
      <Text style={s.chevron}>›</Text>
    </Press>
  );
}

function Catalogue() {
  const [assets, setAssets] = useState<ArAsset[] | 'loading' | 'error'>('loading');
  const load = useCallback(async () => {
    setAssets('loading');
    try {
      setAssets(await arAssets(true));
    } catch (error) {
      logError('arpicker.load', error);
      setAssets('error');
    }
  }, []);
  useEffect(() => void load(), [load]);

  if (Array.isArray(assets) && assets.length > 0) {
    return assets.map((asset) => <AssetRow key={asset.key} asset={asset} />);
  }
  return (
    <View style={s.centre}>
      {assets === 'loading' && <OpsLoader size={40} />}
      {assets === 'error' && (
        <>
          <Text style={s.notice}>NO SE PUDO CARGAR EL CATÁLOGO</Text>
          <Button label="REINTENTAR" variant="outline" size="sm" onPress={load} />
        </>
      )}
      {Array.isArray(assets) && <Text style={s.notice}>SIN ASSETS EN EL CATÁLOGO</Text>}
    </View>
  );
}

/** The server's models, each a tap away from the viewer. No route leads here. */
export function ArAssetPicker() {
  return (
    <Screen title="ASSETS 3D" subtitle="Probar en RA">
      <Catalogue />
    </Screen>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    centre: { alignItems: 'center', gap: 16, paddingVertical: 64 },
    notice: { ...textStyle.data, color: color.dim, textAlign: 'center' },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingVertical: 10,
      borderBottomWidth: 1,
      borderBottomColor: color.borderSoft,
    },
    thumbnail: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: darkColors.panel,
      borderRadius: radius.sm,
    },
    poster: { width: 56, height: 56 },
    noPoster: { ...textStyle.heading, color: darkColors.dim },
    texts: { flex: 1, gap: 3 },
    name: { ...textStyle.item, color: color.fg },
    // On a single line a browser would close up the double spaces.
    meta: { ...textStyle.label, color: color.dim, whiteSpace: 'pre' },
    chevron: { ...textStyle.headline, color: color.dim },
  };
});
