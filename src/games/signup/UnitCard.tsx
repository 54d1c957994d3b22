import { useState } from 'react';
import { Image, ScrollView, StyleSheet, Text, View } from 'react-native';
import { FactRow } from '#/games/FactRow';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { FullscreenModel } from '#/ui/display/FullscreenModel';
import { ModelViewer } from '#/ui/display/ModelViewer';
import { IconOrbit3d } from '#/ui/icons';
import { textStyle } from '#/ui/textStyle';
import { alpha, darkColors, themed, tokens } from '#/ui/theme';
import type { RentalOption } from './rental';

/** A rental unit from close by: its model or picture, and its figures. */
export function UnitCard({ unit, lang, onClose }: { unit: RentalOption; lang: string; onClose: () => void }) {
  const [enlarged, setEnlarged] = useState<string | null>(null);
  const { name, brand, role, specs, model_url, photo } = unit;
  return (
    <>
      <Dialog visible form="card" closesOnBackdrop label={name} style={s.card} onClose={onClose}>
        <View style={s.picture}>
          {model_url ? (
            <>
              <ModelViewer url={model_url} style={StyleSheet.absoluteFill} />
              <Press accessibilityRole="button" style={s.enlarge} onPress={() => setEnlarged(model_url)}>
                <IconOrbit3d size={16} color={darkColors.green} />
                <Text style={s.enlargeText}>{t(lang, 'equipment.model_view_3d')}</Text>
              </Press>
            </>
          ) : photo ? (
            <Image source={{ uri: photo }} resizeMode="contain" style={StyleSheet.absoluteFill} />
          ) : (
            <Text aria-hidden style={s.placeholder}>
              ▦
            </Text>
          )}
        </View>
        <View>
          <Text style={s.name}>{name}</Text>
          {brand ? <Text style={s.brand}>{brand}</Text> : null}
        </View>
        {role && (
          <View style={s.role}>
            <View style={[s.seal, { backgroundColor: role.color ?? undefined }]} />
            <Text style={s.roleText}>{`${role.label} · ${role.name}`}</Text>
          </View>
        )}
        {specs.length > 0 && (
          <ScrollView style={s.specs}>
            {specs.map(({ l, v }) => (
              <FactRow key={l} label={l} value={v} />
            ))}
          </ScrollView>
        )}
        <Button label={t(lang, 'common.close')} variant="neutral" size="sm" onPress={onClose} />
      </Dialog>
      <FullscreenModel url={enlarged} visible={enlarged !== null} onClose={() => setEnlarged(null)} />
    </>
  );
}

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: { maxWidth: 420, maxHeight: '96%', gap: 12, padding: 14 },
    picture: {
      height: 180,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      backgroundColor: color.panel2,
      borderRadius: radius.sm,
    },
    // The viewer is black in both themes.
    enlarge: {
      position: 'absolute',
      right: 8,
      bottom: 8,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: 10,
      paddingVertical: 7,
      backgroundColor: alpha('#000000', 0.6),
      borderWidth: 1,
      borderColor: darkColors.border,
      borderRadius: radius.xs,
    },
    enlargeText: { ...textStyle.label, color: darkColors.green },
    placeholder: { fontSize: 48, color: color.faint },
    name: { ...textStyle.subtitle, fontWeight: '700', color: color.fg },
    brand: { marginTop: 2, ...textStyle.note, color: color.dim },
    role: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    seal: { width: 12, height: 12, borderWidth: 1, borderColor: color.border },
    roleText: { flex: 1, ...textStyle.note, color: color.fg },
    specs: { flexGrow: 0, maxHeight: 200 },
  };
});
