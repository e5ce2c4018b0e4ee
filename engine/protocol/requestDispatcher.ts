/*
 * Reads request lines from the host, and answers each through the engine or as the scenario
 * prescribes. Urgent methods are answered straight away, while others join a queue that is worked
 * off in short turns, with the event loop free in between. A turn starts answers without awaiting
 * them, so a delayed one holds up nobody and replies may leave in another order than the requests
 * came.
 */
import type { EngineMethod, EngineReply, EngineRequest } from "#model/engine/protocol";
import { errorText } from "#model/values/errorText";
import type { MethodOverride, ScenarioReader } from "./scenario";

interface RequestDispatcher {
  /** Takes one line as the host wrote it. */
  dispatch(line: string): void;
}

interface DispatcherOptions {
  scenario: ScenarioReader;
  call(request: EngineRequest): Promise<unknown>;
  reply(reply: EngineReply): void;
  /** A line that is no request. */
  report(problem: string): void;
}

const urgentMethods: readonly EngineMethod[] = ["ping", "shutdown"];

const TURN_MS = 25;

/** Answers requests in turns: long enough that a slow script holds them up only once, and short enough for a ping. */
export function createRequestDispatcher({
  scenario,
  call,
  reply,
  report,
}: DispatcherOptions): RequestDispatcher {
  const waiting: EngineRequest[] = [];

  async function answer(request: EngineRequest): Promise<void> {
    const { methods, otherMethods } = scenario.current();
    const isOfHost = urgentMethods.includes(request.method) || request.method === "setConfig";
    // An entry for the method itself comes first. The general override skips the host's own
    // methods, so that a test which silences all pages can still ping, configure and stop the
    // engine.
    const override: MethodOverride = methods?.[request.method] ?? (isOfHost ? null : otherMethods) ?? {};
    scenario.logRequest(request);
    if (override.delayMs) await new Promise((resolve) => setTimeout(resolve, override.delayMs));
    // Comes after the logging, so a silent request still appears in the request log.
    if (override.silent) return;
    const { id } = request;
    try {
      if (override.error !== undefined) throw new Error(override.error);
      // Tests for the key, not the value, so that a scenario can prescribe null as the reply.
      const result = "reply" in override ? override.reply : await call(request);
      reply({ type: "rpc", id, ok: true, result: withoutFigures(result ?? null, override.figures) });
    } catch (error) {
      reply({ type: "rpc", id, ok: false, error: errorText(error) });
    }
  }

  function takeTurn(): void {
    const end = performance.now() + TURN_MS;
    // Each answer runs at once up to its first wait, so the clock also counts the work done
    // directly by the call. It is checked between requests and never interrupts one.
    while (waiting[0] && performance.now() < end) void answer(waiting.shift() as EngineRequest);
    if (waiting.length > 0) setImmediate(takeTurn);
  }

  return {
    dispatch(line) {
      if (line.trim() === "") return;
      const request = readRequest(line);
      if (!request) {
        report("A line that is no request was ignored.");
        return;
      }
      if (urgentMethods.includes(request.method)) {
        void answer(request);
        return;
      }
      waiting.push(request);
      // Only the first in the queue schedules a turn. Later ones are met by that turn, or by the
      // next, which `takeTurn` schedules itself.
      if (waiting.length === 1) setImmediate(takeTurn);
    },
  };
}

function withoutFigures(result: unknown, figures: MethodOverride["figures"]): unknown {
  if (!figures) return result;
  const gap = figures === "null" ? null : undefined;
  const isFigure = (key: string, value: unknown) =>
    value === null || (typeof value === "number" && key !== "id");
  // The outermost value has an empty key and is kept. With "absent", {id: 7, price: 40, note:
  // null} becomes {id: 7}. In an array JSON has no gaps, so a figure there turns into null either
  // way.
  return JSON.parse(JSON.stringify(result, (key, value) => (key && isFigure(key, value) ? gap : value)));
}

function readRequest(line: string): EngineRequest | null {
  try {
    const request = JSON.parse(line);
    const isRequest =
      request?.type === "rpc" && typeof request.id === "string" && typeof request.method === "string";
    // Handlers can count on `params`, even if the host left it out.
    return isRequest ? { ...request, params: request.params ?? {} } : null;
  } catch {
    return null;
  }
}
