/*
 * Renders Markdown text as native views. The source is parsed once into blocks, `BlockView` picks
 * a component for each, and the text within them goes through `Pieces`, which splits it into plain
 * and styled runs. Tables are the special case: they scroll sideways and have to settle with the
 * navigator who gets a horizontal drag. All styles come from the one themed sheet at the end.
 */
import { GestureHandlerRefContext } from '@react-navigation/stack';
import { Fragment, type ReactNode, useContext, useMemo } from 'react';
import { ScrollView, type StyleProp, Text, type TextStyle, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { textStyle } from '#/ui/textStyle';
import { alpha, themed, tokens } from '#/ui/theme';
import { type Block, inline, parseMarkdown, splitRuleId } from './markdownBlocks';

/** Everything in the source ends up as plain text nodes, and a link shows its label alone. */
export function Markdown({ source }: { source: string }) {
  // Parsing is repeated only when the text changes, not on each render of the parent.
  const blocks = useMemo(() => parseMarkdown(source), [source]);
  return blocks.map((block, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of one text never move
    <BlockView key={index} block={block} />
  ));
}

/**
 * Tests the block types one after another, and what is left over is drawn as a list. A new type
 * therefore needs its own branch above the last return; without one it would be taken for a list
 * and read for `items`.
 */
function BlockView({ block }: { block: Block }) {
  if (block.type === 'heading') return <Heading level={block.level} text={block.text} />;
  if (block.type === 'paragraph') return <Para text={block.text} />;
  if (block.type === 'rule') return <View style={s.rule} />;
  if (block.type === 'table') return <Table head={block.head} rows={block.rows} />;
  if (block.type === 'quote')
    return (
      <View style={s.quote}>
        <Inline text={block.text} style={s.text} />
      </View>
    );
  return (
    <View style={s.list}>
      {block.items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the items of one text never move
        <View key={index} style={s.item}>
          <Text style={s.bullet}>▸</Text>
          <Inline text={item} style={[s.text, s.fill]} />
        </View>
      ))}
    </View>
  );
}

function Heading({ level, text }: { level: number; text: string }) {
  // Levels 1 to 3 pick their style by index. Level 4 and deeper run past the end of the array and
  // share the last style.
  const style = [s.h1, s.h2, s.h3][level - 1] ?? s.h4;
  // The line under the two top levels belongs to the wrapping view, along with their margins; the
  // smaller headings carry margins in their text style. The role lets screen readers announce a
  // heading.
  return (
    <View accessibilityRole="header" style={level === 1 ? s.under1 : level === 2 ? s.under2 : null}>
      <Inline text={text} style={style} />
    </View>
  );
}

function Para({ text }: { text: string }) {
  // A rule's number at the start is split off so that it can have its own style. It is printed as
  // it is, and only the rest is searched for inline markup.
  const { id, rest } = splitRuleId(text);
  return (
    <Text style={[s.text, s.para]}>
      {id && <Text style={s.ruleId}>{id} </Text>}
      <Pieces text={rest} />
    </Text>
  );
}

/** Dragging a wide table sideways would else swipe the whole screen away. */
function SidewaysScroll({ children }: { children: ReactNode }) {
  // Holds the ref of the stack's own gesture handler, and is empty when no stack surrounds this
  // component.
  const swipeBack = useContext(GestureHandlerRefContext);
  // Memoised so that the detector keeps the same gesture across renders and gets a new one only
  // when the navigator's handler changes.
  const scroll = useMemo(() => {
    const native = Gesture.Native();
    // The native gesture stands for the scroll view's own scrolling. Blocking the outer one makes
    // the back swipe wait until this scroll has failed, so a sideways drag on the table moves the
    // table. Outside a stack there is nothing to hold back.
    return swipeBack ? native.blocksExternalGesture(swipeBack as never) : native;
  }, [swipeBack]);
  return (
    <GestureDetector gesture={scroll}>
      <ScrollView horizontal style={s.table}>
        {children}
      </ScrollView>
    </GestureDetector>
  );
}

/**
 * The head joins the rows as row 0, so one loop draws both; after it, rows 2, 4 and so on are
 * shaded. Rows are laid out independently of each other, and only the fixed cell width keeps their
 * columns aligned. A cell such as `a<br/>b` becomes two lines in a single text, and each line is
 * searched for markup by itself, so bold text cannot span the break.
 */
