/*
 * Takes BackendSupervisor through the life of an engine: launch, requests, crashes, restarts and
 * stop. Each launch adds a FakeEngine to `engines`; a test writes lines as that engine and reads
 * with takeRequests() what the supervisor sent. Time is faked, so a delay is checked one
 * millisecond before it ends and again when it ends. Statuses, log entries and terminal output
 * gather in shared variables that are emptied before each test. The configuration tests put a
 * ConfigDelivery on the same supervisor, which asks it in turn whether a change of mode is still
 * open.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { EngineError, UnreadableReplyError } from "#model/engine/engineError";
import type { SellRequest } from "#model/engine/terminalOrders";
import type { LogEntry } from "#model/logs/logEntry";
import { BackendSupervisor } from "./backendSupervisor";
import { ConfigDelivery } from "./configDelivery";
import type { ConfigStatus } from "./configGate";
import { FakeEngine } from "./testing/fakeEngine";

/** Real texts end at half a gigabyte. */
const LONGEST_TEXT = vi.hoisted(() => 10_000);
// Lifted above the imports by Vitest, which is why the constant has to come from vi.hoisted(). The
// limit alone is replaced; the rest of the module stays real.
vi.mock("node:buffer", async (load) => ({
  ...(await load<object>()),
  constants: { MAX_STRING_LENGTH: LONGEST_TEXT },
}));

const SECOND = 1000;
const MINUTE = 60 * SECOND;

let engines: FakeEngine[];
let statuses: string[];
let logs: LogEntry[];
let beforeLaunch: ReturnType<typeof vi.fn<() => void>>;
let notifyCrashed: ReturnType<typeof vi.fn<() => void>>;
/**
 * A variable and not a fixed function, so that the configuration tests can put the state of their
 * ConfigDelivery in its place after the supervisor exists.
 */
let readConfigStatus: () => ConfigStatus;
let isPackaged: boolean;
let terminal: string;
let supervisor: BackendSupervisor;

beforeEach(() => {
  // Comes before the supervisor, whose timers must all be fake ones.
  vi.useFakeTimers();
  // Any file that exists will do. The launch is faked, but a missing engine is refused before it
  // gets that far.
  vi.stubEnv("TAVREK_ENGINE", process.execPath);
  engines = [];
  statuses = [];
  logs = [];
  beforeLaunch = vi.fn<() => void>();
  notifyCrashed = vi.fn<() => void>();
  readConfigStatus = () => ({ isLive: false, isModePending: false, isRefused: false });
  isPackaged = false;
  terminal = "";
  // Gathers the text in `terminal` instead of printing it. The true is what a stream returns when
  // it can take more.
  vi.spyOn(process.stderr, "write").mockImplementation((text) => {
    terminal += text;
    return true;
  });
  supervisor = new BackendSupervisor({
    dataFolder: "/data",
    appVersion: "1.0.0",
    // A getter, so that a test can change the value while the supervisor is in use.
    get isPackaged() {
      return isPackaged;
    },
    resourcesFolder: "/resources",
    workingFolder: "/",
    hostFolder: "/host",
    configStatus: () => readConfigStatus(),
    beforeLaunch,
    notifyCrashed,
    launch: () => {
      // Checked at each launch in this file: two engines must never live side by side, as both
      // could trade.
      expect(engines.filter((engine) => engine.isAlive)).toEqual([]);
      // The length is read before the push, so the first engine gets the process id 100 and the
      // second 101.
      engines.push(new FakeEngine(100 + engines.length));
      return lastEngine().asChildProcess();
    },
  });
  supervisor.onStatusChange(({ status }) => statuses.push(status));
  supervisor.onLog((entry) => logs.push(entry));
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  vi.mocked(process.stderr.write).mockRestore();
});

