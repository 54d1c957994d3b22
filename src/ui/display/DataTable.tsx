/*
 * Draws a table from plain strings, a heading row first and then one row per entry. Columns have
 * no widths of their own: the cells of a row share it equally, so they stand under their headings
 * only if each row has as many cells as `head`.
 */
import { Text, View } from 'react-native';
import { FitText } from '#/platform/view/fitText';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';

interface Row {
  /**
   * In the order of `head`. The first text is also the row's React key, so it must differ from row
   * to row.
   */
  cells: string[];
  /**
   * Tints the row and sets `aria-current`, so the mark doesn't rest on colour alone.
   */
  marked?: boolean;
  /** Listed, but not counted. */
  struck?: boolean;
}

/** The first cell of a row names it. */
export function DataTable({ head, rows }: { head: string[]; rows: Row[] }) {
  // Heading texts must differ too, as they are the keys of the cells. Later styles win: a row both
  // marked and struck keeps the green ground, but its text is dim.
  return (
    <View role="table" style={s.table}>
      <View role="row" style={s.row}>
        {head.map((text, i) => (
          <FitText numberOfLines={2} key={text} role="columnheader" style={[s.cell, i === 0 && s.name, s.head]}>
            {text}
          </FitText>
        ))}
      </View>
      {rows.map(({ cells, marked, struck }) => (
        <View key={cells[0]} role="row" aria-current={marked} style={[s.row, s.divided, marked && s.marked]}>
          {cells.map((text, i) => (
            <Text
              key={head[i]}
              role="cell"
              numberOfLines={1}
              style={[s.cell, i === 0 && s.name, marked && s.markedText, struck && s.struck]}
            >
              {text}
            </Text>
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * Tabular figures are equally wide, so right-aligned digits stand under each other.
 */
const s = themed(() => {
  const { color, radius } = tokens;
  return {
    table: { borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.sm, overflow: 'hidden' },
    row: { flexDirection: 'row', gap: 4, paddingHorizontal: 12, backgroundColor: color.panel },
    divided: { borderTopWidth: 1, borderTopColor: color.borderSoft },
    marked: { backgroundColor: alpha(color.green, 0.14) },
    cell: {
      flex: 1,
      paddingVertical: 9,
      textAlign: 'right',
      ...textStyle.data,
      fontVariant: ['tabular-nums'],
      color: color.fg,
    },
    name: { textAlign: 'left', color: color.dim },
    head: { alignSelf: 'flex-end', fontSize: 9, letterSpacing: 0.5, color: color.dim },
    markedText: { color: color.green },
    struck: { color: color.dim, textDecorationLine: 'line-through' },
  };
});
