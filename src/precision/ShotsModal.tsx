/*
 * Asks for the number of shots and passes the answer on through one callback. The typed text
 * belongs to the parent. Closing the dialog declares nothing, whereas skipping declares null, so
 * the parent can tell the two apart.
 */
import { Text, View } from 'react-native';
import { wholeNum } from '#/i18n/numbers';
import { t } from '#/i18n/t';
import { Button } from '#/ui/controls/Button';
import { ToolModal } from '#/ui/dialogs/ToolModal';
import { NumField } from '#/ui/fields/NumField';
import { shotsOf } from './practice';
import { shared } from './styles';

interface Props {
  visible: boolean;
  lang: string;
  text: string;
  onText: (text: string) => void;
  onClose: () => void;
  /** Null when the shooter doesn't say. */
  onDeclare: (shots: number | null) => void;
}

/**
 * Only a negative number disables the confirm button. A 0 gets through, but `shotsOf` makes it
 * null, so it is declared just as a skip is.
 */
export function ShotsModal({ visible, lang, text, onText, onClose, onDeclare }: Props) {
  return (
    <ToolModal visible={visible} title={t(lang, 'precision.shots_q')} onClose={onClose}>
      <Text style={shared.hint}>{t(lang, 'precision.shots_hint')}</Text>
      <NumField whole label={t(lang, 'precision.r_count')} value={text} onChange={onText} />
      <View style={shared.row}>
        <Button
          label={t(lang, 'precision.shots_skip')}
          variant="neutral"
          style={shared.lesser}
          onPress={() => onDeclare(null)}
        />
        <Button
          label={t(lang, 'precision.shots_ok')}
          style={shared.greater}
          disabled={wholeNum(text) < 0}
          onPress={() => onDeclare(shotsOf(text))}
        />
      </View>
    </ToolModal>
  );
}