test("the first JSON line, whatever it says, opens the engine for requests", async () => {
  await supervisor.start();
  await expect(supervisor.request("ping", {})).rejects.toThrow("Backend not running");
  // Isn't JSON, so it is logged as plain output and the engine stays "starting". The carriage
  // return is removed and the empty line leaves no entry.
  lastEngine().stdout.write("Loading models\r\n\n");
  await settle();
  expect(supervisor.info().status).toBe("starting");
  // An empty level becomes INFO in the log, while the engine's own source is kept.
  lastEngine().write({ type: "log", msg: "ready", level: "", source: "trader" });
  // Lines that arrive together on stderr become one entry, which keeps a traceback in one piece.
  lastEngine().stderr.write("Traceback\n  line 1\n");
  await settle();

  expect(statuses).toEqual(["starting", "running"]);
  expect(supervisor.info()).toMatchObject({ pid: 100, pythonOk: true, lastError: null });
  expect(logs.map(({ level, source, msg }) => [level, source, msg])).toEqual([
    ["INFO", "backend", "Loading models"],
    ["INFO", "trader", "ready"],
    ["ERROR", "backend", "Traceback\n  line 1"],
  ]);
});

test("an engine that waits for a request before it says anything is told about", async () => {
  const told = /until it has written a line of JSON/;
  await supervisor.start();
  // The warning is due ten seconds after the start. One millisecond earlier there must be none.
  await vi.advanceTimersByTimeAsync(10 * SECOND - 1);
  expect(logs).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(logs).toMatchObject([{ level: "WARN", msg: expect.stringMatching(told) }]);
  expect(supervisor.info()).toMatchObject({ status: "starting", lastError: expect.stringMatching(told) });
  await makeRunning();
  expect(supervisor.info()).toMatchObject({ status: "running", lastError: null });

  // The second engine speaks in time. The log then holds two entries, the first engine's warning
  // and its exit, and a further minute adds no second warning.
  lastEngine().exit();
  await vi.advanceTimersByTimeAsync(2 * SECOND);
  await makeRunning();
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect(logs).toHaveLength(2);
});

test("every request ends with its own reply, in whatever order the engine answers", async () => {
  await startRunning();
  const answered = supervisor.request("account", {});
  const refused = supervisor.request("ping", {});
  const failed = supervisor.request("ping", {});
  const silent = supervisor.request("tradingStatus", {}, 5 * SECOND);
  const outcomes = Promise.allSettled([answered, refused, failed, silent]);
  // All four are sent at once; none waits for the reply to the one before.
  expect(lastEngine().takeRequests()).toEqual([
    { type: "rpc", id: "r1", method: "account", params: {} },
    { type: "rpc", id: "r2", method: "ping", params: {} },
    { type: "rpc", id: "r3", method: "ping", params: {} },
    { type: "rpc", id: "r4", method: "tradingStatus", params: {} },
  ]);
  // Answered backwards, so the id alone can match a reply to its request. r3 brings no error text
  // and gets the general "rpc failed".
  lastEngine().write(
    { type: "rpc", id: "r3", ok: false },
    { type: "rpc", id: "r2", ok: false, error: "[busy] later" },
    { type: "rpc", id: "r1", ok: true, result: { totalUsd: 12 } },
  );
  await vi.advanceTimersByTimeAsync(5 * SECOND);
  // r4 was given up when its five seconds ended. This reply finds nobody waiting and must change
  // nothing.
  lastEngine().write({ type: "rpc", id: "r4", ok: true, result: "too late" });

  expect(
    (await outcomes).map((outcome) => ("value" in outcome ? outcome.value : outcome.reason.message)),
  ).toMatchObject([
    { totalUsd: 12 },
    "[busy] later",
    "rpc failed",
    "RPC tradingStatus timed out after 5000ms",
  ]);
});

test("an engine that ends answers everyone who waits, and the next one goes on counting ids", async () => {
  await startRunning();
  const answered = supervisor.request("account", {});
  const unanswered = expect(supervisor.request("ping", {})).rejects.toThrow("backend exited");
  const first = lastEngine();
  // The process is gone, but what it wrote may still be in the pipes. The reply to r1 therefore
  // still counts, and r2 fails once the pipes are closed.
  first.exitWithOpenPipes(1);
  first.write({ type: "rpc", id: "r1", ok: true, result: { totalUsd: 7 } });
  await settle();
  first.closePipes();
  await unanswered;
  expect(await answered).toMatchObject({ totalUsd: 7 });

  await vi.advanceTimersByTimeAsync(2 * SECOND);
  await makeRunning();
  supervisor.request("ping", {}).catch(() => {});
  // The count goes on from r1 and r2. If it began anew, a late reply to an old request could pass
  // for the answer to a new one.
  expect(lastEngine().takeRequests()).toMatchObject([{ id: "r3" }]);
});

