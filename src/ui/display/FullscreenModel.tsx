/*
 * Shows a model in a full-screen dialog and asks for landscape while it is open. An effect takes
 * the lock and its cleanup goes back to portrait, so closing and unmounting are both covered.
 * `ModelViewer` does the drawing; a hint and a ✕ float over it, placed by the insets of the
 * dialog's own window.
 */
import { useEffect } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, useSafeAreaInsets } from 'react-native-safe-area-context';
import { lockAppPortrait } from '#/core/portrait';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { orientation } from '#/platform/view/orientation';
import { Press } from '#/ui/controls/Press';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
import { alpha, darkColors, radius } from '#/ui/theme';
import { ModelViewer } from './ModelViewer';

interface Props {
  /**
   * Null draws no dialog and takes no lock, even while `visible` is true.
   */
  url: string | null;
  visible: boolean;
  /** The back key calls it too. */
  onClose: () => void;
}

/** A model to turn and zoom on the whole screen, which lies on its side meanwhile. */
export function FullscreenModel({ url, visible, onClose }: Props) {
  const lang = useLang();

  // A new `url` while open runs the cleanup as well, so portrait is asked for and then landscape
  // again.
  useEffect(() => {
    if (!visible || !url) return;
    // Without `orientation` the whole chain is skipped. A refused lock is ignored, and the model
    // is shown unturned.
    orientation?.lockLandscape().catch(() => {});
    return () => void lockAppPortrait();
  }, [visible, url]);

  // It comes after the hooks, which must run in the same order on every render.
  if (!url) return null;
  return (
    <Dialog visible={visible} form="full" label={t(lang, 'equipment.model_view_3d')} style={s.black} onClose={onClose}>
      {/* The dialog is a window of its own, whose insets turn with it. */}
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <ModelViewer url={url} interactive style={StyleSheet.absoluteFill} />
        <Controls onClose={onClose} />
      </SafeAreaProvider>
    </Dialog>
  );
}

/**
 * A component of its own because `useSafeAreaInsets` reads the nearest provider above its caller:
 * from `FullscreenModel` it would miss the one inside the dialog. With a right inset of 44 the ✕
 * stands 58 from the edge.
 */
function Controls({ onClose }: Pick<Props, 'onClose'>) {
  const lang = useLang();
  const { top, right, bottom } = useSafeAreaInsets();
  return (
    <>
      <View style={[s.plate, s.hint, { bottom: bottom + 12 }]}>
        <Text style={s.hintText}>{t(lang, 'equipment.model_hint')}</Text>
      </View>
      <Press
        reach={12}
        accessibilityRole="button"
        accessibilityLabel={t(lang, 'common.close')}
        style={[s.plate, s.close, { top: top + 8, right: right + 14 }]}
        onPress={onClose}
      >
        <Text style={s.cross}>✕</Text>
      </Press>
    </>
  );
}

/**
 * Dark colours in either theme, as the ground is black. The hint lets touches through to the model
 * beneath.
 */
const s = StyleSheet.create({
  black: { backgroundColor: '#000000' },
  plate: {
    position: 'absolute',
    backgroundColor: alpha('#000000', 0.6),
    borderWidth: 1,
    borderColor: darkColors.borderSoft,
    borderRadius: radius.sm,
  },
  hint: { alignSelf: 'center', paddingHorizontal: 12, paddingVertical: 6, pointerEvents: 'none' },
  hintText: { ...textStyle.label, color: darkColors.dim },
  close: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  cross: { ...textStyle.subtitle, color: darkColors.fg },
});
