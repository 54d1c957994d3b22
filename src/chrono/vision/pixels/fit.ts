/** One observation: the unknowns, each times its term, should add up to `value`. */
export interface Equation {
  terms: number[];
  value: number;
  weight?: number;
}

export function dot(a: ArrayLike<number>, b: ArrayLike<number>): number {
  let sum = 0;
  for (let i = 0; i < a.length; i++) sum += a[i] * b[i];
  return sum;
}

export const residual = ({ terms, value }: Equation, solution: number[]) => value - dot(terms, solution);

export const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

export const median = (values: ArrayLike<number>) => Float64Array.from(values).sort()[values.length >> 1];

/** `damping` draws towards zero what the equations leave open. */
export function leastSquares(equations: Equation[], damping = 1e-9): number[] {
  const count = equations[0].terms.length;
  const rows = Array.from({ length: count }, () => new Float64Array(count + 1));
  for (const { terms, value, weight = 1 } of equations) {
    for (let i = 0; i < count; i++) {
      const factor = weight * terms[i];
      if (factor === 0) continue;
      for (let j = 0; j < count; j++) rows[i][j] += factor * terms[j];
      rows[i][count] += factor * value;
    }
  }
  for (let i = 0; i < count; i++) rows[i][i] += damping;
  // Normal equations are positive definite, so elimination needs no pivoting.
  for (let i = 0; i < count; i++) {
    for (let other = 0; other < count; other++) {
      if (other === i) continue;
      const factor = rows[other][i] / rows[i][i];
      for (let j = i; j <= count; j++) rows[other][j] -= factor * rows[i][j];
    }
  }
  return rows.map((row, i) => row[count] / row[i]);
}

/** Least squares in which what misses by far more than most, and by more than `tolerance`, hardly counts. */
export function robustFit(equations: Equation[], tolerance: number, damping?: number, rounds = 3): number[] {
  let solution = leastSquares(equations, damping);
  for (let round = 0; round < rounds; round++) {
    const misses = equations.map((equation) => Math.abs(residual(equation, solution)));
    const scale = Math.max(tolerance, 3 * median(misses));
    const weighted = equations.map(({ terms, value, weight = 1 }, i) => ({
      terms,
      value,
      weight: weight / (1 + (misses[i] / scale) ** 4),
    }));
    solution = leastSquares(weighted, damping);
  }
  return solution;
}
