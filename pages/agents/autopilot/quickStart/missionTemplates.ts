/**
 * Holds the ready-made instructions that a user can give Autopilot. Rules elsewhere recognise a
 * stored mission by comparing its text with these, so the texts serve as identity as well as
 * content. What they say about paper trading only instructs the model; the trade mode itself is
 * set by the patch in quickStartRules.
 */
export interface Mission {
  /**
   * Stands for the mission in the review summary; a text that matches no template gets the title
   * "Your own".
   */
  title: string;
  /** Addressed to the AI; it names the agent server's tools. */
  text: string;
}

export interface MissionTemplate extends Mission {
  id: string;
  blurb: string;
}

/**
 * The first entry is the default when no mission is stored, so the order matters. Rewording a text
 * means that a copy stored earlier no longer matches and counts as the user's own. The patch trims
 * a mission and cuts it to missionMaxChars, so a template must have no outer spaces and stay
 * within that length to be recognised after saving.
 */
export const missionTemplates = [
  {
    id: "closing",
    title: "Closing soon: forecast, then paper-trade",
    blurb: "Looks at markets closing soon. Trades on paper only when its edge is real.",
    text: 'Find markets that close soon with discover_markets (column "closing") and pick three to five. Read each with get_market and get_resolution_risk before you form a view. Call record_forecast for every market where you have a view, whether you trade it or not. Trade on paper only, a few shares at a time, and only where record_forecast reports an edge after the fee that is above the minimum. Most markets should end without a trade. Finish with a report that puts each forecast beside the market price.',
  },
  {
    id: "positions",
    title: "Watch my agent's positions",
    blurb: "Re-checks what the agent already holds and flags risks. Opens nothing new.",
    text: "List your own open positions with get_portfolio. Read each market again with get_market, work out what has changed since the position was opened, and record an updated forecast for it with record_forecast. Open nothing new. Sell with close_position only where your updated forecast puts the position clearly below the current bid; otherwise hold. Finish with a report that flags the risks: a sharp move against a position, a resolution coming soon, or rules that leave room for a surprising resolution.",
  },
  {
    id: "crypto",
    title: "Crypto up/down: forecast only",
    blurb: "Forecasts the fast Bitcoin and Ethereum up/down markets. Never places an order.",
    text: 'Find the recurring crypto up-or-down markets with discover_markets (column "crypto_updown") and pick a few Bitcoin and Ethereum windows. Read each one with get_market, and note which price source resolves it and at exactly what time. Record one forecast per window with record_forecast, together with your reasoning; stay close to 50 unless you have a real reason to move. Never place an order. Finish with a short report: the market, your fair value and the market price.',
  },
  {
    id: "research",
    title: "Research only, no trades",
    blurb: "Forecasts busy markets and reports where it disagrees with the price.",
    text: 'Find busy and fast-moving markets with discover_markets (columns "volume" and "volatility") and pick a handful. Read the rules of each with get_market, then record an honest forecast with record_forecast: your own number, even when it simply agrees with the price. Do not trade. Finish with a report on the three markets where your forecast and the price differ most, and give for each the reasons why your forecast might be the one that is wrong.',
  },
] as const satisfies readonly MissionTemplate[];
