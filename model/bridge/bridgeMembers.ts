/*
 * Holds one row for each member of the bridge, saying how a call of it becomes a message: a
 * request packs its arguments and brings an answer, a command only goes out, and a subscription
 * names the push it listens to. `channelOf` derives the channel from the row's place in the table,
 * and the row's `pack` shapes the arguments. The types at the end read the same table together
 * with `DesktopBridge`, so the argument types for the receiving side follow from the rows.
 * Renaming a group or member therefore also renames its channel, unless the row sets one.
 */
import type { DesktopBridge } from "./desktopBridge";

type Group = keyof DesktopBridge;

/** Sends its arguments to the host and gives back the host's answer. */
interface RequestMember {
  kind: "request";
  /**
   * Set only where a member shares the channel of another group's member; otherwise `channelOf`
   * builds the name.
   */
  channel?: string;
  /** Turns the page's arguments into those that the host receives. */
  pack(args: unknown[]): unknown[];
}

/** A request whose arguments travel as one record under these keys. */
interface RecordMember<Keys extends string[]> extends RequestMember {
  /**
   * Carries the key names in the type, from which `SentArguments` infers the record; `pack` has
   * its own hold on them through its closure.
   */
  keys: Keys;
}

/** Sends a command and gives back nothing. */
interface CommandMember {
  kind: "command";
  channel?: string;
}

/** Listens to one push of the host until its end function is called. */
interface SubscriptionMember {
  kind: "subscription";
  push: HostPush;
}

/**
 * `kind` tells the three apart; only requests have `pack`, and only subscriptions have `push`.
 */
export type BridgeMember = RequestMember | CommandMember | SubscriptionMember;

/**
 * Demands a row for each member of each group, so a member added to `DesktopBridge` doesn't
 * compile until it has one here. It checks presence, not fit: `one` for a member with two
 * parameters compiles too and drops the second, so the row has to be matched to the signature by
 * hand.
 */
type MemberTable = { [G in Group]: { [M in keyof DesktopBridge[G]]: BridgeMember } };

/** What the host sends on its own, by the name it travels under. */
export type HostPush =
  | "state:changed"
  | "backend:info"
  | "data:account"
  | "data:position"
  | "data:signal"
  | "data:signalBatch"
  | "credentials:changed"
  | "app:dataReset"
  | "crypto15m:autoOff"
  | "scripts:status"
  | "scripts:log"
  | "mcp:order"
  | "mcp:toolCall"
  | "terminal:standing"
  | "logs:append"
  | "window:maximizeChange"
  | "window:visibility";

/**
 * Sends an empty list whatever the caller passes, so an event object from a click handler stays in
 * the page. Many rows share this object: a row that needs another channel spreads it into a copy,
 * since setting `channel` on it would redirect them all.
 */
const nothing: RequestMember = { kind: "request", pack: () => [] };
/**
 * These constants run while the module loads, before the helpers further down; that works because
 * function declarations are hoisted, and would throw if the helpers became `const` arrow
 * functions.
 */
const one = inOrder(1);
const two = inOrder(2);
const three = inOrder(3);
const command: CommandMember = { kind: "command" };

