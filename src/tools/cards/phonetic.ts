export interface PhoneticCell {
  /** The letter or digit. */
  k: string;
  /** Its code word, the same in every language. */
  w: string;
  /** How the word is spoken, where that differs from its spelling. */
  say?: string;
}

export const LETTERS: readonly PhoneticCell[] = [
  'Alfa',
  'Bravo',
  'Charlie',
  'Delta',
  'Echo',
  'Foxtrot',
  'Golf',
  'Hotel',
  'India',
  'Juliett',
  'Kilo',
  'Lima',
  'Mike',
  'November',
  'Oscar',
  'Papa',
  'Quebec',
  'Romeo',
  'Sierra',
  'Tango',
  'Uniform',
  'Victor',
  'Whiskey',
  'X-ray',
  'Yankee',
  'Zulu',
].map((w) => ({ k: w.charAt(0), w }));

export const DIGITS: readonly PhoneticCell[] = [
  { k: '0', w: 'Zero' },
  { k: '1', w: 'One' },
  { k: '2', w: 'Two' },
  { k: '3', w: 'Three', say: 'TREE' },
  { k: '4', w: 'Four', say: 'FOW-er' },
  { k: '5', w: 'Five', say: 'FIFE' },
  { k: '6', w: 'Six' },
  { k: '7', w: 'Seven' },
  { k: '8', w: 'Eight', say: 'AIT' },
  { k: '9', w: 'Nine', say: 'NIN-er' },
];
