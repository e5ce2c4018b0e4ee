/**
 * Explains Paper mode; `ModePill` puts it in its tooltip.
 */
export const paperNoticeText =
  "The app is in Paper: orders go to the paper book (real Polymarket order books, imaginary money) and the engines send nothing. Balances shown here are your real wallet, which nothing will spend.";
