import type { AgentRecord, AgentRules } from "#model/agents/agentRecord";
import type { Market } from "../markets/market";
import { hashText, type RandomSource } from "../world/randomSource";
import { DAY_MS, MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { createForecastStore } from "./forecastStore";

const TRIED_EVENTS = 3;
/** Cents: beyond these there is little left to forecast. */
const MIN_PRICE_CENTS = 8;
const MAX_PRICE_CENTS = 92;

/** Most markets are decided within the hour, so that forecasts are soon scored and positions soon settled. */
const SOON_SHARE = 0.75;
const SOON_MS = [3 * MINUTE_MS, 50 * MINUTE_MS] as const;
const LATER_MS = [50 * MINUTE_MS, 9 * DAY_MS] as const;

/** A market that one agent calls is soon called by others, so that their opinions can be compared. */
const JOINING_SHARE = 0.7;
const CALLED_MS = 90_000;

/** How far agents see ahead: the share of the way from the price to what will happen. */
const talents = [-0.02, 0.005, 0.02] as const;
const LARGEST_MISTAKE_CENTS = 11;

/** A market worth an agent's time, of the categories that its rules allow where there is one. */
export function pickMarket(
  { markets }: World,
  random: RandomSource,
  rules: AgentRules,
  at: number,
): Market | null {
  const span = random.chance(SOON_SHARE) ? SOON_MS : LATER_MS;
  const events = Array.from({ length: TRIED_EVENTS }, () =>
    markets.pickEvent(random, at, at + span[0], at + span[1]),
  );
  const suitable = events.flat().filter((market) => {
    const { midCents } = markets.quote(market, "yes", at);
    return midCents >= MIN_PRICE_CENTS && midCents <= MAX_PRICE_CENTS;
  });
  const allowed = suitable.filter((market) => isAllowed(rules, market));
  const choices = allowed.length > 0 ? allowed : suitable;
  return choices.length === 0 ? null : random.pick(choices);
}

function isAllowed({ categoriesAllow, categoriesDeny }: AgentRules, { category }: Market): boolean {
  return categoriesAllow?.includes(category) !== false && !categoriesDeny?.includes(category);
}

/** Often the market that other agents called last, if this one may call it too and hasn't yet. */
export function findCalledMarket(
  world: World,
  random: RandomSource,
  { id, rules }: AgentRecord,
): Market | null {
  if (!random.chance(JOINING_SHARE)) return null;
  const since = new Date(world.now() - CALLED_MS).toISOString();
  const forecasts = world.part(createForecastStore).list();
  const recent = forecasts.slice(forecasts.findLastIndex(({ createdAt }) => createdAt < since) + 1);
  const own = new Set(recent.filter(({ agentId }) => agentId === id).map(({ conditionId }) => conditionId));
  const called = recent.findLast(({ conditionId }) => !own.has(conditionId));
  const market = called && world.markets.find(called.conditionId);
  return market && world.markets.isOpen(market) && isAllowed(rules, market) ? market : null;
}

/** What an agent thinks that YES is worth, in whole cents from 1 to 99. */
export function drawFairValue(
  { markets, seed }: World,
  random: RandomSource,
  agentId: string,
  market: Market,
  at: number,
): number {
  const { midCents } = markets.quote(market, "yes", at);
  const endCents = markets.outcome(market, market.closesAt) === "yes" ? 100 : 0;
  const talent = talents[hashText(seed, agentId) % talents.length] ?? 0;
  // Two draws, so that small mistakes are more common than large ones.
  const mistakeCents = (random.between(-1, 1) + random.between(-1, 1)) * (LARGEST_MISTAKE_CENTS / 2);
  const fairCents = midCents + (endCents - midCents) * talent + mistakeCents;
  return Math.min(99, Math.max(1, Math.round(fairCents)));
}
