/*
 * Previews and carries out the sale of the wallet's positions through one engine method,
 * `terminalFlattenWallet`. The preview sends `preview: true`; the sale sends the positions that
 * the page listed, so what is sold is what the user saw. The sale is refused outside live mode.
 */
import type { FlattenPosition, FlattenPreview, FlattenResult } from "#model/engine/terminalOrders";
import { backendDownText } from "#model/texts/backendDownText";
import { withdrawals } from "../withdrawals";
import { engineCall } from "./engineCall";
import type { GroupHandlers, Handler } from "./handlerTable";
import { isOtherMode, OTHER_MODE_TEXT } from "./otherMode";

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

const sellListed: Handler<[listed: FlattenPosition[]], FlattenResult> = engineCall({
  method: "terminalFlattenWallet",
  // Positions with a `blocked` reason are dropped: of one sellable and one blocked position, only
  // the first is sent.
  params: (listed) => ({ positions: listed?.filter(({ blocked }) => !blocked) }),
  whenDown: () => refuseFlatten(backendDownText("the flatten")),
  refuse: (host) => (isOtherMode(host, false) ? refuseFlatten(OTHER_MODE_TEXT) : null),
});

/** Selling everything that the wallet holds. */
export const flattenHandlers = {
  flattenPreview,
  flattenWallet(host, listed) {
    // Counted before the request is made, so an attempt that is then refused counts as well.
    withdrawals.ofAll += 1;
    return sellListed(host, listed);
  },
} satisfies Partial<GroupHandlers<"terminal">>;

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
