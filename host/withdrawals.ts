/**
 * Counts what takes back the orders that are confirmed but not sent yet: each time that the user has all orders
 * cancelled or everything sold, and each switch to Paper.
 */
export const withdrawals = { ofAll: 0, toPaper: 0 };
