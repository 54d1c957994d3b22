/**
 * Props for a view that something else covers: neither the Tab key nor a screen reader goes there. The last one keeps
 * Android from making a native view for it only once it is covered, and moving all that it holds into that.
 */
export const covered = (isCovered: boolean): object => ({
  'aria-hidden': isCovered,
  inert: isCovered,
  collapsable: false,
});
