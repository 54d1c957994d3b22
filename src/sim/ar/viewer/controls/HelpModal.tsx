/*
 * A card with fixed usage hints, a check row and a closing button. It holds no state: its owner
 * passes in `visible` and `dontShow` and has to change them when the callbacks fire.
 */
import { ScrollView, Text, View } from 'react-native';
import { Button } from '#/ui/controls/Button';
import { CheckRow } from '#/ui/controls/CheckRow';
import { Dialog } from '#/ui/dialogs/Dialog';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';

const TITLE = 'CÓMO USAR';
/**
 * Each text is also its React key, so no two may be equal.
 */
const LINES = [
  'Apuntá al piso y tocá el plano para colocar el modelo. ¿No detecta? Usá FORZAR PISO.',
  'Tocá la pantalla sobre el modelo para revelarlo.',
  'Ajustá tamaño, altura y rotación en la barra derecha — se guarda solo.',
  'Cambiá la animación con el botón de film; grabá manteniendo REC apretado.',
  'Switch CÁMARA: apagalo para el modo Estudio (fondo, sin RA) en poca luz o espacio chico — ahí arrastrás para rotar el modelo y hacés pinch (dos dedos) para agrandarlo o achicarlo.',
];

interface Props {
  visible: boolean;
  dontShow: boolean;
  /**
   * Gets the new value of the check row. Closing the card does not report it again, so the owner
   * has to keep it from here.
   */
  onToggleDontShow(dontShow: boolean): void;
  /**
   * Called by the button as well as by the dialog's own way of closing.
   */
  onClose(): void;
}

export function HelpModal({ visible, dontShow, onToggleDontShow, onClose }: Props) {
  return (
    <Dialog form="card" visible={visible} label={TITLE} style={s.card} onClose={onClose}>
      <Text accessibilityRole="header" style={s.title}>
        {TITLE}
      </Text>
      <ScrollView contentContainerStyle={s.lines}>
        {LINES.map((line) => (
          <View key={line} style={s.line}>
            <Text style={s.bullet}>▸</Text>
            <Text style={s.text}>{line}</Text>
          </View>
        ))}
      </ScrollView>
      <CheckRow checked={dontShow} label="No volver a mostrar" onToggle={onToggleDontShow} />
      <Button label="ENTENDIDO" onPress={onClose} />
    </Dialog>
  );
}

/**
 * The card is capped at 90% of the height, and only the hints scroll, with title, check row and
 * button outside the `ScrollView`. `flex: 1` on the text makes a long hint wrap beside its bullet.
 */
const s = themed(() => ({
  card: { maxWidth: 420, maxHeight: '90%', gap: 18, padding: 20 },
  title: { ...textStyle.subtitle, letterSpacing: 2, color: tokens.color.green },
  lines: { gap: 10 },
  line: { flexDirection: 'row', gap: 8 },
  bullet: { ...textStyle.paragraph, lineHeight: 20, color: tokens.color.green },
  text: { flex: 1, ...textStyle.paragraph, lineHeight: 20, color: tokens.color.fg },
}));
