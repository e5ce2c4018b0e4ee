import type { SyntaxNode } from "@lezer/common";
import { parser } from "@lezer/python";
import type { CryptoSide } from "#model/engine/crypto";
import { readScriptRisk, type ScriptRisk } from "#model/scripts/scriptKnobs";
import { SMALLEST_ORDER } from "../../money/exchangeOrder";
import type { WindowReading } from "../crypto/windowReading";

/** What a script buys, as far as the numbers in its code tell. */
export interface TradingPlan {
  /** The hooks in which there is something to replay. A script without any never trades. */
  hooks: string[];
  /** Buys the side whose ask lies between these. */
  fromCents: number;
  toCents: number;
  /** Only in the last minutes of the window */
  lastMinutes: number;
  /** Null buys the usual number of contracts. */
  stakeUsd: number | null;
}

const usual = { fromCents: 80, toCents: 95, lastMinutes: 4 };

/** Share of the bankroll that the presets put into one bet */
const stakeShares: Record<ScriptRisk, number> = { low: 0.01, medium: 0.02, high: 0.04 };

/**
 * The practice engine runs no Python. It plays the prices and minutes that the code compares, so that an edit
 * changes what the script does here too.
 */
export function readTradingPlan(code: string): TradingPlan {
  const prices: number[] = [];
  const minutes: number[] = [];
  const tree = parser.parse(code);
  tree.iterate({
    enter({ name, from, to, node }) {
      if (name !== "Number" || !node.parent?.getChild("CompareOp")) return;
      const value = Number(code.slice(from, to));
      const comparison = outermostComparison(node);
      const text = code.slice(comparison.from, comparison.to);
      if (/min\w*left/i.test(text)) minutes.push(value);
      else if (/ask|price|cost/i.test(text) && value > 0 && value < 1) prices.push(value * 100);
    },
  });
  const bankrollUsd = Number(/^BANKROLL_USD = ([\d.]+)/m.exec(code)?.[1] ?? 0);
  const risk = readScriptRisk(code);
  return {
    hooks: prices.length + minutes.length > 0 ? listAnsweringFunctions(code, tree.topNode) : [],
    fromCents: prices.length > 0 ? Math.min(...prices) : usual.fromCents,
    toCents: prices.length > 1 ? Math.max(...prices) : usual.toCents,
    lastMinutes: minutes.length > 0 ? Math.max(...minutes) : usual.lastMinutes,
    stakeUsd: bankrollUsd > 0 && risk ? bankrollUsd * stakeShares[risk] : null,
  };
}

/** The side that the plan buys at this moment, or null */
export function chooseSide(plan: TradingPlan, reading: WindowReading): CryptoSide | null {
  if (reading.minsLeft > plan.lastMinutes) return null;
  const sides: CryptoSide[] = ["up", "down"];
  const isWanted = (side: CryptoSide) => {
    const { askCents } = reading.quote(side);
    return askCents >= plan.fromCents && askCents <= plan.toCents;
  };
  return sides.find(isWanted) ?? null;
}

/** Contracts of an order; 0 when the largest size is below the smallest order. */
export function sizeEntry(plan: TradingPlan, askCents: number, mostContracts: number): number {
  if (mostContracts < SMALLEST_ORDER) return 0;
  const contracts = plan.stakeUsd === null ? SMALLEST_ORDER : Math.floor((plan.stakeUsd * 100) / askCents);
  return Math.min(mostContracts, Math.max(SMALLEST_ORDER, contracts));
}

/** The top-level functions that can return something other than None or False. */
function listAnsweringFunctions(code: string, script: SyntaxNode): string[] {
  return script.getChildren("FunctionDefinition").flatMap((definition) => {
    let answers = false;
    definition.cursor().iterate(({ name, from, to }) => {
      if (
        name === "ReturnStatement" &&
        !/^return\s*(None|False)?\s*(#.*)?$/.test(code.slice(from, to).trim())
      )
        answers = true;
    });
    const name = definition.getChild("VariableName");
    return answers && name ? [code.slice(name.from, name.to)] : [];
  });
}

function outermostComparison(node: SyntaxNode): SyntaxNode {
  let outermost = node;
  while (outermost.parent?.name === "BinaryExpression" && outermost.parent.getChild("CompareOp")) {
    outermost = outermost.parent;
  }
  return outermost;
}
