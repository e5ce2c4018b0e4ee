/*
 * Describes, as plain data, what the reply to each engine method must hold. `readReply` looks up
 * the shape by method and hands it to `conform`, which fills in what is missing, drops unreadable
 * rows, or gives up where something `required` is absent. Pieces that several methods share come
 * first: some are bare sets of fields, to be spread or wrapped in `record` or `rows`, others are
 * finished shapes. `account` and `signal` also serve `readEvent`, so a change to them affects
 * events as well as replies. `ShapeOf` ties the table to the protocol's types, so a list or record
 * left out here fails the type check.
 */
import type { EngineMethod, EngineResult } from "#model/engine/protocol";
import type { FlattenPreview, FlattenResult } from "#model/engine/terminalOrders";
import {
  anything,
  flag,
  key,
  map,
  nullable,
  optional,
  readableIfSent,
  record,
  required,
  rows,
  type ShapeOf,
  text,
  texts,
  values,
} from "./shape";

/** The fields of every reply that says whether something was done. */
const outcome = {
  ok: flag,
  message: text(({ ok }) => (ok ? "Done." : "The trading engine gave no reason.")),
};

/**
 * In a list, a row without `conditionId` is given up before its title is read, so the fallback has
 * an id to show: a null title beside the id "0x1" becomes "0x1".
 */
const marketName = { conditionId: key, title: text(({ conditionId }) => String(conditionId)) };
/**
 * Missing `outcomes` are deleted, so that pages can tell them from an empty list, whereas missing
 * `sources` and `unknowns` become an empty record and an empty list.
 */
const market = { ...marketName, outcomes: optional(texts), sources: map, unknowns: rows() };
/**
 * An empty list is a sound answer, but `[null]` is not: once unreadable rows are dropped and none
 * is left, the request fails. With one good row beside the null, that row is returned and one loss
 * is counted.
 */
const listing = record({ rows: required(rows(market)) });
/**
 * A side without offers must come as an empty list. Null or a record in its place fails the whole
 * book, as does a side where no row has a price.
 */
const bookSide = required(rows({ priceCents: key }));
/**
 * It has no `ok`, so `readReply` throws when a preview is refused. `blockers` must be sent, even
 * if empty; a lone text such as "Closed." becomes a list of one, and missing `warnings` become an
 * empty list.
 */
const preview = { blockers: required(texts), warnings: texts };
/**
 * Spread into rows that belong to a market; a row without the id is dropped and counted as lost.
 */
const inMarket = { conditionId: key };
/**
 * Rows need both ids here. A numeric `localId` above 9007199254740991 counts as missing, since its
 * last digits can't be relied on.
 */
const orderLog = record({ orders: required(rows({ ...inMarket, localId: key })) });
/** A wallet that could not be read, or holds nothing, may come without positions. */
const portfolio = record({
  walletReadable: flag,
  positions: readableIfSent(rows({ ...inMarket, sources: map, unknowns: rows() })),
});

/**
 * A missing region becomes null; a bare `record()` would turn it into an empty record, which
 * passes a check for truth.
 */
const region = nullable(record());
/**
 * None of its fields is required, so any filled record passes and gets an empty `byNetwork` and
 * two nulls where it lacks them. A wholly empty one fails in `readReply`, and in `readEvent`
 * through `required`.
 */
export const account = record({
  byNetwork: map,
  tradingRegion: region,
  tradingRestriction: nullable(record()),
});

/** Without its side a signal is still worth listing. */
export const signal = { id: key, direction: text(() => "—") };

/**
 * Only `running` is indispensable, and it must be a real boolean: the text "no" fails the request
 * instead of counting as true. Missing `sessions`, `audit` and `agents` become empty lists.
 */
const agentServer = record({
  running: flag,
  sessions: rows(),
  audit: rows(),
  agents: rows(),
  // An empty list means that nothing waits; without one, the activity log tells.
  pendingApprovals: optional(rows()),
  lossToday: optional(record()),
});
/**
 * Both bots must be present, but each may be bare: an empty record is accepted and gets an empty
 * `paired`.
 */
const chatBot = required(record({ paired: rows() }));
const chatBots = record({ discord: chatBot, telegram: chatBot, audit: rows() });

/**
 * Nothing is required, so a partial answer is filled up with empty lists and a null `noData`. An
 * answer without a single field still fails, since the backtests aren't listed in `mayBeEmpty`.
 */
const backtest = record({
  byDay: rows(),
  byHourUtc: rows(),
  equity: rows(),
  byAsset: map,
  caveats: texts,
  noData: nullable(record()),
});

/**
 * Null marks an audit that wasn't sent, which keeps it apart from one that came with empty
 * `findings`.
 */
