/** Browsers, SQLite and Android's files each have words of their own for it. */
export const isDiskFull = (error: unknown): boolean => /QuotaExceededError|disk is full|ENOSPC/.test(String(error));
