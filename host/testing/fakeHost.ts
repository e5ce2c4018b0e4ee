/*
 * Runs request handlers against a host made of plain fields. `ask` finds the member in
 * `bridgeMembers`, packs the arguments as its row says and passes them to the handler with
 * `#call`. That object reads the fields anew at each use, so a test can change `reply`,
 * `isRunning` or `config` between two calls and then look at the recorded arrays.
 */
import { type BridgeMember, bridgeMembers } from "#model/bridge/bridgeMembers";
import { type AppConfig, defaultConfig } from "#model/config/appConfig";
import type { LogEntry } from "#model/logs/logEntry";
import type { McpLaunchSpec } from "#model/mcpClients/mcpClientRow";
import type { HandlerCall } from "../handlers/handlerTable";

type AnyHandler = (call: HandlerCall, ...sent: unknown[]) => unknown;

/** For tests: a host whose engine gives one reply, or a function's, or fails with it, and notes what it was sent. */
export class FakeHost {
  readonly #handlers: object;
  isRunning = true;
  reply: unknown = {};
  relay: McpLaunchSpec | null = { command: "/opt/engine", args: ["--mcp"], env: { DATA: "/data" } };
  config: AppConfig = defaultConfig;
  readonly sent: unknown[][] = [];
  readonly logged: LogEntry[] = [];
  readonly pushed: unknown[][] = [];
  /** The changes of the configuration, in the order in which they were saved, shown and sent. */
  readonly announced: string[] = [];

  constructor(handlers: object) {
    this.#handlers = handlers;
  }

  /** Calls a member, such as "mcp.decide", as a page does. */
  async ask(member: string, ...args: unknown[]): Promise<unknown> {
    const [group, name] = member.split(".") as [string, string];
    const row = (bridgeMembers as Record<string, Record<string, BridgeMember>>)[group]?.[name];
    const handler = (this.#handlers as Record<string, Record<string, AnyHandler>>)[group]?.[name];
    // An unknown group, an unknown name and a member of another kind all end here, as a rejected
    // promise because the method is async.
    if (row?.kind !== "request" || !handler) throw new Error(`Nobody answers ${member}`);
    return handler(this.#call, ...row.pack(args));
  }

  /**
   * The cast hides that this is a small part of a `HandlerCall`: a handler that uses a member not
   * listed here finds undefined at run time.
   */
  readonly #call = {
    window: null,
    engine: {
      isRunning: () => this.isRunning,
      relaySpec: () => this.relay,
      request: async (...request: unknown[]) => {
        if (!this.isRunning) throw new Error("Backend not running");
        // Noted after the check above, so a request to a stopped engine leaves no trace. Undefined
        // parts are dropped, so ("list", undefined) is noted as ["list"], while a `reply` function
        // still receives them.
        this.sent.push(request.filter((part) => part !== undefined));
        const reply = typeof this.reply === "function" ? await this.reply(...request) : this.reply;
        // Applies to an `Error` set as `reply` and to one that a `reply` function returns.
        if (reply instanceof Error) throw reply;
        return reply;
      },
    },
    settings: {
      getState: () => ({ config: this.config }),
      patchConfig: (patch: Partial<AppConfig>) => {
        this.announced.push("saved");
        // A shallow merge: a nested object in the patch replaces the old one whole.
        this.config = { ...this.config, ...patch };
        return { config: this.config };
      },
    },
    logs: { append: (entry: LogEntry) => this.logged.push(entry) },
    pushToWindows: (...push: unknown[]) => this.pushed.push(push),
    broadcastState: () => this.announced.push("shown"),
    pushConfigToBackend: async () => void this.announced.push("sent"),
  } as unknown as HandlerCall;
}