const audit = nullable(record({ categories: texts, findings: rows() }));
/**
 * A bare set of fields, since scripts come both as rows and alone. In `scriptsList` a script
 * without `dryRun` is left out and counted; alone, it fails the request with "no dryRun". Neither
 * flag is ever assumed to be false there. Missing `assets` become null, while an empty list stays
 * one.
 */
const script = {
  id: key,
  code: key,
  enabled: flag,
  dryRun: flag,
  assets: nullable(texts),
  status: optional(record()),
  audit,
  stats: nullable(record()),
  shadowStats: nullable(record()),
};
/**
 * The four methods that change a script answer with the script as it now stands, and `scriptSave`
 * adds `scriptFindings`. There is no `ok` among these fields, so a refusal is thrown with its
 * reason.
 */
const changedScript = { script: required(record(script)) };
/**
 * A lone text in `errors` or `warnings` becomes a list of one. `scriptValidate` puts `ok` beside
 * these fields, so there `ok: false` comes back with its findings, whereas in `scriptSave` it
 * throws.
 */
const scriptFindings = { errors: texts, warnings: texts, audit };

/**
 * `terminalFlattenWallet` has two forms of answer, and the table below has room for one;
 * `readReply` takes this shape when the params contain `preview`. Missing `positions` fail a
 * preview, but become an empty list in a refusal. `satisfies` checks the shape against its type
 * without widening it.
 */
export const flattenPreviewShape = record({
  ...outcome,
  positions: required(rows()),
}) satisfies ShapeOf<FlattenPreview>;

/** Of a reply with a form of its own for refusals, the other form. */
type SoundReply<Method extends EngineMethod> = Method extends "terminalFlattenWallet"
  ? FlattenResult
  : Exclude<EngineResult<Method>, { ok: false }>;

/**
 * What each method's reply must hold. `required` marks what a reply is about: without it the request fails, since
 * "no orders" in place of "could not be read" would mislead. Lesser lists become empty.
 */
