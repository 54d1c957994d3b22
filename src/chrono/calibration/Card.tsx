/*
 * Draws the frame that the calibration cards share: a head with title, help button and state, then
 * the caller's children and a help dialog. `kind` selects the title and also builds the
 * translation keys of the help, so a new kind needs an entry in `TITLES` and both help texts.
 * Whether a card counts as calibrated follows from `calibratedAt` alone. The button that starts a
 * calibration and the spacing of controls are shared from here too.
 */
import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { helpOn } from '#/i18n/extraWords';
import { t } from '#/i18n/t';
import { FitText } from '#/platform/view/fitText';
import { Button } from '#/ui/controls/Button';
import { Press } from '#/ui/controls/Press';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

/**
 * The keys are also the permitted values of `kind`, and `as const` keeps each translation key a
 * literal type instead of a plain string.
 */
const TITLES = {
  marcadora: 'tools.chrono_cal_card_marc',
  diana: 'tools.chrono_cal_card_diana',
  rangefinder: 'tools.chrono_rf_card',
  offset: 'tools.chrono_opt_card',
} as const;

interface Props {
  kind: keyof typeof TITLES;
  /** Undefined while it is not calibrated; empty where the time is not known. */
  calibratedAt: string | undefined;
  children: ReactNode;
}

/** One thing that can be calibrated, with its state and its help. */
export function Card({ kind, calibratedAt, children }: Props) {
  const lang = useLang();
  const [helping, setHelping] = useState(false);
  const title = t(lang, TITLES[kind]);
  // Compared with undefined, not tested for truth, because an empty string has to count as
  // calibrated.
  const ok = calibratedAt !== undefined;
  // Ten characters cut an ISO timestamp down to its date. An empty string stays empty when sliced,
  // and `||` then puts the dash in its place, which `??` would not do.
  const label = ok ? calibratedAt.slice(0, 10) || '—' : t(lang, 'tools.chrono_cal_uncal');
  return (
    <View role="group" aria-label={title} style={s.card}>
      <CardHead title={title} ok={ok} label={label} onHelp={() => setHelping(true)} />
      {children}
      <ToolModal
        visible={helping}
        title={t(lang, `tools.chrono_cardhelp_${kind}_title`)}
        onClose={() => setHelping(false)}
      >
        <Text style={s.helpText}>{t(lang, `tools.chrono_cardhelp_${kind}_body`)}</Text>
      </ToolModal>
    </View>
  );
}

/**
 * A long title shrinks and wraps to two lines, while the label keeps its width up to 40% of the
 * row. The automatic left margin of the state square pushes square and label to the right edge.
 */
function CardHead({ title, ok, label, onHelp }: { title: string; ok: boolean; label: string; onHelp: () => void }) {
  const lang = useLang();
  const { color } = tokens;
  return (
    <View style={s.head}>
      <FitText numberOfLines={2} style={s.title}>
        {title}
      </FitText>
      <Press
        reach={12}
        accessibilityRole="button"
        accessibilityLabel={helpOn(lang, title)}
        style={s.help}
        onPress={onHelp}
      >
        <Text style={s.helpMark}>?</Text>
      </Press>
      <View style={[s.state, { backgroundColor: ok ? color.green : color.amber }]} />
      <FitText style={[s.label, { color: ok ? color.dim : color.amber }]}>{label}</FitText>
    </View>
  );
}

export function CalibrateButton({
  again,
  disabled,
  onPress,
}: {
  /**
   * True once a calibration exists. The button then offers to repeat it and takes the outline
   * look, which leaves the primary look to what is still to be done.
   */
  again: boolean;
  disabled?: boolean;
  onPress: () => void;
}) {
  const lang = useLang();
  return (
    <Button
      size="sm"
      variant={again ? 'outline' : 'primary'}
      label={t(lang, again ? 'tools.chrono_cal_recal' : 'tools.chrono_cal_do')}
      disabled={disabled}
      style={cardStyle.control}
      onPress={onPress}
    />
  );
}

/**
 * The card has padding at the top and sides but none at the bottom, so this margin on its last
 * control is what closes it off.
 */
export const cardStyle = themed(() => ({ control: { marginBottom: 12 } }));

const s = themed(() => {
  const { color, radius } = tokens;
  return {
    card: {
      marginBottom: 12,
      paddingTop: 12,
      paddingHorizontal: 12,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.md,
    },
    head: { flexDirection: 'row', alignItems: 'center', gap: 6, marginBottom: 12 },
    title: { flexShrink: 1, ...textStyle.label, letterSpacing: 1, color: color.fg },
    help: {
      width: 18,
      height: 18,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: color.faint,
      borderRadius: radius.xs,
    },
    helpMark: { ...textStyle.label, color: color.green },
    state: { width: 8, height: 8, marginLeft: 'auto' },
    label: { flexShrink: 0, maxWidth: '40%', ...textStyle.caption },
    helpText: { ...textStyle.paragraph, lineHeight: 21, color: color.fg },
  };
});