test("a reply that can't be read fails its request", async () => {
  await startRunning();
  const positions = supervisor.request("positions", {});
  // `ok` is true, but null is no list of positions. The caller gets an error instead of a value of
  // the wrong shape.
  lastEngine().write({ type: "rpc", id: "r1", ok: true, result: null });
  await expect(positions).rejects.toThrow("could not be read");

  const order = supervisor.request("terminalCancel", { orderId: "o1" });
  // `ok` is the number 1 and not true, so even a reply with a friendly message isn't believed. The
  // error's type tells the caller that the outcome is unknown and not refused.
  lastEngine().write({ type: "rpc", id: "r2", ok: 1, result: { ok: true, message: "Cancelled." } });
  await expect(order).rejects.toThrow(UnreadableReplyError);
});

test("an error that would cover the window is cut, wherever it stands, and whole in the log once a minute", async () => {
  await startRunning();
  const events: unknown[] = [];
  supervisor.onEvent((_name, data) => events.push(data));
  // 4 characters and 600 times 3 make 1804, of which the first 500 are kept.
  const whole = `502 ${"<p>".repeat(600)}`;
  const cut = `${whole.slice(0, 500)}… (the rest is in the log)`;
  const failed = expect(supervisor.request("ping", {})).rejects.toThrow(new EngineError(cut));
  const tested = supervisor.request("testCredentials", {});
  // The same text stands in two fields: `result` is cut, `title` passes whole.
  const fired = { type: "event", name: "terminal:standing", data: { title: whole, result: whole } };
  lastEngine().write(
    { type: "rpc", id: "r1", ok: false, error: whole },
    { type: "rpc", id: "r2", ok: true, result: { issues: [whole], region: { message: whole } } },
    fired,
  );
  await failed;
  expect(await tested).toMatchObject({ issues: [cut], region: { message: cut } });
  expect(events).toEqual([{ title: whole, result: cut }]);
  // The text was cut in four places, but it is logged once.
  expect(logs).toMatchObject([{ level: "WARN", msg: whole }]);

  // After a minute the same text may be logged again, which makes the second entry.
  await vi.advanceTimersByTimeAsync(MINUTE);
  lastEngine().write(fired);
  await settle();
  expect(logs).toHaveLength(2);
});

test("a method that the engine doesn't have or answer is named in the terminal, once", async () => {
  const complain = vi.spyOn(console, "error").mockImplementation(() => {});
  await startRunning();
  // "positions" fails twice and is named once. The index gives the ids r1 to r3, in step with the
  // supervisor's count.
  for (const [index, method] of (["positions", "positions", "account"] as const).entries()) {
    const asked = expect(supervisor.request(method, {})).rejects.toThrow("unknown method");
    lastEngine().write({ type: "rpc", id: `r${index + 1}`, ok: false, error: `unknown method: ${method}` });
    await asked;
  }
  const unanswered = expect(supervisor.request("signals", {}, SECOND)).rejects.toThrow("timed out");
  await vi.advanceTimersByTimeAsync(SECOND);
  await unanswered;
  // Flattened, the calls show one text each: two for unknown methods and one for the method that
  // stayed silent until its time was up.
  expect(complain.mock.calls.flat()).toEqual([
    expect.stringContaining("positions"),
    expect.stringContaining("account"),
    expect.stringContaining("didn't answer the method signals"),
  ]);
  complain.mockRestore();
});

test("a wallet with the exchange's credentials counts as working until the engine itself says more", async () => {
  await startRunning();
  const readWallet = async (id: string) => {
    const asked = supervisor.request("credentialStatus", {});
    // A key and credentials are a mere sign that the wallet works, so authOk becomes true for want
    // of better knowledge.
    const mainnet = { hasWalletKey: true, hasApiCreds: true };
    lastEngine().write({ type: "rpc", id, ok: true, result: { current: "mainnet", mainnet } });
    await asked;
    return supervisor.info().authOk;
  };
  expect(await readWallet("r1")).toBe(true);
  // The engine's own word outranks that sign: the second reply has the same content as the first
  // and leaves authOk false.
  lastEngine().write({ type: "event", name: "backend:authChanged", data: { authOk: false } });
  expect(await readWallet("r2")).toBe(false);
});

