/**
 * Counts what takes back the orders that are confirmed but not sent yet: each time that the user has all orders
 * cancelled or everything sold, each switch to Paper, and each change of the wallet.
 */
export const withdrawals = { ofAll: 0, toPaper: 0, ofWallet: 0 };
