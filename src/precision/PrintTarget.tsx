import { useState } from 'react';
import { Text } from 'react-native';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { useOneAtATime } from '#/ui/hooks/useWriting';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { shareTargetPdf } from './sheet/targetSheet';

export function PrintTarget({ lang }: { lang: string }) {
  const [busy, run] = useOneAtATime();
  const [failed, setFailed] = useState(false);

  async function printTarget() {
    setFailed(false);
    const { ok } = await shareTargetPdf(
      t(lang, 'precision.target_print_note'),
      t(lang, 'precision.target_print_title'),
    );
    setFailed(!ok);
  }

  return (
    <>
      <Button
        label={t(lang, busy ? 'precision.target_print_busy' : 'precision.target_print')}
        variant="outline"
        size="sm"
        disabled={busy}
        onPress={() => run(printTarget)}
      />
      {failed && (
        <Text accessibilityRole="alert" style={s.failure}>
          {t(lang, 'precision.target_print_unavailable')}
        </Text>
      )}
    </>
  );
}

const s = themed(() => ({ failure: { marginTop: 10, ...textStyle.note, lineHeight: 19, color: tokens.color.amber } }));
