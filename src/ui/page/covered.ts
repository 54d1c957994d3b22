/** Props for a view that something else covers: neither the Tab key nor a screen reader goes there. */
export const covered = (isCovered: boolean): object => ({ 'aria-hidden': isCovered, inert: isCovered });
