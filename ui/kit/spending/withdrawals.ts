let count = 0;

/** The user wants all orders withdrawn, or everything sold: what this window has yet to send is out of date. */
export function noteWithdrawal(): void {
  count += 1;
}

export function countWithdrawals(): number {
  return count;
}
