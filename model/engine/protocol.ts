import type { AppConfig } from "../config/appConfig";
import type { AgentMethods } from "./agents";
import type { AutomationMethods } from "./automation";
import type { EngineEvents } from "./events";
import type { LedgerMethods } from "./ledger";
import type { NoParams } from "./noParams";
import type { TerminalMethods } from "./terminal";

interface HostMethods {
  /** The watchdog's probe: any successful reply will do. */
  ping: { params: NoParams; reply: unknown };
  /** No reply is awaited. */
  shutdown: { params: NoParams; reply: unknown };
  /** With `pruneAgentTokens`, forget the tokens of all agents that `mcpAgents` doesn't list. */
  setConfig: { params: { config: AppConfig; pruneAgentTokens?: true }; reply: unknown };
}

/** Every request, with what goes in and what comes back: within 30 seconds, unless its method names another time. */
interface EngineMethods
  extends HostMethods,
    LedgerMethods,
    TerminalMethods,
    AgentMethods,
    AutomationMethods {}

export type EngineMethod = keyof EngineMethods;
export type EngineParams<Method extends EngineMethod> = EngineMethods[Method]["params"];
export type EngineResult<Method extends EngineMethod> = EngineMethods[Method]["reply"];

export type EngineEventName = keyof EngineEvents;

/** Host to engine, one JSON line each. */
export interface EngineRequest<Method extends EngineMethod = EngineMethod> {
  type: "rpc";
  id: string;
  method: Method;
  params: EngineParams<Method>;
}

/** Engine to host: the answer to the request with the same id. */
export interface EngineReply {
  type: "rpc";
  id: string;
  ok: boolean;
  result?: unknown;
  error?: string;
}

export interface EngineEvent<Name extends EngineEventName = EngineEventName> {
  type: "event";
  name: Name;
  data: EngineEvents[Name];
}

export interface EngineLogLine {
  type: "log";
  ts?: string;
  /** The Logs page filters by "DEBUG", "INFO", "WARN", "ERROR" and "CRITICAL". */
  level?: string;
  /** It also filters by "trader", "whale", "momentum", "backend" and "discord". */
  source?: string;
  msg: string;
}

/** What other code needs of the engine's supervisor to ask the engine. */
export interface EngineClient {
  isRunning(): boolean;
  request<Method extends EngineMethod>(
    method: Method,
    params: EngineParams<Method>,
    timeoutMs?: number,
  ): Promise<EngineResult<Method>>;
}
