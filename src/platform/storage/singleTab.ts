/** Android runs an app once, and wants its root at once. */
export const onlyHere = (start: () => void): void => start();
