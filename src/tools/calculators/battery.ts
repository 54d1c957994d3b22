import { chargeTimeH } from '#/ballistics/physics';

/** "1 h 9 min", or "45 min"; a dash when nothing charges. */
export function chargeTimeText(capacityMah: number, currentA: number, minutesWord: string): string {
  const hours = chargeTimeH(capacityMah, currentA * 1000);
  if (!Number.isFinite(hours) || hours <= 0) return '—';
  const minutes = Math.round(hours * 60);
  const rest = `${minutes % 60} ${minutesWord}`;
  return minutes < 60 ? rest : `${Math.floor(minutes / 60)} h ${rest}`;
}
