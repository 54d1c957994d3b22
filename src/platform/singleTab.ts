/** Android runs an app once. */
export const onlyHere = (): Promise<void> => Promise.resolve();