/** How every member of the bridge reaches the host, or listens to it. */
export const bridgeMembers = {
  app: {
    version: nothing,
    openExternal: one,
    showItemInFolder: one,
    saveVideo: asRecord("bytes", "ext", "name"),
    getUserDataPath: nothing,
    factoryReset: nothing,
    clearHistory: nothing,
    onDataReset: subscription("app:dataReset"),
    markOnboardingSeen: { ...nothing, channel: "state:markOnboardingSeen" },
    isVisible: { ...nothing, channel: "window:isVisible" },
    onVisibility: subscription("window:visibility"),
  },
  accounts: { current: nothing, list: nothing, create: one, launch: one },
  state: {
    get: nothing,
    onChange: subscription("state:changed"),
    setStartMinimized: one,
    setStartWithWindows: one,
    setEnableDiscordRpc: one,
    acceptDisclaimer: nothing,
    setUiMode: one,
    resetOnboarding: nothing,
    markOnboardingSeen: nothing,
  },
  config: {
    get: nothing,
    update: one,
    replace: one,
    reset: nothing,
    listStrategies: nothing,
    applyStrategy: one,
  },
  profiles: {
    list: nothing,
    save: three,
    apply: one,
    rename: two,
    delete: one,
    duplicate: one,
    export: one,
    import: one,
  },
  credentials: {
    status: nothing,
    statusAll: nothing,
    save: one,
    test: one,
    clear: one,
    onChanged: subscription("credentials:changed"),
  },
  backend: {
    info: nothing,
    start: nothing,
    stop: nothing,
    restart: nothing,
    onInfo: subscription("backend:info"),
    runOnce: one,
  },
  trading: {
    setEnabled: one,
    cancelAllOpen: nothing,
    flatten: nothing,
    status: nothing,
    collection: nothing,
    exportData: nothing,
  },
  data: {
    account: nothing,
    pnlSeries: one,
    positions: one,
    signals: one,
    scannerStats: nothing,
    botRuns: { kind: "request", pack: ([env, limit]) => [env ?? null, limit] },
    onAccount: subscription("data:account"),
    onPosition: subscription("data:position"),
    onSignal: subscription("data:signal"),
    onSignalBatch: subscription("data:signalBatch"),
  },
  polydata: { userPnl: one, resolutions: one, holders: two, biggestWinners: two },
  perps: {
    board: nothing,
    status: nothing,
    link: nothing,
    unlink: nothing,
    flatten: nothing,
    cancelAll: nothing,
    backtest: one,
  },
  crypto15m: {
    snapshot: nothing,
    status: nothing,
    history: one,
    backtest: one,
    backtestMain: one,
    onAutoOff: subscription("crypto15m:autoOff"),
  },
  scripts: {
    list: nothing,
    save: two,
    delete: one,
    setEnabled: three,
    setAssets: three,
    setDryRun: three,
    exportFile: two,
    importFile: nothing,
    shadowOrders: two,
    validate: one,
    backtest: one,
    contextPack: nothing,
    docs: nothing,
    exportPack: nothing,
    onStatus: subscription("scripts:status"),
    onLog: subscription("scripts:log"),
  },
  copy: { status: nothing },
  polymarket: { marketUrl: one },
  terminal: {
    discover: one,
    search: one,
    market: asRecord("conditionId"),
    book: asRecord("conditionId", "side"),
    history: asRecord("conditionId", "side", "interval"),
    tape: asRecord("conditionId", "limit"),
    resolution: asRecord("conditionId"),
    micro: asRecord("conditionId", "side"),
    related: asRecord("conditionId", "limit"),
    crossVenue: asRecord("conditionId", "interval"),
    health: nothing,
    watchlist: one,
    preview: one,
    place: one,
    cancel: one,
    reprice: two,
    orders: asRecord("conditionId"),
    standing: two,
    flattenPreview: nothing,
    flattenWallet: one,
    sellPreview: one,
    sellPosition: two,
    portfolio: nothing,
    settled: nothing,
    fills: one,
    orderLog: one,
    reconcile: nothing,
    onStanding: subscription("terminal:standing"),
    paperPlace: one,
    paperPortfolio: nothing,
    paperOrders: one,
    paperCancel: one,
    paperReset: nothing,
  },
  ai: {
    status: nothing,
    analyze: asRecord("conditionId"),
    setKey: asRecord("provider", "key"),
    listModels: asRecord("provider"),
    checkProvider: asRecord("provider"),
    scoreboard: asRecord("recent"),
  },
  autopilot: { status: nothing, runNow: one },
  paper: { status: nothing, reset: nothing },
  health: { check: asRecordWithFlag("deep") },
  remote: {
    status: nothing,
    setToken: asRecord("platform", "token"),
    pairCode: asRecord("platform"),
    addPaired: asRecord("platform", "id", "label"),
    unpair: asRecord("platform", "id"),
    sync: nothing,
    test: nothing,
  },
  mcp: {
    status: nothing,
    sync: nothing,
    rotateToken: asRecord("agentId"),
    paper: asRecordWithFlag("agentId", "reset"),
    decide: asRecordWithFlag("id", "approve"),
    settleUnknown: asRecord("id"),
    activity: asRecord("limit"),
    seen: nothing,
    copyHttpSnippet: asRecord("agentId"),
    clients: asRecord("agentId"),
    install: asRecord("clientId", "agentId"),
    uninstall: asRecord("clientId", "agentId"),
    copyConfig: asRecord("clientId", "agentId"),
    openConfigFolder: asRecord("clientId"),
    closeAgentPaper: asRecord("agentId"),
    onOrder: subscription("mcp:order"),
    onToolCall: subscription("mcp:toolCall"),
  },
  logs: { tail: one, onAppend: subscription("logs:append"), clear: nothing, openFolder: nothing },
  window: {
    minimize: command,
    maximize: command,
    close: command,
    isMaximized: nothing,
    onMaximizeChange: subscription("window:maximizeChange"),
    isVisible: nothing,
    onVisibility: subscription("window:visibility"),
  },
} satisfies MemberTable;

