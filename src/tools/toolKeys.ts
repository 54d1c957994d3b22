/**
 * Lists the tool keys once; the union type follows from it.
 */
export const TOOLS = [
  'hopup',
  'hopup-adv',
  'energy',
  'range',
  'battery',
  'compass',
  'chrono',
  'rau',
  'rules',
  'phonetic',
  'signals',
] as const;

export type ToolKey = (typeof TOOLS)[number];