describe("the configuration", () => {
  let config: typeof defaultConfig;
  let delivery: ConfigDelivery;
  const configError = () => supervisor.info().configError;
  const isModePending = () => delivery.status().isModePending;

  // Puts a new object in place, even without a patch, and sends it. The promise ends when the
  // outcome is known or has taken too long.
  function change(patch: Partial<typeof config> = {}): Promise<void> {
    config = { ...config, ...patch };
    return delivery.send();
  }

  // Returns the oldest request not yet taken, so earlier ones have to be taken first or the wrong
  // one comes back.
  function switchTo(accountMode: "live" | "paper") {
    void change({ accountMode });
    return lastEngine().takeRequests()[0];
  }

  // Returns after the supervisor has handled the reply, so a test may check the state in its next
  // line.
  async function answer(request: { id: string } | undefined, reply: object): Promise<void> {
    lastEngine().write({ type: "rpc", id: request?.id, ...reply });
    await settle();
  }

  beforeEach(async () => {
    // Live, while a new engine is in Paper. A change of mode is therefore open from the start, and
    // most tests first answer the setConfig that goes out when the engine runs.
    config = { ...defaultConfig, accountMode: "live" };
    delivery = new ConfigDelivery(supervisor, () => config);
    readConfigStatus = () => delivery.status();
    await startRunning();
  });

  test("is sent again, ever later and always the newest, until the engine takes it", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: true });
    void delivery.send({ pruneAgentTokens: true });
    // Changed after the sending. The attempts that follow read the configuration anew and so carry
    // "paper", but they keep the pruneAgentTokens of the first.
    config = { ...config, accountMode: "paper" };
    // The pause doubles after each refusal. The time is checked to the millisecond at both of its
    // ends.
    for (const delayMs of [2 * SECOND, 4 * SECOND, 8 * SECOND]) {
      await answer(lastEngine().takeRequests()[0], { ok: false, error: "disk full" });
      expect(configError()).toBe("disk full");
      await vi.advanceTimersByTimeAsync(delayMs - 1);
      expect(lastEngine().takeRequests()).toEqual([]);
      await vi.advanceTimersByTimeAsync(1);
    }
    const [last] = lastEngine().takeRequests();
    expect(last).toMatchObject({ params: { config: { accountMode: "paper" }, pruneAgentTokens: true } });
    await answer(last, { ok: true });
    expect(supervisor.info()).not.toHaveProperty("configError");
    // The retries took 14 seconds and this adds 30, so the ping that is due each minute can't be
    // mistaken for another attempt.
    await vi.advanceTimersByTimeAsync(30 * SECOND);
    expect(lastEngine().takeRequests()).toEqual([]);
  });

  test("counts as not taken after three silent seconds; nobody waits for it any longer", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: true });
    const reported = vi.fn();
    void delivery.send().then(() => reported(configError()));
    // The promise is still open just before three seconds. At three it ends with "No answer yet.",
    // but the request lives on, and its late reply clears the error.
    await vi.advanceTimersByTimeAsync(3 * SECOND - 1);
    expect([configError(), reported.mock.calls]).toEqual([undefined, []]);
    await vi.advanceTimersByTimeAsync(1);
    expect(reported).toHaveBeenCalledWith("No answer yet.");
    await answer(lastEngine().takeRequests()[0], { ok: true });
    expect(configError()).toBeUndefined();
  });

  test("is never late with an engine that takes a second for each of many changes", async () => {
    const sent = lastEngine().takeRequests();
    for (let second = 0; second < 6; second++) {
      for (const _ of ["one", "another"]) void change();
      await vi.advanceTimersByTimeAsync(SECOND);
      // Answers what was sent in the round before, two seconds after its sending. Some request is
      // open during all six seconds, yet none reaches three, so the limit has to be counted for
      // each request by itself.
      for (const request of sent.splice(0)) await answer(request, { ok: true });
      sent.push(...lastEngine().takeRequests());
      expect(configError()).toBeUndefined();
    }
  });

  test("is awaited until its outcome is known, when the engine refused it beside another one", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: true });
    const reported = vi.fn();
    void change().then(() => reported(configError()));
    void change();
    // It is on its way already.
    void delivery.send();
    // The two change() calls give a request each, though their content is equal. The send() of the
    // unchanged object adds none.
    const [first, second, ...others] = lastEngine().takeRequests();
    expect(others).toEqual([]);
    await answer(first, { ok: false, error: "disk full" });
    // The second request may still succeed, so the first refusal settles nothing. The outcome that
    // is reported is that of the last one.
    expect(reported).not.toHaveBeenCalled();
    await answer(second, { ok: false, error: "disk still full" });
    expect(reported).toHaveBeenCalledWith("disk still full");
  });

  test("holds back what would spend from the moment in which another mode is saved", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: true });
    const sell = () => supervisor.request("terminalSellPosition", { order: {} as SellRequest });
    // Saved but not yet sent. From here the engine is in another mode than the user chose, and an
    // order would be placed in the wrong one.
    config = { ...config, accountMode: "paper" };
    await expect(sell()).rejects.toThrow(
      new EngineError("Waiting for the engine to take the change of mode. Nothing was sent."),
    );
    void delivery.send();
    // The refused order never reached the engine: the configuration is all that was sent.
    const [toPaper, ...others] = lastEngine().takeRequests();
    expect(others).toEqual([]);
    await answer(toPaper, { ok: true });
    sell().catch(() => {});
    expect(lastEngine().takeRequests()).toMatchObject([{ method: "terminalSellPosition" }]);
  });

  test.each(["aAbB", "abAB"])(
    "leaves the mode open while an engine that takes and answers two in the order %s may be in the other one",
    async (order) => {
      await answer(lastEngine().takeRequests()[0], { ok: true });
      for (const [first, second] of [
        ["paper", "live"],
        ["live", "paper"],
      ] as const) {
        // Brings the engine into the second mode and waits for its answer, so each round begins
        // with nothing open.
        await answer(switchTo(second), { ok: true });
        expect(isModePending()).toBe(false);
        let engineMode: string = second;
        // Both are sent before the first step, and a comes before b, so the saved mode is the
        // second from here on.
        const requests = { a: switchTo(first), b: switchTo(second) };
        for (const step of order) {
          // A small letter means that the engine takes the request, a capital that its answer
          // arrives. With "abAB" it has taken both before it answers either.
          if (step === "a" || step === "b") engineMode = step === "a" ? first : second;
          else await answer(requests[step === "A" ? "a" : "b"], { ok: true });
          // Whenever the engine isn't in the saved mode, the mode has to count as open. For "aAbB"
          // with Paper and Live: after a and A the engine is in Paper while Live is saved, and b
          // brings it to Live.
          expect(isModePending() || engineMode === second).toBe(true);
        }
        expect(isModePending()).toBe(false);
      }
    },
  );

  test("leaves the mode open after half a silent minute, until the engine answers the next attempt", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: true });
    const lost = switchTo("paper");
    // The request itself times out now. Whether the engine took it is unknown, so the mode stays
    // open.
    await vi.advanceTimersByTimeAsync(30 * SECOND);
    expect([isModePending(), configError()]).toEqual([true, expect.stringContaining("timed out")]);
    await vi.advanceTimersByTimeAsync(2 * SECOND);
    // An answer to a request that was given up proves nothing any more; the attempt sent two
    // seconds after the timeout has to be answered.
    await answer(lost, { ok: true });
    expect(isModePending()).toBe(true);
    await answer(lastEngine().takeRequests()[0], { ok: true });
    expect([isModePending(), configError()]).toEqual([false, undefined]);
  });

  test("finds each new engine in Paper, also one that refuses every configuration", async () => {
    expect(isModePending()).toBe(true);
    await answer(lastEngine().takeRequests()[0], { ok: true });
    switchTo("paper");
    expect(isModePending()).toBe(true);
    // The engine was in Live and ends before it answers. Its successor begins in Paper, which is
    // what is saved, so the mode is settled even though the configuration is refused.
    lastEngine().exit();
    await vi.advanceTimersByTimeAsync(2 * SECOND);
    await makeRunning();
    await answer(lastEngine().takeRequests()[0], { ok: false, error: "disk full" });
    expect([isModePending(), configError()]).toEqual([false, "disk full"]);
  });

  test("is no fault of an engine that has ended, and not taken until the next one answers", async () => {
    await answer(lastEngine().takeRequests()[0], { ok: false, error: "disk full" });
    lastEngine().exit();
    // No engine is there to be blamed while the next one is awaited.
    expect(configError()).toBeUndefined();
    await vi.advanceTimersByTimeAsync(2 * SECOND);
    const reported: unknown[] = [];
    // Subscribes after the restart, so the first report is the one for "running". It shows the old
    // refusal again until the new engine takes the configuration.
    supervisor.onStatusChange((info) => reported.push(info.configError));
    await makeRunning();
    const requests = lastEngine().takeRequests();
    // One request and no more, although the retry of the refused one was due in the same two
    // seconds as the restart.
    expect(requests).toMatchObject([{ method: "setConfig" }]);
    await answer(requests[0], { ok: true });
    expect(reported).toEqual(["disk full", undefined]);
  });
});

