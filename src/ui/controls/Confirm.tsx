/*
 * Asks the user to confirm a step, with a cross to cancel beside a wide button that goes ahead.
 * Pressing the latter hands onConfirm to the writing hook, which runs it under logType and reports
 * back whether it is busy. Neither answer removes the question from the screen; that is up to the
 * caller. The cancel button is exported for use elsewhere too.
 */
import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { useWriting } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { Press } from './Press';

interface Props {
  question: string;
  label: string;
  /** A rejection is logged under it and told to the user. */
  logType: string;
  /**
   * Must return the promise of its work, or a failure would not reach the hook.
   */
  onConfirm: () => Promise<unknown>;
  onCancel: () => void;
}

/** Stands where something is about to be given up. */
export function Confirm({ question, label, logType, onConfirm, onCancel }: Props) {
  // While busy, the confirming button is disabled and paled, which keeps a second press from
  // running onConfirm again. Cancelling stays possible.
  const [busy, write] = useWriting(logType);
  return (
    <View style={s.box}>
      <Text style={s.question}>{question}</Text>
      <View style={s.answers}>
        <CancelButton onPress={onCancel} />
        <Press
          accessibilityRole="button"
          disabled={busy}
          style={[s.yes, busy && s.off]}
          onPress={() => write(onConfirm)}
        >
          <Text style={s.yesLabel}>{label}</Text>
        </Press>
      </View>
    </View>
  );
}

/**
 * The cross says nothing to a screen reader, hence the translated label.
 */
export function CancelButton({ onPress }: { onPress: () => void }) {
  const lang = useLang();
  return (
    <Press accessibilityRole="button" accessibilityLabel={t(lang, 'common.cancel')} style={s.cancel} onPress={onPress}>
      <Text style={s.cross}>✕</Text>
    </Press>
  );
}

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    box: {
      gap: 14,
      padding: 14,
      backgroundColor: alpha(color.danger, 0.06),
      borderWidth: 1,
      borderColor: alpha(color.danger, 0.5),
      borderRadius: radius.sm,
    },
    question: { ...textStyle.note, lineHeight: 19, color: color.fg },
    answers: { flexDirection: 'row', gap: 10 },
    cancel: {
      width: 52,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: color.border,
      borderRadius: radius.sm,
    },
    cross: { ...textStyle.input, color: color.dim },
    yes: { flex: 1, alignItems: 'center', paddingVertical: 13, backgroundColor: color.danger, borderRadius: radius.sm },
    yesLabel: {
      paddingHorizontal: 8,
      textAlign: 'center',
      fontFamily: font.display,
      fontSize: 14,
      fontWeight: '700',
      letterSpacing: 1,
      color: color.onFill,
    },
    off: { opacity: 0.5 },
  };
});
