let lastWithdrawalMs = Number.NEGATIVE_INFINITY;

/** The user wants all orders withdrawn, or everything sold: what any window has yet to send is out of date. */
export function noteWithdrawal(): void {
  lastWithdrawalMs = Date.now();
}

export function isWithdrawnSince(confirmedAtMs: number): boolean {
  return lastWithdrawalMs >= confirmedAtMs;
}
