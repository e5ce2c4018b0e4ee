/*
 * Declares, in types alone, what a page can call: members that return a promise are requests,
 * those that return void are commands, and `Subscribe` members listen to pushes. Each member needs
 * a row in `bridgeMembers`, which decides how its arguments travel. `EngineAnswer` ties a member
 * to one method of the engine's protocol, so a change to that method's result shows up at the
 * pages' calls when they compile. Its second parameter names what the page gets while the engine
 * is down. Members typed with `ResultEnvelope` instead have to be unwrapped before their payload
 * can be read.
 */
import type { AiProviderId } from "../ai/aiProviderId";
import type { AppConfig, ConfigPatch } from "../config/appConfig";
import type { BackendInfo } from "../engine/backendInfo";
import type { CredentialSave, CredentialStatus, CredentialTestResult } from "../engine/credentials";
import type { EngineEvents } from "../engine/events";
import type { DeletedRows, EngineAction, ListFilter, MarketReference } from "../engine/ledger";
import type { EngineMethod, EngineParams, EngineResult } from "../engine/protocol";
import type { ChatPlatform } from "../engine/remote";
import type { ScriptRecord } from "../engine/scripts";
import type { ChartRange, ContractSide } from "../engine/terminalMarkets";
import type { FlattenPosition, FlattenPreview, FlattenResult, OrderRequest } from "../engine/terminalOrders";
import type { VenuePnlInterval, WinnersPeriod } from "../engine/venueData";
import type { LogEntry } from "../logs/logEntry";
import type { McpClientId, McpClientRow, McpInstallResult } from "../mcpClients/mcpClientRow";
import type { BuiltinStrategy, ProfileScope, StrategyProfile } from "../profiles/strategyProfile";
import type { ResultEnvelope } from "../results/resultEnvelope";
import type { AppState, UiMode } from "../state/appState";

