export function pageHtml(entry: string): string;
export function bundlePages(): void;
