/** 0.07 × 100 is 7.000000000000001 to a computer. */
export function dropFloatError(value: number): number {
  return Number(value.toPrecision(14));
}