/** The pages' only access to the host, in their global scope under the name `tavrek`. */
export interface DesktopBridge {
  app: {
    version(): Promise<string>;
    openExternal(url: string): Promise<void>;
    showItemInFolder(path: string): Promise<void>;
    /**
     * The three arguments travel as one record; without a name, its `name` key is still there and
     * holds undefined.
     */
    saveVideo(bytes: Uint8Array, ext: "mp4" | "webm", name?: string): Promise<ResultEnvelope<string>>;
    getUserDataPath(): Promise<string>;
    factoryReset(): Promise<ResultEnvelope<DeletedRows>>;
    clearHistory(): Promise<ResultEnvelope<DeletedRows>>;
    /**
     * The payload type comes from the engine's event "data:reset", but the push is named
     * "app:dataReset". No type links the two names, so a change to either has to be carried over
     * by hand; the same goes for the other subscriptions typed from `EngineEvents`.
     */
    onDataReset: Subscribe<EngineEvents["data:reset"]>;
    /**
     * Shares the channel "state:markOnboardingSeen" with the member of that name in `state`, so
     * both reach the same place.
     */
    markOnboardingSeen(): Promise<ResultEnvelope>;
    isVisible(): Promise<boolean>;
    /**
     * Hears the same push as `window.onVisibility`.
     */
    onVisibility: Subscribe<boolean>;
  };
  accounts: {
    current(): Promise<string>;
    list(): Promise<AccountListEntry[]>;
    /**
     * `ok` decides which field exists: `name` can be read only after checking for true, `message`
     * only after checking for false.
     */
    create(name: string): Promise<{ ok: true; name: string } | { ok: false; message: string }>;
    launch(name: string): Promise<{ ok: true } | { ok: false; message: string }>;
  };
  /**
   * The setters answer with an envelope that has no state in its type; the new values come through
   * `get` or `onChange`, which both give a whole `AppState`.
   */
  state: {
    get(): Promise<AppState>;
    onChange: Subscribe<AppState>;
    setStartMinimized(on: boolean): Promise<ResultEnvelope>;
    setStartWithWindows(on: boolean): Promise<ResultEnvelope>;
    setEnableDiscordRpc(on: boolean): Promise<ResultEnvelope>;
    acceptDisclaimer(): Promise<ResultEnvelope>;
    setUiMode(mode: UiMode): Promise<ResultEnvelope>;
    resetOnboarding(): Promise<ResultEnvelope>;
    markOnboardingSeen(): Promise<ResultEnvelope>;
  };
  /**
   * Each call that changes the configuration answers with a whole `AppConfig`, so the caller needs
   * no `get` afterwards. This group has no subscription.
   */
  config: {
    get(): Promise<AppConfig>;
    update(patch: ConfigPatch): Promise<AppConfig>;
    /**
     * Takes the same partial type as `update`, so the compiler doesn't insist on a full
     * configuration.
     */
    replace(config: ConfigPatch): Promise<AppConfig>;
    reset(): Promise<AppConfig>;
    listStrategies(): Promise<BuiltinStrategy[]>;
    applyStrategy(id: string): Promise<AppConfig>;
  };
  profiles: {
    list(): Promise<StrategyProfile[]>;
    /**
     * Arguments go by position, so a scope without a description needs undefined in between. With
     * the name alone, a list of one is sent.
     */
    save(name: string, description?: string, scope?: ProfileScope): Promise<ResultEnvelope<StrategyProfile>>;
    apply(id: string): Promise<ResultEnvelope<AppConfig>>;
    rename(id: string, name: string): Promise<ResultEnvelope>;
    delete(id: string): Promise<ResultEnvelope>;
    duplicate(id: string): Promise<ResultEnvelope<StrategyProfile>>;
    export(id: string): Promise<ResultEnvelope<string>>;
    import(text: string): Promise<ResultEnvelope<StrategyProfile>>;
  };
  credentials: {
    status(): Promise<CredentialStatus>;
    /**
     * Comes from the engine, whereas `status` isn't tied to an engine method; `openingRequests`
     * asks for both.
     */
    statusAll(): EngineAnswer<"credentialStatus">;
    save(payload: Partial<CredentialSave>): Promise<ResultEnvelope>;
    /**
     * Without `env` the argument list is empty, so the receiving side has to settle which one is
     * meant; `clear` works the same way.
     */
    test(env?: string): Promise<ResultEnvelope<CredentialTestResult>>;
    clear(env?: string): Promise<ResultEnvelope>;
    onChanged: Subscribe<EngineEvents["credentials:changed"]>;
  };
  /**
   * Starting, stopping and restarting tell only how the request went. The status itself comes from
   * `info` and later from `onInfo`, both with the same type, so one handler can serve both.
   */
  backend: {
    info(): Promise<BackendInfo>;
    start(): Promise<ResultEnvelope>;
    stop(): Promise<ResultEnvelope>;
    restart(): Promise<ResultEnvelope>;
    onInfo: Subscribe<BackendInfo>;
    /**
     * The engine's result sits inside an envelope here, unlike in members typed with
     * `EngineAnswer`.
     */
    runOnce(action: EngineAction): Promise<ResultEnvelope<EngineResult<"runOnce">>>;
  };
  trading: {
    setEnabled(on: boolean): Promise<ResultEnvelope>;
    cancelAllOpen(): Promise<ResultEnvelope<EngineResult<"cancelAllOpen">>>;
    flatten(): Promise<ResultEnvelope<EngineResult<"flatten">>>;
    /**
     * Null isn't in the type, so a stopped engine can't be recognized from this answer;
     * `backend.info` has to be asked.
     */
    status(): EngineAnswer<"tradingStatus">;
    /**
     * Null while the engine is down, so check before reading fields; the same holds for
     * `exportData`.
     */
    collection(): EngineAnswer<"collectionStats", null>;
    exportData(): EngineAnswer<"exportResearch", null>;
  };
  data: {
    account(): EngineAnswer<"account">;
    pnlSeries(sinceHours: number): EngineAnswer<"pnlSeries">;
    positions(filter?: ListFilter): EngineAnswer<"positions">;
    signals(filter?: ListFilter): EngineAnswer<"signals">;
    scannerStats(): EngineAnswer<"scannerStats">;
    /**
     * The row always sends two values and turns a missing `env` into null: a call without
     * arguments sends `[null, undefined]`.
     */
    botRuns(env?: string | null, limit?: number): EngineAnswer<"botRuns">;
    onAccount: Subscribe<EngineEvents["account:update"]>;
    onPosition: Subscribe<EngineEvents["position:update"]>;
    onSignal: Subscribe<EngineEvents["signal:new"]>;
    /**
     * A push of its own with its own payload type; listening to `onSignal` doesn't subscribe to
     * it.
     */
    onSignalBatch: Subscribe<EngineEvents["signal:batch"]>;
  };
  polydata: {
    userPnl(interval: VenuePnlInterval): EngineAnswer<"dataUserPnl">;
    resolutions(conditionIds: string[]): EngineAnswer<"dataResolutions">;
    holders(conditionId: string, limit: number): EngineAnswer<"dataHolders">;
    /**
     * Without a category only the period is sent, as a list of one.
     */
    biggestWinners(period: WinnersPeriod, category?: string): EngineAnswer<"dataBiggestWinners">;
  };
  perps: {
    board(): EngineAnswer<"perpsBoard">;
    /**
     * The one member of this group whose answer may be null.
     */
    status(): EngineAnswer<"perpsStatus", null>;
    link(): EngineAnswer<"perpsLink">;
    unlink(): EngineAnswer<"perpsUnlink">;
    flatten(): EngineAnswer<"perpsFlatten">;
    cancelAll(): EngineAnswer<"perpsCancelAll">;
    /**
     * The parameter type is taken from the engine's protocol, so the page's call and the engine's
     * method can't drift apart unnoticed.
     */
    backtest(params?: EngineParams<"perpsBacktest">): EngineAnswer<"perpsBacktest">;
  };
  crypto15m: {
    snapshot(): EngineAnswer<"crypto15m">;
    status(): EngineAnswer<"crypto15mStatus">;
    history(options?: ListFilter): EngineAnswer<"c15History">;
    backtest(params?: EngineParams<"c15Backtest">): EngineAnswer<"c15Backtest", null>;
    /**
     * Calls the engine's "mainBacktest", not a method of the 15-minute engine, though it stands in
     * this group.
     */
    backtestMain(params?: EngineParams<"mainBacktest">): EngineAnswer<"mainBacktest", null>;
    onAutoOff: Subscribe<EngineEvents["crypto15m:autoOff"]>;
  };
  scripts: {
    list(): EngineAnswer<"scriptsList">;
    /**
     * `shown` has to survive the packing: the row here lets two arguments through, and those of
     * the three setters below let three. A smaller count would silently cut it off, and the engine
     * would have nothing to compare with.
     */
    save(script: EngineParams<"scriptSave">, shown?: ShownScript): EngineAnswer<"scriptSave">;
    delete(id: string): EngineAnswer<"scriptDelete">;
    setEnabled(id: string, enabled: boolean, shown?: ShownScript): EngineAnswer<"scriptSetEnabled">;
    setAssets(id: string, assets: string[] | null, shown?: ShownScript): EngineAnswer<"scriptSetAssets">;
    setDryRun(id: string, dryRun: boolean, shown?: ShownScript): EngineAnswer<"scriptSetDryRun">;
    /**
     * Like `importFile` and `exportPack`, answers with an envelope around a string and isn't tied
     * to an engine method.
     */
    exportFile(name: string, code: string): Promise<ResultEnvelope<string>>;
    importFile(): Promise<ResultEnvelope<string>>;
    shadowOrders(id: string, limit: number): EngineAnswer<"scriptShadowOrders">;
    validate(code: string): EngineAnswer<"scriptValidate">;
    backtest(params: EngineParams<"scriptBacktest">): EngineAnswer<"scriptBacktest", null>;
    contextPack(): EngineAnswer<"scriptContextPack">;
    docs(): EngineAnswer<"scriptApiDocs">;
    exportPack(): Promise<ResultEnvelope<string>>;
    onStatus: Subscribe<EngineEvents["script:status"]>;
    onLog: Subscribe<EngineEvents["script:log"]>;
  };
  copy: {
    status(): EngineAnswer<"copyStatus">;
  };
  polymarket: {
    marketUrl(params: MarketReference): EngineAnswer<"polymarketUrl">;
  };
  /**
   * Lookups by `conditionId` travel as one record with named keys, while orders, ids and
   * ready-made parameter records travel by position. `tape("m1", 50)`, for example, sends `[{
   * conditionId: "m1", limit: 50 }]`.
   */
  terminal: {
    discover(params: EngineParams<"terminalDiscover">): EngineAnswer<"terminalDiscover">;
    search(params: EngineParams<"terminalSearch">): EngineAnswer<"terminalSearch">;
    market(conditionId: string): EngineAnswer<"terminalMarket">;
    book(conditionId: string, side: ContractSide): EngineAnswer<"terminalBook">;
    history(conditionId: string, side: ContractSide, interval: ChartRange): EngineAnswer<"terminalHistory">;
    tape(conditionId: string, limit: number): EngineAnswer<"terminalTape">;
    resolution(conditionId: string): EngineAnswer<"terminalResolution">;
    micro(conditionId: string, side: ContractSide): EngineAnswer<"terminalMicro">;
    related(conditionId: string, limit?: number): EngineAnswer<"terminalRelated">;
    crossVenue(conditionId: string, interval: ChartRange): EngineAnswer<"terminalCrossVenue">;
    health(): EngineAnswer<"terminalHealth">;
    watchlist(params: EngineParams<"terminalWatchlist">): EngineAnswer<"terminalWatchlist">;
    /**
     * Takes only the `order` part of the engine's parameters and sends it bare, so the receiving
     * side has to put it back under that key. `place`, `sellPreview`, `sellPosition` and
     * `paperPlace` do the same.
     */
    preview(order: EngineParams<"terminalPreview">["order"]): EngineAnswer<"terminalPreview">;
    place(order: EngineParams<"terminalPlace">["order"]): EngineAnswer<"terminalPlace">;
    cancel(orderId: string): EngineAnswer<"terminalCancel">;
    /** Cancels a resting order and sends what is left of it again as its `replacement`. */
    reprice(orderId: string, replacement: OrderRequest): Promise<RepriceResult>;
    /**
     * Without an id a record still goes out, with `conditionId` undefined, so the receiver can
     * read the key without checking for the record first.
     */
    orders(conditionId?: string): EngineAnswer<"terminalOrders">;
    /** `isPaper` is the mode that the window shows; it goes with what would belong to whatever mode the engine is in. */
    standing(params: EngineParams<"terminalStanding">, isPaper?: boolean): EngineAnswer<"terminalStanding">;
    /**
     * This member, `reprice` and `flattenWallet` have answer types of their own instead of the
     * result of a single engine method.
     */
    flattenPreview(): Promise<FlattenPreview>;
    /** Sells no more than was `listed`. */
    flattenWallet(listed: FlattenPosition[]): Promise<FlattenResult>;
    sellPreview(order: EngineParams<"terminalSellPreview">["order"]): EngineAnswer<"terminalSellPreview">;
    /**
     * `isPaper` is required here, so a caller can't forget to state the mode; `standing` lets it
     * be left out.
     */
    sellPosition(
      order: EngineParams<"terminalSellPosition">["order"],
      isPaper: boolean,
    ): EngineAnswer<"terminalSellPosition">;
    portfolio(): EngineAnswer<"terminalPortfolio">;
    settled(): EngineAnswer<"terminalSettled">;
    fills(limit: number): EngineAnswer<"terminalFills">;
    orderLog(limit: number): EngineAnswer<"terminalOrderLog">;
    reconcile(): EngineAnswer<"terminalReconcile">;
    onStanding: Subscribe<EngineEvents["terminal:standing"]>;
    /**
     * Typed from its own engine method, so a paper order may differ in shape from the one that
     * `place` takes.
     */
    paperPlace(order: EngineParams<"terminalPaperPlace">["order"]): EngineAnswer<"terminalPaperPlace">;
    paperPortfolio(): EngineAnswer<"terminalPaperPortfolio">;
    paperOrders(limit: number): EngineAnswer<"terminalPaperOrders">;
    /**
     * Takes a local id, not the `orderId` of `cancel`. Both are plain strings, so the compiler
     * won't notice a mix-up.
     */
    paperCancel(localId: string): EngineAnswer<"terminalPaperCancel">;
    paperReset(): EngineAnswer<"terminalPaperReset">;
  };
  ai: {
    status(): EngineAnswer<"aiStatus">;
    analyze(conditionId: string): EngineAnswer<"aiAnalyze">;
    /**
     * Both values travel in one record under `provider` and `key`.
     */
    setKey(provider: AiProviderId, key: string): EngineAnswer<"aiSetKey">;
    listModels(provider: AiProviderId): EngineAnswer<"aiListModels">;
    checkProvider(provider: AiProviderId): EngineAnswer<"aiCheckProvider">;
    scoreboard(recent?: number): EngineAnswer<"aiScoreboard">;
  };
  autopilot: {
    /**
     * May be null while the engine is down, while the type of `runNow` has no such case.
     */
    status(): EngineAnswer<"autopilotStatus", null>;
    runNow(isPaper: boolean): EngineAnswer<"autopilotRunNow">;
  };
  paper: {
    status(): EngineAnswer<"paperStatus", null>;
    /**
     * The payload is unknown, so it must be narrowed before use.
     */
    reset(): Promise<ResultEnvelope<unknown>>;
  };
  health: {
    /**
     * Only exactly true asks for the deep check: `check()` and `check(false)` both send `[{ deep:
     * false }]`.
     */
    check(deep?: boolean): EngineAnswer<"healthCheck", null>;
  };
  remote: {
    status(): EngineAnswer<"remoteStatus">;
    setToken(platform: ChatPlatform, token: string): EngineAnswer<"remoteSetToken">;
    pairCode(platform: ChatPlatform): EngineAnswer<"remotePairCode">;
    addPaired(platform: ChatPlatform, id: string, label?: string): EngineAnswer<"remoteAddPaired">;
    /**
     * While the engine is down the answer still has `ok`, `message` and an empty `paired`. The
     * list is then empty because there is no engine to ask, not because nobody is paired.
     */
    unpair(platform: ChatPlatform, id: string): EngineAnswer<"remoteUnpair", Outcome & { paired: [] }>;
    sync(): EngineAnswer<"remoteSync">;
    test(): EngineAnswer<"remoteTest">;
  };
  mcp: {
    status(): EngineAnswer<"mcpStatus">;
    sync(): EngineAnswer<"mcpSync">;
    rotateToken(agentId: string): EngineAnswer<"mcpRotateToken">;
    /**
     * `reset` is sent as true only for exactly true, so leaving it out sends false and merely asks
     * for the account.
     */
    paper(agentId?: string, reset?: boolean): EngineAnswer<"mcpPaper">;
    /**
     * An approval needs exactly true; anything else, a missing value included, is sent as
     * `approve: false`.
     */
    decide(id: number, approve: boolean): EngineAnswer<"mcpDecide">;
    settleUnknown(id: number): EngineAnswer<"mcpSettleUnknown">;
    activity(limit?: number): EngineAnswer<"mcpActivity">;
    seen(): EngineAnswer<"mcpSeen">;
    copyHttpSnippet(agentId: string): Promise<Outcome>;
    clients(agentId?: string): Promise<McpClientRow[]>;
    /**
     * Either type may come back, so handle both before using fields that only one of them has. The
     * order of the parameters must match the keys in the row, here and in `uninstall` and
     * `copyConfig`.
     */
    install(clientId: McpClientId, agentId: string): Promise<McpInstallResult | Outcome>;
    uninstall(clientId: McpClientId, agentId: string): Promise<McpInstallResult | Outcome>;
    copyConfig(clientId: McpClientId, agentId: string): Promise<Outcome>;
    /**
     * Unlike in `Outcome`, the message may be missing.
     */
    openConfigFolder(clientId: McpClientId): Promise<{ ok: boolean; message?: string }>;
    closeAgentPaper(agentId: string): EngineAnswer<"mcpAgentClosePaper">;
    onOrder: Subscribe<EngineEvents["mcp:order"]>;
    onToolCall: Subscribe<EngineEvents["mcp:toolCall"]>;
  };
  /**
   * `tail` gives a list and `onAppend` a single entry of the same type, so a page can add pushed
   * entries to the list it fetched.
   */
  logs: {
    tail(n?: number): Promise<LogEntry[]>;
    onAppend: Subscribe<LogEntry>;
    clear(): Promise<ResultEnvelope>;
    /**
     * Resolves to nothing but is still a request: its promise lets the caller wait for the end or
     * catch a failure.
     */
    openFolder(): Promise<void>;
  };
  window: {
    /**
     * The three void members are commands: nothing comes back, so a caller can't wait for them or
     * learn whether they worked.
     */
    minimize(): void;
    maximize(): void;
    close(): void;
    isMaximized(): Promise<boolean>;
    /**
     * Tells of changes only by push; the value at the start comes from `isMaximized`.
     */
    onMaximizeChange: Subscribe<boolean>;
    isVisible(): Promise<boolean>;
    onVisibility: Subscribe<boolean>;
  };
}

