export type Block =
  | { type: 'heading'; level: number; text: string }
  | { type: 'paragraph'; text: string }
  | { type: 'rule' }
  | { type: 'quote'; text: string }
  | { type: 'list'; items: string[] }
  | { type: 'table'; head: string[]; rows: string[][] };

const HEADING = /^(#{1,6})\s+/;
const QUOTE = /^>\s?/;
const ITEM = /^[-*]\s+/;
const TABLE = /^\|/;

const isDelimiter = (line: string) => /^[\s:|-]+$/.test(line) && line.includes('-');

const splitRow = (line: string): string[] =>
  line
    .replace(/^\|/, '')
    .replace(/\|$/, '')
    .split('|')
    .map((cell) => cell.trim());

/** The subset of Markdown that rulesets are written in. Indentation means nothing; what is no mark is text. */
export function parseMarkdown(source: string): Block[] {
  const lines = source.split('\n').map((line) => line.trim());
  const blocks: Block[] = [];
  let paragraph: string[] = [];
  let next = 0;

  const endParagraph = () => {
    if (paragraph.length > 0) blocks.push({ type: 'paragraph', text: paragraph.join(' ') });
    paragraph = [];
  };
  const add = (block: Block) => {
    endParagraph();
    blocks.push(block);
  };
  const takeWhile = (mark: RegExp) => {
    const start = next;
    while (next < lines.length && mark.test(lines[next])) next += 1;
    return lines.slice(start, next);
  };

  while (next < lines.length) {
    const line = lines[next];
    if (QUOTE.test(line)) {
      const quoted = takeWhile(QUOTE).map((part) => part.replace(QUOTE, ''));
      add({ type: 'quote', text: quoted.join(' ').trim() });
    } else if (TABLE.test(line)) {
      const [head, ...rows] = takeWhile(TABLE);
      add({ type: 'table', head: splitRow(head), rows: rows.filter((row) => !isDelimiter(row)).map(splitRow) });
    } else if (ITEM.test(line)) {
      add({ type: 'list', items: takeWhile(ITEM).map((item) => item.replace(ITEM, '')) });
    } else {
      next += 1;
      const heading = HEADING.exec(line);
      if (heading) add({ type: 'heading', level: heading[1].length, text: line.slice(heading[0].length) });
      else if (/^-{3,}$/.test(line)) add({ type: 'rule' });
      else if (line) paragraph.push(line);
      else endParagraph();
    }
  }
  endParagraph();
  return blocks;
}

interface Piece {
  text: string;
  style?: 'bold' | 'italic' | 'link';
}

// No part of a link holds a "[": else each of a run of them would be followed to the end of the text.
const MARKS = /\*\*([^*]+)\*\*|_([^_]+)_|\[([^[\]]+)\]\([^[)]+\)/g;

/** Cuts a text at its marks, which don't nest. */
export function inline(text: string): Piece[] {
  const pieces: Piece[] = [];
  let end = 0;
  for (const mark of text.matchAll(MARKS)) {
    const [whole, bold, italic, link] = mark;
    if (mark.index > end) pieces.push({ text: text.slice(end, mark.index) });
    pieces.push({ text: bold ?? italic ?? link, style: bold ? 'bold' : italic ? 'italic' : 'link' });
    end = mark.index + whole.length;
  }
  if (end < text.length) pieces.push({ text: text.slice(end) });
  return pieces;
}

/** The number that a rule starts with, as "3.2.1.", and the rule. */
export function splitRuleId(text: string): { id: string | null; rest: string } {
  const [whole, id] = /^((?:\d+\.)+)\s+/.exec(text) ?? ['', null];
  return { id, rest: text.slice(whole.length) };
}
