/*
 * Writes a line to the log after random pauses, driven by the world's timer. Each turn draws a
 * level and a source separately, looks up their template in a table and fills it with the current
 * number of markets, the wallet's total and the number of open positions.
 */
import type { World } from "../world/world";
import type { LogLevel, LogSource } from "../world/worldCore";

/**
 * Each template is offered the same three figures and takes what it needs. totalUsd arrives as
 * text with two decimals, so a template only has to place it.
 */
type Line = (figures: { markets: number; totalUsd: string; open: number }) => string;

/**
 * Bounds of the pause in milliseconds, 4 to 11 seconds.
 */
const PAUSE_MS = [4000, 11_000] as const;

/** The remaining share is INFO. */
const levels: [share: number, level: LogLevel][] = [
  [0.3, "DEBUG"],
  [0.11, "WARN"],
  [0.04, "ERROR"],
  [0.01, "CRITICAL"],
];

/** One line for every level and source, so that each filter of the log has something to find. */
const lines: Record<LogSource, Record<LogLevel, Line>> = {
  trader: {
    DEBUG: ({ open }) => `Position poll: ${open} open`,
    INFO: ({ totalUsd }) => `Practice account at $${totalUsd}`,
    WARN: () => "A practice quote moved before the order arrived; it was priced again",
    ERROR: () => "Practice exchange answered late; the order was checked twice",
    CRITICAL: () => "Practice drill: order gate closed and opened again",
  },
  whale: {
    DEBUG: ({ markets }) => `Whale scan over ${markets} practice markets`,
    INFO: () => "Whale scan finished",
    WARN: () => "Whale scan took longer than usual",
    ERROR: () => "Whale scan skipped a page of practice trades",
    CRITICAL: () => "Practice drill: whale feed lost and found",
  },
  momentum: {
    DEBUG: ({ markets }) => `Momentum scan over ${markets} practice markets`,
    INFO: () => "Momentum scan finished",
    WARN: () => "Momentum scan found thin trading in many markets",
    ERROR: () => "Momentum scan skipped a practice market without trades",
    CRITICAL: () => "Practice drill: momentum feed lost and found",
  },
  backend: {
    DEBUG: ({ markets }) => `Market refresh: ${markets} practice markets`,
    INFO: () => "Practice engine is well",
    WARN: () => "A practice data source asked to slow down",
    ERROR: () => "A practice data source failed once and was asked again",
    CRITICAL: () => "Practice drill: data sources switched over",
  },
  discord: {
    DEBUG: () => "Practice chat bot: nothing new",
    INFO: () => "Practice chat bot is waiting for commands",
    WARN: () => "Practice chat bot reconnected",
    ERROR: () => "Practice chat bot could not deliver a message",
    CRITICAL: () => "Practice drill: chat bot restarted",
  },
};

/**
 * Taken from the table's keys, so that a source added there is drawn too. The cast is needed
 * because Object.keys returns plain strings.
 */
const sources = Object.keys(lines) as LogSource[];

/** Lines that a working engine writes even when nothing happens. */
export function createAmbientLog(world: World): void {
  const random = world.random.fork("log");
  world.every(
    () => random.between(...PAUSE_MS),
    () => {
      // The listed shares add up to 0.46; the other 0.54 of the draws yield nothing, and the
      // fallback makes them INFO.
      const level = random.share(levels) ?? "INFO";
      const source = random.pick(sources);
      // Gathered at the moment of writing and for every line, even if its template uses none of
      // them, which keeps the table free of any access to the world.
      const figures = {
        markets: world.markets.listOpen().length,
        totalUsd: world.ledger.account("wallet").totals().totalUsd.toFixed(2),
        open: world.positions.listOpen().length,
      };
      world.log(level, source, lines[source][level](figures));
    },
  );
}
