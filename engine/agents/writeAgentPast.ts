/*
 * Invents past work for agents that are older than the end of the world's past. Each such agent
 * gets forecasts spread over that span; some become filled paper buys, and a few more become
 * orders that were never filled. A buy goes through the refusal check first, then to the exchange,
 * the ledger and the order log. The ids of finished agents are saved, so a later call, such as one
 * after a config change, adds only the agents still missing.
 */
import { type AgentRecord, DEFAULT_AGENT_ID, defaultAgent } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { roundCents, takerFeeUsd } from "../money/dollars";
import { draftOrder, fillOrder } from "../money/exchangeOrder";
import { describePlaced } from "../orders/orderTexts";
import { hashText, RandomSource } from "../world/randomSource";
import { HOUR_MS } from "../world/time";
import type { World } from "../world/world";
import { paperAccountOf } from "./agentBooks";
import { clientForAgent, clientForAutopilot } from "./agentClients";
import { type AgentOrder, createAgentOrderLog } from "./agentOrderLog";
import { draftAgentOrder } from "./draftAgentOrder";
import { emptyPortfolio, findOrderRefusal } from "./findOrderRefusal";
import { findBestSide } from "./forecastEdge";
import { createForecastStore, type NewForecast } from "./forecastStore";
import { drawFairValue, pickMarket } from "./pickMarket";

const FORECASTS = 110;
/** Of the forecasts that promise enough. */
const TRADED_SHARE = 0.4;
const SIZES = [8, 10, 12, 15];

/** What can become of an order that no book ever saw. */
const unsentOrders: Pick<AgentOrder, "mode" | "status" | "message">[] = [
  { mode: "paper", status: "blocked", message: "The edge is 1.4¢ after fees; the minimum is 3¢." },
  { mode: "live", status: "rejected", message: "A sample of an order that was rejected." },
  { mode: "live", status: "expired", message: "Nobody answered within 10 minutes." },
  { mode: "live", status: "unknown", message: "The practice exchange did not answer in time." },
];

/** Gives every agent that is older than the practice world a month of work in it. */
export function writeMissingAgentPasts(world: World): void {
  const { from, to } = world.past;
  const section = world.saved.section("agentPast", { agentIds: [] as string[] }, { agentIds: ["string"] });
  const known = section.value.agentIds;
  // A missing or unreadable createdAt parses to NaN, and NaN > to is false, so such an agent
  // counts as older. Turning the test into <= to would leave it out.
  const older = agentsOfConfig(world.config).filter(
    ({ id, createdAt }) => !known.includes(id) && !(Date.parse(createdAt ?? "") > to),
  );
  // With an empty span nothing is saved either, so these agents stay due for a later call.
  if (older.length === 0 || from >= to) return;
  for (const agent of older) if (!hasPast(world, agent)) writeAgentPast(world, agent);
  // Saved after the writing, and also for agents that turned out to have a past, so they aren't
  // checked again.
  section.save({ agentIds: [...known, ...older.map(({ id }) => id)] });
}

/** True also when the list of agents with a past was lost. */
function hasPast(world: World, { id }: AgentRecord): boolean {
  // Forecasts made through the autopilot's client don't prove that a past was written, so they are
  // left out of the search.
  const { client: autopilot } = clientForAutopilot(defaultAgent());
  return world
    .part(createForecastStore)
    .list()
    .some(
      ({ agentId, client, createdAt }) =>
        agentId === id && client !== autopilot && Date.parse(createdAt) < world.past.to,
    );
}

function writeAgentPast(world: World, agent: AgentRecord): void {
  // Seeded by world and agent, so the draws for one agent don't depend on which others are written
  // or in what order.
  const random = new RandomSource(hashText(world.seed, agent.id));
  const { from, to } = world.past;
  const forecasts = Array.from({ length: FORECASTS }, (_, index) => {
    // Cuts the span into 110 equal slots and takes a random moment in each, so the forecasts come
    // out oldest first. Index 54 with a fraction of 0.5 lies at 54.5 / 110, just before the
    // middle.
    const at = from + ((index + random.fraction()) / FORECASTS) * (to - from);
    const market = pickMarket(world, random, agent.rules, at);
    if (!market) return [];
    const fairCents = drawFairValue(world, random, agent.id, market, at);
    return [{ who: clientForAgent(agent, index % 2), market, fairCents, at }];
  }).flat();
  world.part(createForecastStore).add(forecasts);

  // The share is of orders tried: about 44 of 110 forecasts get this far, and those refused drop
  // out as null. All chances are drawn before the first size, so merging the two steps would
  // change every later draw.
  const bought = forecasts
    .filter(() => random.chance(TRADED_SHARE))
    .flatMap((forecast) => buyOnPaper(world, random.pick(SIZES), forecast) ?? []);
  // The first entry is the paper one; the live ones go to the default agent alone.
  const unsent = agent.id === DEFAULT_AGENT_ID ? unsentOrders : unsentOrders.slice(0, 1);
  const log = world.part(createAgentOrderLog);
  log.add([
    ...bought,
    ...unsent.flatMap((traits, index) => {
      // Takes the 5th, 10th, 15th and 20th forecast from the end. With fewer forecasts, at gives
      // undefined and that order is left out.
      const forecast = forecasts.at(-5 * (index + 1));
      return forecast ? [{ ...draftPastOrder(world, 10, forecast), ...traits }] : [];
    }),
  ]);
}

/** Null where the agent's rules or the forecast speak against it. */
function buyOnPaper(world: World, size: number, forecast: NewForecast): Omit<AgentOrder, "id"> | null {
  const { who, market, fairCents, at } = forecast;
  const order = draftPastOrder(world, size, forecast);
  // Each order is judged against an empty portfolio, so earlier buys of this past don't count
  // towards the caps. The rules are those of the agent as it is now, and the price paid equals the
  // limit because the order fills exactly there.
  const refusal = findOrderRefusal({
    ...order,
    paidCents: order.priceCents,
    config: world.config,
    agent: who.agent,
    mode: "paper",
    category: market.category,
    hoursToClose: (market.closesAt - at) / HOUR_MS,
    forecast: { fairCents, ageMin: 0 },
    portfolio: emptyPortfolio,
  });
  if (refusal) return null;

  const { agentId, conditionId, side, action, priceCents } = order;
  const feeUsd = takerFeeUsd(size, priceCents);
  const account = paperAccountOf(agentId);
  // Shared by the exchange order and the ledger entry, so the two can't disagree.
  const contracts = { origin: "ai", conditionId, side, action, size, priceCents } as const;
  const sent = draftOrder({ ...contracts, account, orderType: "FAK" }, at);
  const [placed] = world.exchange.record([fillOrder(sent, size, priceCents, feeUsd)]);
  // Without a recorded order there is no id to refer to, so neither ledger nor log gets an entry.
  if (!placed) return null;
  // The exchange's id goes into the ledger here and into the log as exchangeId below, which ties
  // the three records together.
  world.ledger.account(account).importPast([{ ...contracts, at, orderId: placed.id, feeUsd }]);
  const committedUsd = roundCents(order.committedUsd + feeUsd);
  return { ...order, ok: true, message: describePlaced(placed), committedUsd, exchangeId: placed.id };
}

function draftPastOrder({ markets }: World, size: number, forecast: NewForecast): Omit<AgentOrder, "id"> {
  const { who, market, fairCents, at } = forecast;
  // The limit is the ask at the forecast's own moment, not today's.
  const { side, askCents: priceCents } = findBestSide(markets, market, fairCents, at);
  return draftAgentOrder(who, { market, action: "buy", side, size, priceCents }, "paper", at);
}
