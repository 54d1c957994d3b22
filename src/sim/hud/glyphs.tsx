import { circle, Icon, type IconProps } from '#/ui/icons';

// Signs that many fonts lack.

/** ⤒ */
export const GlyphTiltUp = (props: IconProps) => <Icon {...props} box={24} line="M5 3.5h14M12 21V8M7 13l5-5 5 5" />;

/** ⤓ */
export const GlyphTiltDown = (props: IconProps) => <Icon {...props} box={24} line="M5 20.5h14M12 3v13M7 11l5 5 5-5" />;

/** ⟲ */
export const GlyphTurnLeft = (props: IconProps) => (
  <Icon {...props} box={24} line="M4.4 15.8A8.6 8.6 0 1 0 4 9M3.8 3.6V9h5.4" />
);

/** ◎ */
export const GlyphBullseye = (props: IconProps) => (
  <Icon {...props} box={24} line={`${circle(12, 12, 9)}${circle(12, 12, 4.4)}`} />
);

/** ⌖ */
export const GlyphCrosshair = (props: IconProps) => (
  <Icon {...props} box={24} line={`${circle(12, 12, 6.5)}M12 1.5v21M1.5 12h21`} />
);

/** ⚿ */
export const GlyphKey = (props: IconProps) => (
  <Icon {...props} box={24} line={`M3 3h18v18H3z${circle(12, 9, 2.6)}M12 11.6V18M12 15.6h2.6`} />
);

const ARROWS = {
  up: 'M12 20V4M6 10l6-6 6 6',
  down: 'M12 4v16M6 14l6 6 6-6',
  left: 'M20 12H4M10 6l-6 6 6 6',
  right: 'M4 12h16M14 6l6 6-6 6',
};

export const GlyphArrow = ({ to, ...props }: IconProps & { to: keyof typeof ARROWS }) => (
  <Icon {...props} box={24} line={ARROWS[to]} />
);