test("an engine with closed input refuses the request at once", async () => {
  await startRunning();
  // Without this check the caller would wait for a reply to something that was never written.
  lastEngine().stdin.destroy();
  await expect(supervisor.request("ping", {})).rejects.toThrow("Backend stdin not writable");
});

test("events reach every subscriber until it leaves, also when another one fails", async () => {
  const complain = vi.spyOn(console, "error").mockImplementation(() => {});
  const received: unknown[] = [];
  await startRunning();
  // Subscribed first, so its error comes before the other subscriber's turn and must not take that
  // turn away.
  supervisor.onEvent(() => {
    throw new Error("subscriber");
  });
  const unsubscribe = supervisor.onEvent((name, data) =>
    received.push([name, data, supervisor.info().authOk]),
  );
  lastEngine().write({ type: "event", name: "backend:authChanged", data: { authOk: true } });
  await settle();
  unsubscribe();
  lastEngine().write({ type: "event", name: "data:reset" });
  await settle();

  expect(received).toEqual([["backend:authChanged", { authOk: true }, true]]);
  // The failing subscriber never left, so it complains about both events.
  expect(complain).toHaveBeenCalledTimes(2);
  complain.mockRestore();
});

test("five start-up crashes pause the fast restarts, and a slow retry opens a new series", async () => {
  await supervisor.start();
  // Each crash in a row lengthens the wait by two seconds.
  for (const delay of [2, 4, 6, 8]) {
    lastEngine().exit(1);
    const count = engines.length;
    await vi.advanceTimersByTimeAsync(delay * SECOND - 1);
    expect(engines).toHaveLength(count);
    await vi.advanceTimersByTimeAsync(1);
    expect(engines).toHaveLength(count + 1);
  }
  expect(notifyCrashed).not.toHaveBeenCalled();
  // The fifth crash ends the fast restarts. `retrying` stays true because the slow retry is still
  // to come.
  lastEngine().exit(3);
  expect(supervisor.recoveryState()).toEqual({ gaveUp: true, retrying: true });
  expect(supervisor.info()).toMatchObject({
    status: "crashed",
    pid: null,
    lastError:
      "backend crashed 5× on startup; pausing fast restarts, will retry every 5m. backend exited (code=3 signal=null)",
  });

  await vi.advanceTimersByTimeAsync(5 * MINUTE);
  expect(logs.at(-1)?.msg).toBe("backend self-heal retry #1 — attempting restart");
  expect(supervisor.recoveryState()).toEqual({ gaveUp: false, retrying: false });
  await crashRepeatedly();
  // Five engines from the first series, one from the slow retry and four from the restarts after
  // it.
  expect(engines).toHaveLength(10);
  expect(supervisor.recoveryState()).toEqual({ gaveUp: true, retrying: true });
  // The second series opened by itself, so the user isn't notified again. A start() that was asked
  // for makes the next failure news once more.
  expect(notifyCrashed).toHaveBeenCalledTimes(1);

  await supervisor.start();
  expect(supervisor.recoveryState()).toEqual({ gaveUp: false, retrying: false });
  await crashRepeatedly();
  expect(notifyCrashed).toHaveBeenCalledTimes(2);
});