/** Calls back with every payload until the returned function is called. */
export type Subscribe<Payload> = (callback: (payload: Payload) => void) => () => void;

/**
 * The two flags are independent in the type: being the default account doesn't imply being the one
 * that runs.
 */
export interface AccountListEntry {
  name: string;
  /** The account that this instance runs. */
  current: boolean;
  isDefault: boolean;
}

/** What the user saw of a script: a request that goes by something else than the engine has is refused. */
export type ShownScript = Partial<Pick<ScriptRecord, "code" | "dryRun" | "assets">>;

/**
 * Read `step` first, then the optional fields. With step "cancel" and an obstacle, the old order
 * is cancelled and no replacement was placed. If 30 of a replacement for 100 had already filled,
 * `rest` is for 70.
 */
export interface RepriceResult {
  /** How far it came: to reading the order again, cancelling it, or placing its replacement. */
  step: "read" | "cancel" | "place";
  /** The replacement, without what had filled before the cancel. */
  rest: OrderRequest;
  /** Why the next step wasn't taken, though this one succeeded. */
  obstacle?: string;
  /**
   * The type covers both methods and isn't linked to `step`, so checking `step` doesn't narrow it
   * for the compiler.
   */
  reply?: EngineResult<"terminalCancel" | "terminalPlace">;
  /** In place of the reply, with the error's name. */
  error?: string;
}

/** The engine's own reply, or what stands for it while the engine is down. */
type EngineAnswer<Method extends EngineMethod, WhenDown = never> = Promise<EngineResult<Method> | WhenDown>;

/**
 * The message is present on success as well as on failure, so only `ok` tells which it was.
 */
interface Outcome {
  ok: boolean;
  message: string;
}
