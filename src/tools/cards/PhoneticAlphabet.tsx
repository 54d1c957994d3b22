import { Text, View } from 'react-native';
import { useLang } from '#/i18n/current';
import { t } from '#/i18n/t';
import { SectionHeader } from '#/ui/display/SectionHeader';
import { textStyle } from '#/ui/textStyle';
import { themed, tokens } from '#/ui/theme';
import { DIGITS, LETTERS, type PhoneticCell } from './phonetic';

export function PhoneticAlphabet() {
  const lang = useLang();
  return (
    <View>
      <Grid cells={LETTERS} />
      <SectionHeader label={t(lang, 'tools.phon_numbers')} />
      <Grid cells={DIGITS} />
    </View>
  );
}

const Grid = ({ cells }: { cells: readonly PhoneticCell[] }) => (
  <View style={s.grid}>
    {cells.map((cell) => (
      <Cell key={cell.k} {...cell} />
    ))}
  </View>
);

export const Cell = ({ k, w, say }: PhoneticCell) => (
  <View style={s.slot}>
    <View style={s.cell}>
      <Text style={s.key}>{k}</Text>
      <View style={s.words}>
        <Text style={s.word}>{w}</Text>
        {say && <Text style={s.say}>{say}</Text>}
      </View>
    </View>
  </View>
);

const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
    slot: { width: '50%', padding: 4 },
    cell: {
      flexGrow: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 54,
      paddingHorizontal: 12,
      paddingVertical: 8,
      backgroundColor: color.panel,
      borderWidth: 1,
      borderColor: color.borderSoft,
      borderRadius: radius.sm,
    },
    key: { width: 24, fontFamily: font.mono, fontSize: 24, textAlign: 'center', color: color.green },
    words: { flex: 1 },
    word: { fontFamily: font.displaySemi, fontSize: 16, color: color.fg },
    say: { marginTop: 1, ...textStyle.label, color: color.dim },
  };
});
