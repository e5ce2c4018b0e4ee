import { enabledAgents } from "#model/agents/goLive/agentSelections";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { modeOf } from "./agents/agentBooks";
import { clientForAgent } from "./agents/agentClients";
import { continueStudy, startTradeStudy } from "./agents/studies";
import { draftPosition } from "./bot/draftPosition";
import { fillPosition } from "./bot/positionRecord";
import type { Market } from "./markets/market";
import { takerFeeUsd } from "./money/dollars";
import { draftOrder, fillOrder } from "./money/exchangeOrder";
import { MINUTE_MS } from "./world/time";
import type { World } from "./world/world";

/** Each makes something happen now, in all the books. It returns why it can't yet, or null when it is done. */
const triggers = {
  win: (world) => settleTrade(world, { isWon: true, stakeUsd: 50 }),
  loss: (world) => settleTrade(world, { isWon: false, stakeUsd: 20 }),
  approval: requestApproval,
} satisfies Record<string, (world: World) => string | null>;

export type Trigger = keyof typeof triggers;

/** Low enough for a win to count as a payday. */
const ENTRY_RANGE_CENTS = [20, 45] as const;
const SEARCH_BACK_MS = 30 * MINUTE_MS;
const SEARCH_STEP_MS = 15_000;

/**
 * Returns the function to call with the scenario's list, again and again. Each entry runs once, as soon as it can.
 * A list that extends the last one runs only its new entries; any other list starts afresh.
 */
export function createTriggerRunner(world: World): (list: readonly Trigger[]) => void {
  let known: readonly Trigger[] = [];
  let waiting: Trigger[] = [];
  const logged = new Set<string>();

  function tryToRun(name: Trigger): boolean {
    const obstacle = Object.hasOwn(triggers, name) ? triggers[name](world) : "there is no such trigger";
    const line = `The trigger "${name}" waits: ${obstacle}.`;
    if (obstacle && !logged.has(line)) world.log("WARN", "backend", line);
    logged.add(line);
    return obstacle === null;
  }

  return (list) => {
    const isExtended = known.every((name, index) => list[index] === name);
    const due = isExtended ? [...waiting, ...list.slice(known.length)] : list;
    known = list;
    waiting = due.filter((name) => !tryToRun(name));
  };
}

function findLiveObstacle({ config, wallet }: World): string | null {
  if (config.accountMode !== "live") return "the account is in Paper";
  return wallet.isConnected() ? null : "no wallet is connected";
}

/** Backdates a buy into a market that has just closed; the position then settles like any other, within a second. */
function settleTrade(world: World, { isWon, stakeUsd }: { isWon: boolean; stakeUsd: number }): string | null {
  const obstacle = findLiveObstacle(world);
  if (obstacle) return obstacle;
  if (world.exchange.freeCashUsd("wallet") < 2 * stakeUsd) return "the wallet is short of cash";
  const entry = findPastEntry(world, isWon);
  if (!entry) return "no market suits";

  const { market, side, priceCents, at } = entry;
  const size = Math.floor((stakeUsd * 100) / priceCents);
  const feeUsd = takerFeeUsd(size, priceCents);
  const buy = {
    origin: "main",
    conditionId: market.conditionId,
    side,
    action: "buy",
    size,
    priceCents,
  } as const;
  const sent = draftOrder({ ...buy, account: "wallet", orderType: "FAK" }, at);
  const orderId = world.exchange.record([fillOrder(sent, size, priceCents, feeUsd)])[0]?.id ?? null;
  world.ledger.account("wallet").importPast([{ ...buy, at, orderId, feeUsd }]);
  const request = { source: "whale", market, side, contracts: size, limitCents: priceCents } as const;
  const position = fillPosition(draftPosition(request, world.nowIso()), size, priceCents, feeUsd);
  world.positions.add({ ...position, status: "filled", orderId });
  return null;
}

/** The latest moment at which the winner, or the loser, of a market that has closed since was cheap. */
function findPastEntry(
  { markets, positions, now }: World,
  isWon: boolean,
): { market: Market; side: ContractSide; priceCents: number; at: number } | null {
  const traded = new Set(positions.records().map(({ conditionId }) => conditionId));
  for (let at = now(); at > now() - SEARCH_BACK_MS; at -= SEARCH_STEP_MS) {
    for (const market of markets.listOpen(at)) {
      const winner = markets.outcome(market);
      if (!winner || traded.has(market.conditionId)) continue;
      const side = (winner === "yes") === isWon ? "yes" : "no";
      const { askCents: priceCents } = markets.quote(market, side, at);
      if (priceCents >= ENTRY_RANGE_CENTS[0] && priceCents <= ENTRY_RANGE_CENTS[1]) {
        return { market, side, priceCents, at };
      }
    }
  }
  return null;
}

/** The first live agent forecasts and orders; the order fills when it is approved. */
function requestApproval(world: World): string | null {
  const obstacle = findLiveObstacle(world);
  if (obstacle) return obstacle;
  if (!world.config.mcpLiveApproval) return "approvals are off";
  if (world.config.terminalOfflineMode) return "offline mode is on";
  const agents = enabledAgents(world.config);
  const agent = agents.find((candidate) => modeOf(world, candidate) === "live");
  if (!agent) return "no agent trades live";
  const who = clientForAgent(agent, agents.indexOf(agent));
  const random = world.random.fork("approval trigger");
  let study = startTradeStudy(world, random, who);
  if (!study) return "the agent's rules and caps allow no buy";
  while (study.steps.length > 0) {
    const next = continueStudy(world, random, who, study);
    world.emit("mcp:toolCall", next.call);
    study = next.study;
  }
  return null;
}