/** The name under which a request or command travels: group, colon, member, unless its row names another. */
export function channelOf(group: string, name: string, member: RequestMember | CommandMember): string {
  // For example, `terminal.book` travels as "terminal:book", while `app.isVisible` names
  // "window:isVisible" and so shares the channel of `window.isVisible`.
  return member.channel ?? `${group}:${name}`;
}

/**
 * Cuts off surplus arguments but doesn't pad missing ones: with a count of 3, `["a"]` stays
 * `["a"]` and `["a", "b", "c", "d"]` becomes `["a", "b", "c"]`.
 */
function inOrder(count: number): RequestMember {
  return { kind: "request", pack: (args) => args.slice(0, count) };
}

/**
 * Pairs keys with arguments by position, so the keys must stand in the order of the member's
 * parameters; the compiler doesn't compare their names.
 */
function asRecord<const Keys extends string[]>(...keys: Keys): RecordMember<Keys> {
  return {
    kind: "request",
    keys,
    // The result is a list with exactly one record. A missing argument keeps its key with the
    // value undefined: for "conditionId" and "limit", `["m1"]` becomes `[{ conditionId: "m1",
    // limit: undefined }]`. Arguments beyond the keys are dropped.
    pack: (args) => [Object.fromEntries(keys.map((key, index) => [key, args[index]]))],
  };
}

/** As `asRecord`, but the last key is true only when its argument is exactly true. */
function asRecordWithFlag<const Keys extends string[]>(...keys: Keys): RecordMember<Keys> {
  // Position of the last key, so a flag has to be the last parameter of its member.
  const flag = keys.length - 1;
  const member = asRecord(...keys);
  // Maps over the keys, not the arguments, so the flag is filled in even when it was left out: for
  // "agentId" and "reset", `["a1"]` gives `reset: false`. Values such as 1 or "true" also become
  // false.
  const pack = (args: unknown[]) =>
    member.pack(keys.map((_key, index) => (index === flag ? args[index] === true : args[index])));
  // Keeps `kind` and `keys` of the plain record and replaces only `pack`; without `keys`,
  // `SentArguments` would take the member for one with separate arguments.
  return { ...member, pack };
}

/**
 * Accepts only names in `HostPush`, so a misspelt push doesn't compile. Two members may listen to
 * the same push, as both `onVisibility` rows do.
 */
function subscription(push: HostPush): SubscriptionMember {
  return { kind: "subscription", push };
}

/**
 * Narrows a member to a function so that `Parameters` and `ReturnType` accept it while G and M are
 * still open. `never[]` lets functions with whatever parameters match.
 */
type Member<G extends Group, M extends keyof DesktopBridge[G]> = Extract<
  DesktopBridge[G][M],
  (...args: never[]) => unknown
>;

/**
 * The type of what `asRecord` builds: the tuple's index "0" takes the first key as its name and
 * the first parameter's type as its value. Optional parameters become required keys that may hold
 * undefined, just as `pack` sends them.
 */
type RecordOf<Keys extends string[], Args extends unknown[]> = {
  [I in Extract<keyof Keys, `${number}`> as Keys[I] & string]: I extends keyof Args ? Args[I] : undefined;
};

/** What the host receives when a page calls this member. */
export type SentArguments<G extends Group, M extends keyof DesktopBridge[G]> =
  (typeof bridgeMembers)[G][M & keyof (typeof bridgeMembers)[G]] extends RecordMember<infer Keys>
    ? [RecordOf<Keys, Parameters<Member<G, M>>>]
    : Parameters<Member<G, M>>;

/** The members of a group that the host answers. */
export type RequestName<G extends Group> = {
  /**
   * Commands return void and subscriptions return a function, so both map to `never`, which the
   * lookup after the braces removes from the union.
   */
  [M in keyof DesktopBridge[G]]: Member<G, M> extends (...args: never[]) => Promise<unknown> ? M : never;
}[keyof DesktopBridge[G]];

/**
 * What the promise resolves to; for `app.isVisible` that is boolean.
 */
export type AnswerOf<G extends Group, M extends keyof DesktopBridge[G]> = Awaited<ReturnType<Member<G, M>>>;
