/** The coins of the crypto engine and of strategy scripts. */
export const cryptoCoins = ["BTC", "ETH", "SOL", "XRP", "DOGE", "HYPE", "BNB", "ZEC"] as const;
