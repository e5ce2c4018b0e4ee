import type { PairedAccount, RemoteCommandLogEntry } from "#model/engine/remote";
import type { RandomSource } from "../world/randomSource";

type Command = Omit<RemoteCommandLogEntry, "at" | "platform">;

const KEPT_ENTRIES = 100;
const STRANGER_SHARE = 0.2;
const readings = ["/status", "/positions", "/pnl", "/balance", "/help"];
const orders = ["/buy BTC up 10", "/sell BTC up 10"];

/** What somebody writes to the bot now and then. Nothing follows from it. */
export function drawCommand(
  random: RandomSource,
  paired: readonly PairedAccount[],
  isTradingAllowed: boolean,
): Command {
  if (paired.length === 0 || random.chance(STRANGER_SHARE)) {
    return { sender: "practice stranger", command: "/start", outcome: "unauthorised" };
  }
  const { id: sender } = random.pick(paired);
  if (random.chance(0.85)) return { sender, command: random.pick(readings), outcome: "accepted" };
  // An order is previewed first, and nobody confirms this one.
  return { sender, command: random.pick(orders), outcome: isTradingAllowed ? "not confirmed" : "refused" };
}

/** Newest first; a command that comes again right away is folded into the one before. */
export function addCommand(
  log: readonly RemoteCommandLogEntry[],
  entry: RemoteCommandLogEntry,
): RemoteCommandLogEntry[] {
  const [last, ...older] = log;
  const isRepeated =
    last?.platform === entry.platform &&
    last.sender === entry.sender &&
    last.command === entry.command &&
    last.outcome === entry.outcome;
  if (!isRepeated) return [entry, ...log].slice(0, KEPT_ENTRIES);
  return [{ ...entry, count: (last.count ?? 1) + 1, firstAt: last.firstAt ?? last.at }, ...older];
}