test("in development, a crash says why in the terminal and in its status", async () => {
  const crash = async () => {
    // The last line arrives in two pieces. The status must show it joined, and the terminal must
    // not break it apart.
    lastEngine().stderr.write("  File main.py, line 24\nSyntaxError: '{' was");
    await settle();
    lastEngine().stderr.write(" never closed\n");
    await settle();
    lastEngine().exit(1);
  };
  await supervisor.start();
  await crash();
  const reason = "backend exited (code=1 signal=null)";
  const lastError = `${reason}: SyntaxError: '{' was never closed`;
  expect(terminal).toBe(`  File main.py, line 24\nSyntaxError: '{' was never closed\n${lastError}\n`);
  expect(supervisor.info().lastError).toBe(lastError);

  await supervisor.start();
  // A packaged build prints nothing, and its status leaves out the line from stderr.
  isPackaged = true;
  terminal = "";
  await crash();
  expect(terminal).toBe("");
  expect(supervisor.info().lastError).toBe(reason);
});

test("an engine that had run comes back at once, whoever still holds its pipes", async () => {
  await startRunning();
  // Long enough to count as having run, so the engine comes back without the wait of a start-up
  // crash.
  await vi.advanceTimersByTimeAsync(45 * SECOND);
  const first = lastEngine();
  first.exitWithOpenPipes(null, "SIGSEGV");
  // With its pipes still held open, the exit is handled after 200 ms. Otherwise another process
  // that inherited them could delay the restart without end.
  await vi.advanceTimersByTimeAsync(200);
  expect(supervisor.info().lastError).toBe("backend exited (code=null signal=SIGSEGV)");
  await vi.advanceTimersByTimeAsync(1);
  expect(engines).toHaveLength(2);
  // The old engine's output no longer counts. If it did, this line would make the new one
  // "running" before it has said a word.
  first.write({ type: "event", name: "backend:ready" });
  await settle();
  expect(supervisor.info()).toMatchObject({ status: "starting", pid: 101 });
});

