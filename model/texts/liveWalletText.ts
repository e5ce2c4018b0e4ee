/** Stands where a wallet is connected while the application is live. */
export const liveWalletText = "What is switched on trades as soon as you connect.";
