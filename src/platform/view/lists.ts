/** Android's lists draw their next rows by themselves. */
export function keepListsDrawing(): void {}