function Table({ head, rows }: { head: string[]; rows: string[][] }) {
  return (
    <SidewaysScroll>
      <View style={s.grid}>
        {[head, ...rows].map((cells, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows of one text never move
          <View key={row} style={[s.row, row === 0 ? s.head : row % 2 === 0 && s.shaded]}>
            {cells.map((cell, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: nor do their cells
              <Text key={column} style={[s.cell, row === 0 && s.headCell]}>
                {cell.split(/<br\s*\/?>/i).map((line, index) => (
                  // biome-ignore lint/suspicious/noArrayIndexKey: nor the lines in them
                  <Fragment key={index}>
                    {index > 0 && '\n'}
                    <Pieces text={line} />
                  </Fragment>
                ))}
              </Text>
            ))}
          </View>
        ))}
      </View>
    </SidewaysScroll>
  );
}

/**
 * Gives the pieces the text element they need around them; styled pieces nested in it inherit
 * whatever they do not override.
 */
const Inline = ({ text, style }: { text: string; style: StyleProp<TextStyle> }) => (
  <Text style={style}>
    <Pieces text={text} />
  </Text>
);

/**
 * Returns bare strings among the elements, which React Native accepts only inside a `Text`, so
 * callers have to supply one. The style name of a piece is used as a key of `s`, so `bold`,
 * `italic` and `link` there must keep the names that `inline` hands out.
 */
const Pieces = ({ text }: { text: string }) =>
  inline(text).map((piece, index) =>
    piece.style ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of one text never move
      <Text key={index} style={s[piece.style]}>
        {piece.text}
      </Text>
    ) : (
      piece.text
    ),
  );

/**
 * Some values depend on each other. The bullet has the line height of the body text, so that it
 * sits level with an item's first line. The grid hides its overflow so that row backgrounds do not
 * stick out of the rounded corners, and the table's `flexGrow` of 0 keeps the scroll view from
 * taking up spare height.
 */
const s = themed(() => {
  const { color, font, radius } = tokens;
  return {
    fill: { flex: 1 },
    text: { ...textStyle.paragraph, lineHeight: 21, color: color.fg },
    bold: { fontWeight: '700' },
    italic: { fontStyle: 'italic', color: color.dim },
    link: { color: color.bravo },

    h1: { ...textStyle.headline, lineHeight: 28, fontWeight: '700', color: color.fg },
    h2: { ...textStyle.subtitle, lineHeight: 24, fontWeight: '700', color: color.green },
    h3: {
      marginTop: 10,
      marginBottom: 8,
      fontFamily: font.body,
      fontSize: 15,
      lineHeight: 21,
      fontWeight: '600',
      color: color.fg,
    },
    h4: { marginTop: 10, marginBottom: 8, ...textStyle.label, lineHeight: 16, letterSpacing: 1.5, color: color.amber },
    under1: { marginTop: 12, marginBottom: 14, paddingBottom: 8, borderBottomWidth: 1, borderColor: color.border },
    under2: { marginTop: 22, marginBottom: 12, paddingBottom: 6, borderBottomWidth: 1, borderColor: color.borderSoft },

    para: { marginBottom: 12 },
    ruleId: { ...textStyle.data, fontWeight: '700', color: color.green },
    rule: { height: 1, marginVertical: 20, backgroundColor: color.border },
    quote: {
      marginBottom: 14,
      paddingHorizontal: 12,
      paddingVertical: 10,
      backgroundColor: alpha(color.amber, 0.08),
      borderLeftWidth: 3,
      borderLeftColor: color.amber,
    },
    list: { marginBottom: 12, gap: 6 },
    item: { flexDirection: 'row', gap: 8 },
    bullet: { ...textStyle.detail, lineHeight: 21, color: color.green },

    table: { flexGrow: 0, marginBottom: 16 },
    grid: { borderWidth: 1, borderColor: color.borderSoft, borderRadius: radius.xs, overflow: 'hidden' },
    row: { flexDirection: 'row' },
    head: { backgroundColor: color.panel2 },
    shaded: { backgroundColor: color.panel },
    cell: { width: 134, paddingHorizontal: 10, paddingVertical: 8, ...textStyle.note, lineHeight: 18, color: color.fg },
    headCell: { ...textStyle.caption, letterSpacing: 1, color: color.green },
  };
});
