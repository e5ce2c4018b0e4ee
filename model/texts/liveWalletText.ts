/** Stands where a wallet is connected while the application is live. */
export const liveWalletText =
  "The app is Live: engines and agents that are switched on spend real money as soon as the wallet is connected, and armed stops and exits sell what it holds.";
