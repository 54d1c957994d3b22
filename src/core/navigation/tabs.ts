export const TABS = ['Base', 'Map', 'Intel', 'Games', 'Settings'] as const;
