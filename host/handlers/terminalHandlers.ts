import type { EngineParams } from "#model/engine/protocol";
import type { TerminalMethods } from "#model/engine/terminal";
import { terminalDown } from "../engineDown/terminal";
import { engineCall } from "./engineCall";
import type { GroupHandlers, Handler } from "./handlerTable";

/** Every request passes through; without an engine its page gets a record of the same shape. */
export const terminalHandlers = {
  terminal: {
    discover: ask("terminalDiscover", terminalDown.discover),
    search: ask("terminalSearch", terminalDown.search),
    market: ask("terminalMarket", terminalDown.market),
    book: ask("terminalBook", terminalDown.book),
    history: ask("terminalHistory", terminalDown.history),
    tape: ask("terminalTape", terminalDown.tape),
    resolution: ask("terminalResolution", terminalDown.resolution),
    micro: ask("terminalMicro", terminalDown.micro),
    related: ask("terminalRelated", terminalDown.related),
    crossVenue: ask("terminalCrossVenue", terminalDown.crossVenue),
    health: ask("terminalHealth", terminalDown.health),
    watchlist: ask("terminalWatchlist", terminalDown.watchlist),

    preview: ask("terminalPreview", terminalDown.preview, (order) => ({ order })),
    place: ask("terminalPlace", terminalDown.place, (order) => ({ order })),
    cancel: ask("terminalCancel", terminalDown.cancel, (orderId) => ({ orderId })),
    orders: ask("terminalOrders", terminalDown.orders),
    standing: ask("terminalStanding", terminalDown.standing),
    flattenPreview: ask("terminalFlattenWallet", terminalDown.flattenPreview, () => ({ preview: true })),
    flattenWallet: ask("terminalFlattenWallet", terminalDown.flattenWallet),
    sellPreview: ask("terminalSellPreview", terminalDown.sellPreview, (order) => ({ order })),
    sellPosition: ask("terminalSellPosition", terminalDown.sellPosition, (order) => ({ order })),

    portfolio: ask("terminalPortfolio", terminalDown.portfolio),
    settled: ask("terminalSettled", terminalDown.settled),
    fills: ask("terminalFills", terminalDown.fills, (limit) => ({ limit })),
    orderLog: ask("terminalOrderLog", terminalDown.orderLog, (limit) => ({ limit })),
    reconcile: ask("terminalReconcile", terminalDown.reconcile),

    paperPlace: ask("terminalPaperPlace", terminalDown.paperPlace, (order) => ({ order })),
    paperPortfolio: ask("terminalPaperPortfolio", terminalDown.paperPortfolio),
    paperOrders: ask("terminalPaperOrders", terminalDown.paperOrders, (limit) => ({ limit })),
    paperCancel: ask("terminalPaperCancel", terminalDown.paperCancel, (localId) => ({ localId })),
    paperReset: ask("terminalPaperReset", terminalDown.paperReset),
  },
} satisfies { terminal: GroupHandlers<"terminal"> };

/** Without `params`, the engine receives the page's own record. */
function ask<Method extends keyof TerminalMethods, Args extends unknown[], Answer>(
  method: Method,
  whenDown: (asked: Partial<EngineParams<Method>>, now: string) => NoInfer<Answer>,
  params: (...sent: Args) => EngineParams<Method> = passRecord,
): Handler<Args, Answer> {
  return engineCall<Method, Args, Answer>({
    method,
    params,
    whenDown: (now, ...sent) => whenDown(params(...sent), now),
  });
}

function passRecord<Params>(...[record]: unknown[]): Params {
  return (record ?? {}) as Params;
}