export const replyShapes: { [Method in EngineMethod]: ShapeOf<SoundReply<Method>> } = {
  ping: anything,
  shutdown: anything,
  setConfig: anything,

  runOnce: anything,
  cancelAllOpen: record({ canceled: key }),
  flatten: record({ closed: key }),
  tradingStatus: record({
    main: required(rows()),
    mainFilterCounts: map,
    c15: record({ blockReasons: map }),
  }),
  collectionStats: record({
    c15: required(record({ byInterval: optional(map), recent: rows() })),
    main: required(record({ recent: rows() })),
  }),
  exportResearch: record(),
  account,
  pnlSeries: rows({ at: key }),
  positions: rows({ id: key }),
  signals: rows(signal),
  scannerStats: record({ whales: record(), momentum: record() }),
  botRuns: record({ runs: required(rows()), activeRun: nullable(record()) }),
  dataUserPnl: record({ ok: flag, series: optional(values) }),
  dataResolutions: record({ ok: flag, resolutions: required(map) }),
  dataHolders: record({ ok: flag, holders: required(rows()) }),
  dataBiggestWinners: record({ ok: flag, winners: required(rows()) }),
  credentialStatus: record({ mainnet: optional(record()) }),
  setCredentials: anything,
  testCredentials: record({ issues: texts, fatalIssues: texts, region }),
  clearCredentials: anything,
  polymarketUrl: record(),
  healthCheck: record({ rows: required(rows({ action: nullable(map) })) }),
  paperStatus: record(),
  paperReset: anything,
  factoryReset: record({ deleted: optional(map) }),
  clearHistory: record({ deleted: optional(map) }),

  terminalDiscover: listing,
  terminalSearch: listing,
  terminalMarket: record({ market: nullable(record(market)) }),
  terminalBook: record({ bids: bookSide, asks: bookSide }),
  terminalHistory: record({ points: required(rows({ t: key })) }),
  terminalTape: record({ trades: required(rows()) }),
  terminalResolution: record({ checks: required(rows()) }),
  terminalMicro: record({ points: required(rows({ spread: key })) }),
  terminalRelated: record({ rows: required(rows(marketName)) }),
  terminalCrossVenue: record({
    polymarket: nullable(record()),
    kalshi: nullable(record()),
    match: nullable(record({ for: texts, against: texts })),
    series: rows({ t: key }),
    caveats: texts,
  }),
  terminalHealth: record({ providers: required(rows()) }),
  terminalWatchlist: record({ entries: required(rows(marketName)) }),
  terminalPreview: record(preview),
  terminalPlace: record(outcome),
  terminalCancel: record(outcome),
  terminalOrders: record({ orders: required(rows({ ...inMarket, orderId: key })) }),
  terminalStanding: record({ instructions: required(rows({ ...inMarket, id: key })) }),
  terminalFlattenWallet: record({ ...outcome, results: required(rows()) }),
  terminalSellPreview: record(preview),
  terminalSellPosition: record({ ...outcome, preview: nullable(record(preview)) }),
  terminalPortfolio: portfolio,
  terminalSettled: record({ rows: required(rows(inMarket)), totals: record() }),
  terminalFills: record({ fills: required(rows({ ...inMarket, id: key })) }),
  terminalOrderLog: orderLog,
  terminalReconcile: record(),
  terminalPaperPlace: record(outcome),
  terminalPaperPortfolio: portfolio,
  terminalPaperOrders: orderLog,
  terminalPaperCancel: record(outcome),
  terminalPaperReset: record({ message: text(() => "Done.") }),

  mcpStatus: agentServer,
  mcpSync: agentServer,
  mcpRotateToken: agentServer,
  mcpPaper: record({
    portfolio: nullable(record({ positions: required(rows()) })),
    orders: nullable(record({ orders: required(rows()) })),
  }),
  mcpDecide: record(outcome),
  mcpSettleUnknown: record(outcome),
  mcpActivity: record({ orders: required(rows()), pending: required(rows()) }),
  mcpSeen: record({ clients: required(rows()) }),
  mcpHttpSnippet: record(),
  mcpAgentClosePaper: record({ ...outcome, closed: optional(values), open: optional(values) }),
  aiStatus: record({ models: map, keys: map, capabilities: optional(map), prices: optional(map) }),
  aiAnalyze: record({
    ok: flag,
    sources: rows({ url: key }),
    resolutionNotes: texts,
    drivers: texts,
    unknowns: texts,
    reasoning: texts,
  }),
  aiSetKey: record({ ...outcome, models: optional(texts) }),
  aiListModels: record({ ...outcome, models: required(texts) }),
  aiCheckProvider: record({ ...outcome, models: optional(texts), modelInfo: optional(rows()) }),
  aiScoreboard: record({
    overall: required(record()),
    byAgent: rows({ models: texts, clients: texts }),
    buckets: rows(),
    recent: required(rows()),
  }),
  autopilotStatus: record({
    limits: optional(record()),
    today: optional(record()),
    runs: optional(rows({ tools: rows() })),
  }),
  autopilotRunNow: record(outcome),
  remoteStatus: chatBots,
  remoteSetToken: record(outcome),
  remotePairCode: record({ code: key }),
  remoteAddPaired: record({ paired: required(rows()) }),
  remoteUnpair: record({ paired: required(rows()) }),
  remoteSync: chatBots,
  remoteTest: record({ message: text(() => "") }),

  crypto15m: record({ constants: record(), assets: required(rows()) }),
  crypto15mStatus: record({
    sizing: record(),
    stats: record(),
    open: required(rows()),
    recent: required(rows()),
    modelCalibration: nullable(record()),
    byStrategy: optional(rows()),
  }),
  c15History: record({ rows: required(rows()) }),
  c15Backtest: backtest,
  mainBacktest: backtest,
  perpsBoard: record({ ok: flag, markets: required(rows()) }),
  perpsStatus: record({
    trading: flag,
    link: nullable(record()),
    account: nullable(record()),
    markets: nullable(rows({ resting: rows(), desired: rows() })),
    recentFills: nullable(rows()),
    today: nullable(record()),
    stats7d: nullable(record()),
    localWeek: nullable(record()),
    rewards: nullable(rows()),
    feed: nullable(record({ subscribed: texts })),
  }),
  perpsLink: record(outcome),
  perpsUnlink: record(outcome),
  perpsFlatten: record(outcome),
  perpsCancelAll: record(outcome),
  perpsBacktest: record({
    ok: flag,
    runs: required(rows({ config: anything, totals: record(), markets: rows({ equity: values }) })),
    markets: texts,
    assumptions: texts,
  }),
  copyStatus: record({ wallets: required(rows()), sizing: record() }),
  scriptsList: record({ scripts: required(rows(script)) }),
  scriptSave: record({ ...changedScript, ...scriptFindings }),
  scriptDelete: record({ ok: flag }),
  scriptSetEnabled: record(changedScript),
  scriptSetAssets: record(changedScript),
  scriptSetDryRun: record(changedScript),
  scriptShadowOrders: record({ orders: required(rows()) }),
  scriptValidate: record({ ok: flag, ...scriptFindings }),
  scriptBacktest: record({
    caveats: texts,
    byAsset: map,
    signalResult: nullable(record({ caveats: texts })),
    scriptLogs: optional(texts),
  }),
  scriptContextPack: record({ text: key }),
  scriptApiDocs: record({
    fields: required(rows()),
    injected: optional(texts),
    rails: record(),
    examples: rows(),
    presets: optional(rows()),
  }),
};