test("no engine starts, or comes back, before the host is ready for it", async () => {
  await startRunning();
  // Fails once, at the first restart. No engine may be launched then, and the failure counts as a
  // crash: the next attempt comes after four seconds instead of two.
  beforeLaunch.mockImplementationOnce(() => {
    throw new Error("disk full");
  });
  lastEngine().exit();
  await vi.advanceTimersByTimeAsync(2 * SECOND);
  expect(engines).toHaveLength(1);
  expect(supervisor.info()).toMatchObject({ status: "crashed", lastError: "spawn failed: disk full" });
  await vi.advanceTimersByTimeAsync(4 * SECOND);
  expect(engines).toHaveLength(2);
  expect(beforeLaunch).toHaveBeenCalledTimes(3);

  // A missing engine is noticed before the host prepares the launch, so the three calls so far
  // (start, failure, success) stay three.
  vi.stubEnv("TAVREK_ENGINE", "/there/is/no/engine");
  lastEngine().exit();
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect(supervisor.info().lastError).toMatch(/missing/);
  expect(beforeLaunch).toHaveBeenCalledTimes(3);
});

test("three missed pings in a row kill the engine; an answer in between counts anew", async () => {
  await startRunning();
  const first = lastEngine();
  // Two misses, an answer, two misses. The answer sets the count back, so the ping sent in the
  // sixth minute is the third miss in a row.
  for (const answers of [false, false, true, false, false]) {
    await vi.advanceTimersByTimeAsync(MINUTE);
    const [ping] = first.takeRequests();
    if (answers) first.write({ type: "rpc", id: ping?.id, ok: true });
  }
  // That ping has 15 seconds to be answered. At 14 the engine is still left alone.
  await vi.advanceTimersByTimeAsync(MINUTE + 14 * SECOND);
  expect(first.signals).toEqual([]);
  await vi.advanceTimersByTimeAsync(SECOND);
  expect(first.signals).toEqual(["SIGKILL"]);
  expect(logs.map(({ msg }) => msg)).toEqual([
    "backend unresponsive (3 pings timed out) — force-restarting",
    "backend exited (code=null signal=SIGKILL)",
  ]);
  await vi.advanceTimersByTimeAsync(1);
  expect(engines).toHaveLength(2);

  // The second engine has said nothing yet, so it isn't "running" and gets no pings that it could
  // miss.
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect(lastEngine().signals).toEqual([]);
});

test("a line without an end costs the engine its life, not the host", async () => {
  await startRunning();
  const first = lastEngine();
  // Exactly the longest text that can be held, still without a line end. One character more could
  // no longer be joined to it, and an error there would end the host.
  first.stdout.write("x".repeat(LONGEST_TEXT));
  await settle();
  expect(first.isAlive).toBe(true);
  first.stdout.write("x");
  await vi.advanceTimersByTimeAsync(2 * SECOND);
  expect(first.signals).toEqual(["SIGKILL"]);
  expect(logs[0]).toMatchObject({ level: "ERROR", msg: expect.stringContaining("has no end") });
  expect(engines).toHaveLength(2);
});

