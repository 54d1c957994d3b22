/*
 * Holds the Markdown subset to tables of source and result: whole texts cut into blocks, one text
 * cut at its inline marks, and the number split off a rule. Many rows are near misses, which must
 * come out as plain text and lose no characters.
 */
import { inline, parseMarkdown, splitRuleId } from './markdownBlocks';

const paragraph = (text: string) => ({ type: 'paragraph', text });

// Lines are trimmed before they are matched, so "- " becomes "-", which is no list item and joins
// the paragraph.
test.each([
  ['1. one\n  2. two\r\n\r\nthree', [paragraph('1. one 2. two'), paragraph('three')]],
  [
    '## Rules ##\n#hash\n####### seven',
    [{ type: 'heading', level: 2, text: 'Rules ##' }, paragraph('#hash ####### seven')],
  ],
  ['text\n---\n***\n- ', [paragraph('text'), { type: 'rule' }, paragraph('*** -')]],
  [
    '>  one\n>two\n\n>three',
    [
      { type: 'quote', text: 'one two' },
      { type: 'quote', text: 'three' },
    ],
  ],
  ['- one\n   *  two\n-three', [{ type: 'list', items: ['one', 'two'] }, paragraph('-three')]],
  [
    '| a | b |\n|:--|--:|\n| 1 ||\n 2 | 3',
    [{ type: 'table', head: ['a', 'b'], rows: [['1', '']] }, paragraph('2 | 3')],
  ],
  ['|---|\n| a | b\n|', [{ type: 'table', head: ['---'], rows: [['a', 'b'], ['']] }]],
  ['', []],
])('%j', (source, blocks) => {
  expect(parseMarkdown(source)).toEqual(blocks);
});

// An italic needs a character other than "_" inside, so in "__so__" the match starts at the second
// underscore and the outer two stay text.
test.each([
  ['a **b_c_d** e', ['a ', { bold: 'b_c_d' }, ' e']],
  ['__so__ *not*', ['_', { italic: 'so' }, '_ *not*']],
  ['an_old_name', ['an', { italic: 'old' }, 'name']],
  ['[the **desk**](javascript:alert(1)) [open](', [{ link: 'the **desk**' }, ') [open](']],
  ['<b>**</b>', ['<b>**</b>']],
  // The search for a link ends at the next "[", or a run of them would be read once for each.
  ['[[[desk](x)', ['[[', { link: 'desk' }]],
  ['[a]([b](x)', ['[a](', { link: 'b' }]],
])('%j', (text, pieces) => {
  expect(inline(text).map((piece) => (piece.style ? { [piece.style]: piece.text } : piece.text))).toEqual(pieces);
});

// An id needs a dot after its last number and a space after that: "3.2 joules" lacks the one, "3."
// the other.
test.each([
  ['3.2.1. Masks on', '3.2.1.', 'Masks on'],
  ['4.  Wait', '4.', 'Wait'],
  ['3.2 joules', null, '3.2 joules'],
  ['3.', null, '3.'],
])('%j', (text, id, rest) => {
  expect(splitRuleId(text)).toEqual({ id, rest });
});
