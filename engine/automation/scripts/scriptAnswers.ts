import type { ConfigPatch } from "#model/config/appConfig";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { isRecord } from "#model/values/isRecord";
import type { Signal } from "../../bot/signals";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import { contractSides } from "../crypto/windowReading";
import { ScriptError } from "./python/runningScript";

const LONGEST_TEXT = 200;

/** What a script wants to buy. */
export interface ScriptOrder {
  side: ContractSide;
  /** The most that it pays; null takes the ask as it is. */
  mostCents: number | null;
  contracts: number;
  reason: string;
}

/** How each hook names the sides that it buys */
const sidesOf = { decide: contractSides, decide_market: { yes: "yes", no: "no" } } as const;

/** Reads what one of these has returned. */
export function readOrder(hook: keyof typeof sidesOf, answer: unknown): ScriptOrder {
  if (!isRecord(answer))
    throw new ScriptError(`${hook}() returned ${JSON.stringify(answer)}, not None or an order`);
  const refuse = (key: string, rule: string) => {
    const given = JSON.stringify(answer[key]) ?? "None";
    return new ScriptError(`${hook}() returned an order whose "${key}" is ${given}, not ${rule}`);
  };
  const sides = Object.entries(sidesOf[hook]);
  const [, side] = sides.find(([name]) => name === answer.side) ?? [];
  const price = answer.price ?? "ask";
  const contracts = answer.contracts ?? SMALLEST_ORDER;
  const isPrice = typeof price === "number" && price >= 1 && price < 100;
  const isSize = typeof contracts === "number" && contracts >= 0 && Number.isInteger(contracts);
  if (!side) throw refuse("side", sides.map(([name]) => `"${name}"`).join(" or "));
  if (price !== "ask" && !isPrice) throw refuse("price", '"ask" or cents from 1 to 99');
  if (!isSize) throw refuse("contracts", "a whole number");
  return { side, mostCents: isPrice ? price : null, contracts, reason: readText(answer.reason) };
}

/** Reads what `manage` has returned: why it sells. */
export function readSale(answer: unknown): string {
  if (isRecord(answer) && answer.action === "sell") return readText(answer.reason);
  throw new ScriptError(`manage() returned ${JSON.stringify(answer)}, not None or {"action": "sell"}`);
}

/** One line for the records */
function readText(value: unknown): string {
  return typeof value === "string" ? value.replace(/\s+/g, " ").slice(0, LONGEST_TEXT) : "";
}

/** Reads what `decide_signal` has returned. */
export function followSignal(answer: unknown, { side, source }: Signal): ScriptOrder {
  if (answer !== true)
    throw new ScriptError(`decide_signal() returned ${JSON.stringify(answer)}, not True or False`);
  return { side, mostCents: null, contracts: SMALLEST_ORDER, reason: `follows a ${source} signal` };
}

/** Reads what `supervise` has returned; the host decides what of it holds. */
export function readSettings(answer: unknown): ConfigPatch {
  if (isRecord(answer)) return answer;
  throw new ScriptError(`supervise() returned ${JSON.stringify(answer)}, not None or a dict of settings`);
}