test("stop asks, then insists, and nothing brings the engine back", async () => {
  await startRunning();
  const engine = lastEngine();
  // Ends once the engine has been asked, not when it is gone. Who needs its end must watch the
  // status, as holdQuitForEngine() does.
  await supervisor.stop();
  expect(engine.takeRequests()).toMatchObject([{ method: "shutdown", params: {} }]);
  // The engine has 1.5 seconds to end by itself before SIGTERM, then 5 more before SIGKILL.
  await vi.advanceTimersByTimeAsync(1499);
  expect(engine.signals).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(engine.signals).toEqual(["SIGTERM"]);
  // A signal that was sent is no end: the status stays until the process has exited.
  expect(supervisor.info().status).toBe("running");
  await vi.advanceTimersByTimeAsync(5 * SECOND);
  expect(engine.signals).toEqual(["SIGTERM", "SIGKILL"]);
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect(supervisor.info().status).toBe("stopped");
  expect(engines).toHaveLength(1);
});

test("stop ends the wait for a restart", async () => {
  await supervisor.start();
  lastEngine().exit();
  await supervisor.stop();
  // Nothing is left to end, so it reports "stopped" and waits to start anew. The stop() after it
  // has to cancel that wait as well as the one after the crash.
  await supervisor.restart();
  await supervisor.stop();
  await vi.advanceTimersByTimeAsync(10 * MINUTE);
  expect(engines).toHaveLength(1);
  expect(statuses).toEqual(["starting", "crashed", "stopped", "restarting", "stopped", "stopped"]);
});

test("stop also ends the wait of restarts that were asked for in one moment", async () => {
  await startRunning();
  const asked = [supervisor.restart(), supervisor.restart()];
  // stop() is called last, so it wins over both restarts, even though the engine ends later.
  await Promise.all([...asked, supervisor.stop()]);
  lastEngine().exit(0);
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect([engines.length, supervisor.info().status]).toEqual([1, "stopped"]);
});

test("restart waits for the old engine's end, however long that takes", async () => {
  await startRunning();
  await supervisor.restart();
  lastEngine().exit(0);
  await vi.advanceTimersByTimeAsync(1500);
  await makeRunning();
  expect(engines).toHaveLength(2);

  await supervisor.restart();
  // The old engine is still alive, so no new one may start. Its exit then brings the next one at
  // once, as the shortest wait has long passed.
  await vi.advanceTimersByTimeAsync(4 * SECOND);
  expect(engines).toHaveLength(2);
  lastEngine().exit(0);
  await makeRunning();
  expect(engines).toHaveLength(3);
  const oneRestart = ["restarting", "stopped", "starting", "running"];
  expect(statuses).toEqual(["starting", "running", ...oneRestart, ...oneRestart]);
});

test("a start while the engine still ends is not lost", async () => {
  await startRunning();
  // Has no effect on an engine that runs already.
  await supervisor.start();
  await supervisor.stop();
  // The old engine is still ending, so the wish is kept and carried out in the moment of its exit.
  await supervisor.start();
  expect(engines).toHaveLength(1);
  lastEngine().exit(0);
  expect(engines).toHaveLength(2);
});

function lastEngine(): FakeEngine {
  return engines.at(-1) as FakeEngine;
}

/**
 * Advances by no time at all, but lets pending stream callbacks and promises finish.
 */
async function settle(): Promise<void> {
  await vi.advanceTimersByTimeAsync(0);
}

async function makeRunning(): Promise<void> {
  // Any line of JSON would do; the event's name plays no part in it.
  lastEngine().write({ type: "event", name: "backend:ready" });
  await settle();
}

async function startRunning(): Promise<void> {
  await supervisor.start();
  await makeRunning();
}

async function crashRepeatedly(): Promise<void> {
  for (let crash = 0; crash < 5; crash++) {
    lastEngine().exit();
    // Longer than the longest fast delay of 8 seconds, so the next engine is there to crash, and
    // far shorter than the 5 minutes to a slow retry, so the fifth crash leaves the supervisor
    // paused.
    await vi.advanceTimersByTimeAsync(10 * SECOND);
  }
}
