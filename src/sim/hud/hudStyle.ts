import { alpha, darkColors, themed, tokens } from '#/ui/theme';

/** The scene does not follow the theme, and so neither do the instruments that are drawn straight on it. */
export const onScene = darkColors;

const FILL = { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 } as const;

/** Dragging the 3D view aims, so whatever is no control has to let touches through. */
export const hud = themed(() => {
  const { color, radius } = tokens;
  return {
    fill: FILL,
    /** Covers the screen; only its children take touches. */
    layer: { ...FILL, pointerEvents: 'box-none' },
    /** Stands where its style puts it; only its children take touches. */
    group: { position: 'absolute', pointerEvents: 'box-none' },
    /** A row across the screen that centres its children. */
    centred: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none' },
    inert: { pointerEvents: 'none' },
    panel: {
      backgroundColor: alpha(color.panel, 0.92),
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    /** For text that stands on the scene itself. */
    legible: { textShadowColor: onScene.bg, textShadowOffset: { width: 0, height: 0 }, textShadowRadius: 3 },
    off: { opacity: 0.4 },
  };
});
