import type { FlattenPosition, FlattenPreview, FlattenResult } from "#model/engine/terminalOrders";
import { backendDownText } from "#model/texts/backendDownText";
import { withdrawals } from "../withdrawals";
import { engineCall } from "./engineCall";
import type { GroupHandlers, Handler, HandlerCall } from "./handlerTable";
import { hasSleptSince } from "./hasSleptSince";
import { isOtherMode, OTHER_MODE_TEXT } from "./otherMode";

/** The sale isn't held up for longer to learn what was bought meanwhile: whoever flattens wants out. */
const LONGEST_CHECK_MS = 5000;

const flattenPreview: Handler<[], FlattenPreview> = engineCall({
  method: "terminalFlattenWallet",
  params: () => ({ preview: true }),
  whenDown: () => ({
    ok: false,
    positions: [],
    count: 0,
    skipped: 0,
    settledSkipped: 0,
    proceedsUsd: null,
    engineTracked: null,
    paper: false,
    message: backendDownText("what a flatten would sell"),
  }),
});

const sellEverything: Handler<[], FlattenResult> = engineCall({
  method: "terminalFlattenWallet",
  whenDown: () => refuseFlatten(backendDownText("the flatten")),
});

/** Selling everything that the wallet holds. */
export const flattenHandlers = {
  flattenPreview,

  /** Checked here, not in the window that asks: it may be closed meanwhile. */
  async flattenWallet(host, listed) {
    withdrawals.ofAll += 1;
    const askedAtMs = Date.now();
    const { ofWallet } = withdrawals;
    const positions = await readPositions(host, listed);
    if (isOtherMode(host, false)) return refuseFlatten(OTHER_MODE_TEXT);
    if (hasSleptSince(askedAtMs)) return refuseFlatten("Nothing was sold: the computer slept meanwhile.");
    if (withdrawals.ofWallet > ofWallet) {
      return refuseFlatten("Nothing was sold: the wallet was changed meanwhile.");
    }
    if (hasGrown(listed, positions)) {
      return refuseFlatten(
        "Nothing was sold: there is more to sell by now than was listed. Press “Flatten all” again to see all of it.",
      );
    }
    return sellEverything(host);
  },
} satisfies Partial<GroupHandlers<"terminal">>;

/** What would be sold now; what was listed before, if the engine is slow to say. */
async function readPositions(host: HandlerCall, listed: FlattenPosition[]): Promise<FlattenPosition[]> {
  let timer: NodeJS.Timeout | undefined;
  const timeout = new Promise<FlattenPosition[]>((resolve) => {
    timer = setTimeout(resolve, LONGEST_CHECK_MS, listed);
  });
  const readNewest = async () => (await flattenPreview(host)).positions;
  const newest = readNewest().catch(() => listed);
  return Promise.race([newest, timeout]).finally(() => clearTimeout(timer));
}

/**
 * The engine's request names no positions: what was bought since they were listed would be sold with them, unseen, and
 * so would what nobody bid for then.
 */
function hasGrown(listed: FlattenPosition[], newest: FlattenPosition[]): boolean {
  return newest.some(({ conditionId, side, size, blocked }) => {
    if (blocked) return false;
    const offered = listed.find(
      (each) => each.conditionId === conditionId && each.side === side && !each.blocked,
    );
    return !offered || (size ?? 0) > (offered.size ?? 0);
  });
}

function refuseFlatten(message: string): FlattenResult {
  return {
    ok: false,
    attempted: 0,
    sold: 0,
    refused: 0,
    skipped: 0,
    settledSkipped: 0,
    proceedsUsd: null,
    engineTrackedSold: null,
    reason: "flatten",
    results: [],
    message,
  };
}
