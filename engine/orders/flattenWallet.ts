/*
 * Sells the open positions of the connected wallet in one go, or prices that sale without sending
 * it. The preview and the sale share one refusal check and one pricing step, which turns the
 * ledger's holdings into pairs of a sell preview and the position shown to the user. A position
 * with a blocker stays in the list but is not sent, and counts as skipped. The sale can be held to
 * the positions of an earlier preview, so that it covers neither more contracts nor other holdings
 * than were listed there.
 */
import type { Complete, Maybe } from "#model/engine/maybe";
import type {
  FlattenPosition,
  FlattenPreview,
  FlattenResult,
  SellPreview,
} from "#model/engine/terminalOrders";
import { isBotTrade } from "../bot/positionRecord";
import { sumUsd } from "../money/dollars";
import { subtractContracts } from "../money/exchangeOrder";
import { sideKey } from "../money/sideKey";
import { countDust } from "../portfolio/walletPortfolio";
import type { World } from "../world/world";
import { formatCents, formatUsd } from "./orderTexts";
import { previewSell } from "./previewSell";
import { sendSell } from "./sellPosition";

/** What selling every open position of the wallet at the best bid would bring. */
export function previewFlatten(world: World): FlattenPreview {
  // A refusal empties the list and makes the proceeds null rather than zero. The settled leftovers
  // are counted either way.
  const refusal = explainRefusal(world);
  const positions = refusal ? [] : priceAll(world).map(({ position }) => position);
  const sellable = positions.filter(({ blocked }) => blocked === null);
  return {
    ok: refusal === null,
    positions,
    count: sellable.length,
    skipped: positions.length - sellable.length,
    settledSkipped: countDust(world),
    proceedsUsd: refusal ? null : sumProceeds(sellable),
    engineTracked: sellable.filter(({ engineTracked }) => engineTracked).length,
    paper: world.config.accountMode !== "live",
    message: refusal ?? `${sellable.length} position(s) can be sold now.`,
  };
}

export function flattenWallet(world: World, listed?: readonly FlattenPosition[]): FlattenResult {
  const refusal = explainRefusal(world);
  // The whole list is priced before the first sale goes out, because priceAll returns a finished
  // array. Each sendSell therefore works from a preview that does not know of the sales ahead of
  // it.
  const sales = (refusal ? [] : priceAll(world, listed)).map(({ preview, position }) => {
    const { conditionId, side, size, blocked, engineTracked } = position;
    const { ok, message, proceedsUsd, filledSize, avgPriceCents } = blocked
      ? { ok: false, message: blocked, proceedsUsd: null, filledSize: 0, avgPriceCents: null }
      : sendSell(world, preview);
    const soldSize = filledSize ?? 0;
    const restSize = subtractContracts(size, soldSize);
    const isPartial = ok && restSize > 0;
    const price = `at ${formatCents(avgPriceCents ?? 0)} for ${formatUsd(proceedsUsd ?? 0)} of practice money`;
    const outcome = isPartial ? `${soldSize} sold ${price}, ${restSize} still yours.` : `Sold ${price}.`;
    return {
      sale: { conditionId, side, size, soldSize, ok, message: ok ? outcome : message },
      isPartial,
      proceedsUsd,
      blocked,
      engineTracked,
    };
  });
  const attempted = sales.filter(({ blocked }) => blocked === null);
  const sold = attempted.filter(({ sale }) => sale.ok);
  const partialCount = sold.filter(({ isPartial }) => isPartial).length;
  // One whole sale, one partial sale and one refusal out of three attempts give sold 1, refused 1
  // and ok false, while the proceeds include the partial sale. With nothing to attempt, 0 equals 0
  // and ok is true.
  const wholeCount = sold.length - partialCount;
  const partly = partialCount > 0 ? ` and a part of ${partialCount} more` : "";
  return {
    ok: refusal === null && wholeCount === attempted.length,
    attempted: attempted.length,
    sold: wholeCount,
    refused: attempted.length - sold.length,
    skipped: sales.length - attempted.length,
    settledSkipped: countDust(world),
    proceedsUsd: refusal ? null : sumProceeds(sold),
    engineTrackedSold: sold.filter(({ engineTracked }) => engineTracked).length,
    reason: "flatten",
    results: sales.map(({ sale }) => sale),
    message: refusal ?? `Sold ${wholeCount} of ${sales.length} position(s)${partly} with practice money.`,
  };
}

function explainRefusal({ config, wallet }: World): string | null {
  if (config.accountMode !== "live") return "The app is in Paper, so nothing in the wallet can be sold.";
  return wallet.isConnected() ? null : "No wallet is connected.";
}

/** Prices what the wallet holds of the positions that are listed, or all of it. */
function priceAll(
  world: World,
  listed?: readonly FlattenPosition[],
): { preview: Complete<SellPreview>; position: Complete<FlattenPosition> }[] {
  // Keyed by market and side, since a wallet can hold both sides of one market and the bot may
  // have bought just one.
  const tracked = new Set(
    world.positions
      .listOpen()
      .filter(isBotTrade)
      .map(({ conditionId, direction: side }) => sideKey({ conditionId, side })),
  );
  return world.ledger
    .account("wallet")
    .holdings()
    .flatMap((holding) => {
      if (!listed) return [holding];
      const shown = listed.find((position) => sideKey(position) === sideKey(holding));
      // The smaller size wins: 20 held and 10 listed sells 10, while 5 held and 10 listed sells 5.
      // An unlisted holding drops out, so an empty list sells nothing, unlike a missing one.
      return shown ? [{ ...holding, size: Math.min(holding.size, shown.size ?? holding.size) }] : [];
    })
    .map(({ conditionId, side, size }) => {
      // Without any slippage the sale is limited to the best bid, so a large holding may find
      // buyers for a part of it only.
      const preview = previewSell(world, { conditionId, side, size, maxSlippageCents: 0 });
      const { fillableSize, bestBidCents: bidCents, proceedsUsd, blockers } = preview;
      const blocked = blockers[0] ?? null;
      const isPartial = !blocked && fillableSize !== null && fillableSize < size;
      const position: Complete<FlattenPosition> = {
        conditionId,
        side,
        size,
        bidCents,
        proceedsUsd: blocked ? null : proceedsUsd,
        blocked,
        partial: isPartial ? `Only ${fillableSize} of ${size} can be sold now.` : null,
        engineTracked: tracked.has(sideKey({ conditionId, side })),
      };
      return { preview, position };
    });
}

function sumProceeds(positions: { proceedsUsd: Maybe<number> }[]): number {
  return sumUsd(positions, ({ proceedsUsd }) => proceedsUsd ?? null);
}
