import type { ContractSide } from "#model/engine/terminalMarkets";
import type { Market } from "../../markets/market";
import { isInventedWallet } from "../../venue/inventedTraders";
import { hash, hashFraction, hashText } from "../../world/randomSource";
import type { World } from "../../world/world";

/** A position of somebody else's wallet. Traders follow from their address, so nothing of them is stored. */
export interface FollowedPosition {
  market: Market;
  side: ContractSide;
  contracts: number;
  costUsd: number;
  /** Cents by which this trader is usually ahead of the price. */
  edgePts: number;
  enteredAt: number;
  /** Sold at this moment, or held to the close. */
  leavesAt: number;
}

/** Share of the open markets that a trader takes part in. */
const INTEREST = 0.04;
/** Most entries come early in a market's life; nobody begins in its last part. */
const LATEST_ENTRY = 0.7;
const HELD_TO_CLOSE = 0.6;
const UNREAD_SPAN_MS = 30_000;
const UNREAD_SHARE = 0.02;

const WALLET_ADDRESS = /^0x[0-9a-f]{40}$/i;

/** Why the wallet can't be read at this moment, or null. */
export function findWalletError(world: World, address: string): string | null {
  if (!WALLET_ADDRESS.test(address) && !isInventedWallet(address)) return "This is not a wallet address.";
  const draw = hashFraction(seedOf(world, address), Math.floor(world.now() / UNREAD_SPAN_MS));
  return draw < UNREAD_SHARE ? "Could not be read just now. Trying again." : null;
}

/** What the wallet holds at this moment. */
export function listFollowedPositions(world: World, address: string): FollowedPosition[] {
  const now = world.now();
  const walletSeed = seedOf(world, address);
  return world.markets
    .listOpen()
    .flatMap((market) => drawFromSeed(world, walletSeed, market) ?? [])
    .filter(({ enteredAt, leavesAt }) => enteredAt <= now && now < leavesAt);
}

/** The position that this trader takes in the market at some time; null in most markets. */
export function drawPosition(world: World, address: string, market: Market): FollowedPosition | null {
  return drawFromSeed(world, seedOf(world, address), market);
}

function seedOf({ seed }: World, address: string): number {
  return hashText(seed, address.toLowerCase());
}

function drawFromSeed(world: World, walletSeed: number, market: Market): FollowedPosition | null {
  const seed = hash(walletSeed, market.seed);
  if (hashFraction(seed, 1) >= INTEREST) return null;
  const lifeMs = market.closesAt - market.opensAt;
  const enteredAt = market.opensAt + lifeMs * LATEST_ENTRY * hashFraction(seed, 2);
  const isHeld = hashFraction(seed, 3) < HELD_TO_CLOSE;
  const leavesAt = isHeld
    ? market.closesAt
    : enteredAt + (market.closesAt - enteredAt) * (0.3 + 0.6 * hashFraction(seed, 4));
  const favorite: ContractSide = market.chanceAt(enteredAt) >= 0.5 ? "yes" : "no";
  const isContrary = hashFraction(seed, 5) < 0.25;
  const side = isContrary ? (favorite === "yes" ? "no" : "yes") : favorite;
  const { askCents } = world.markets.quote(market, side, enteredAt);
  const costUsd = Math.round(15 * 10 ** (hashFraction(seed, 6) * 2.2));
  const contracts = Math.max(5, Math.round((costUsd * 100) / askCents));
  const edgePts = Math.round((2 + 6 * hashFraction(walletSeed, 7)) * 10) / 10;
  return { market, side, contracts, costUsd, edgePts, enteredAt, leavesAt };
}
