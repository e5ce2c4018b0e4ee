import type { NoParams } from "./noParams";
import type {
  ChartRange,
  ContractSide,
  CrossVenueMatch,
  DiscoverRequest,
  DiscoverResult,
  MarketReply,
  MicrostructureReport,
  OrderBook,
  PriceHistory,
  ProviderHealth,
  RelatedMarkets,
  ResolutionRiskReport,
  SearchRequest,
  TradeTape,
  Watchlist,
  WatchlistRequest,
} from "./terminalMarkets";
import type {
  CancelResult,
  FlattenPreview,
  FlattenRequest,
  FlattenResult,
  OrderPreview,
  OrderRequest,
  PlaceResult,
  SellPreview,
  SellPreviewRequest,
  SellRequest,
  SellResult,
  StandingInstructions,
  StandingRequest,
  WorkingOrders,
} from "./terminalOrders";
import type {
  FillLedger,
  OrderLog,
  PaperOrders,
  PaperPortfolio,
  PaperResetResult,
  ReconcileResult,
  SettledRecord,
  WalletPortfolio,
} from "./terminalPortfolio";

export interface TerminalMethods {
  terminalDiscover: { params: DiscoverRequest; reply: DiscoverResult };
  terminalSearch: { params: SearchRequest; reply: DiscoverResult };
  terminalMarket: { params: { conditionId: string }; reply: MarketReply };
  terminalBook: { params: { conditionId: string; side: ContractSide }; reply: OrderBook };
  terminalHistory: {
    params: { conditionId: string; side: ContractSide; interval: ChartRange };
    reply: PriceHistory;
  };
  terminalTape: { params: { conditionId: string; limit: number }; reply: TradeTape };
  terminalResolution: { params: { conditionId: string }; reply: ResolutionRiskReport };
  terminalMicro: { params: { conditionId: string; side: ContractSide }; reply: MicrostructureReport };
  terminalRelated: { params: { conditionId: string; limit?: number }; reply: RelatedMarkets };
  terminalCrossVenue: { params: { conditionId: string; interval: ChartRange }; reply: CrossVenueMatch };
  terminalHealth: { params: NoParams; reply: ProviderHealth };
  terminalWatchlist: { params: WatchlistRequest; reply: Watchlist };

  /**
   * A live FAK order may be about to replace a resting one of the same market, side, action and remaining size, as
   * "Reprice to fill" does: price it as if that one were cancelled. `terminalPlace` counts what rests.
   */
  terminalPreview: { params: { order: OrderRequest }; reply: OrderPreview };
  /** Refuse it in Paper. */
  terminalPlace: { params: { order: OrderRequest }; reply: PlaceResult };
  terminalCancel: { params: { orderId: string }; reply: CancelResult };
  /** Without a market: every working order of the wallet. */
  terminalOrders: { params: { conditionId?: string }; reply: WorkingOrders };
  /**
   * A stop or profit target sells only in the account mode in which it was added, and waits in the other. None fires
   * while `terminalOfflineMode` is on, and in Live none sells while no wallet key is saved.
   */
  terminalStanding: { params: StandingRequest; reply: StandingInstructions };
  /** Sells, unless `preview` is set. Refuse it in Paper. */
  terminalFlattenWallet: { params: FlattenRequest; reply: FlattenPreview | FlattenResult };
  /** Neither this nor `terminalSellPosition` says for which account mode: the last `setConfig` before it does. */
  terminalSellPreview: { params: { order: SellPreviewRequest }; reply: SellPreview };
  terminalSellPosition: { params: { order: SellRequest }; reply: SellResult };

  terminalPortfolio: { params: NoParams; reply: WalletPortfolio };
  terminalSettled: { params: NoParams; reply: SettledRecord };
  terminalFills: { params: { limit: number }; reply: FillLedger };
  terminalOrderLog: { params: { limit: number }; reply: OrderLog };
  terminalReconcile: { params: NoParams; reply: ReconcileResult };

  terminalPaperPlace: { params: { order: OrderRequest }; reply: PlaceResult };
  terminalPaperPortfolio: { params: NoParams; reply: PaperPortfolio };
  terminalPaperOrders: { params: { limit: number }; reply: PaperOrders };
  terminalPaperCancel: { params: { localId: string }; reply: CancelResult };
  terminalPaperReset: { params: NoParams; reply: PaperResetResult };
}
