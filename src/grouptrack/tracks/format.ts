/** Metric, whatever units the user has chosen. */
export const fmtDist = (metres: number) =>
  metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(2)} km`;

export const fmtKmh = (mps: number) => `${(mps * 3.6).toFixed(1)} km/h`;
