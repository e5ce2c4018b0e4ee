import type { EngineEvents } from "#model/engine/events";
import type { EngineMethod } from "#model/engine/protocol";
import { createRunLog } from "./bot/botRuns";
import { callMethod } from "./methods/callMethod";
import { readLines } from "./protocol/readLines";
import { createRequestDispatcher } from "./protocol/requestDispatcher";
import { createScenarioReader, type Scenario } from "./protocol/scenario";
import { writeLogLine, writeRecord } from "./protocol/writeRecord";
import { startEngines } from "./startEngines";
import { createTriggerRunner } from "./triggers";
import { createWorld } from "./world/createWorld";
import type { Clock } from "./world/scheduler";

/** Their replies confirm nothing that has to be on the disk, so they are given whatever becomes of the records. */
const unrecorded: readonly EngineMethod[] = ["ping", "setConfig", "healthCheck"];

const SCENARIO_READ_EVERY_MS = 100;

/** Longer pauses than this overflow the timer and would fire at once. */
const LONGEST_PAUSE_MS = 2 ** 31 - 1;

/** Builds the world and answers the host until it asks for the end, goes away or sends SIGTERM. */
export function runEngine(): void {
  const report = (problem: string) => writeLogLine("WARN", problem);
  const scenarioPath = process.env.TAVREK_PRACTICE_SCENARIO;
  const scenario = createScenarioReader(scenarioPath, report);
  const { seed, startTime, pastDays } = scenario.current();
  const world = createWorld({
    clock: createSystemClock(startTime === undefined ? undefined : Date.parse(startTime)),
    accountFolder: process.env.TAVREK_WENDREL_USERDATA || null,
    seed,
    pastDays,
    isRhythmOn: () => scenario.current().rhythm !== false,
    send: writeRecord,
    onReplaced: () => exit(1),
  });
  startEngines(world);

  function stop(): void {
    world.part(createRunLog).update();
    world.saved.flush();
    exit(0);
  }

  const dispatcher = createRequestDispatcher({
    scenario,
    async call({ method, params }) {
      if (method === "shutdown") return stop();
      const call = () => callMethod(world, method, params);
      // What a reply confirms has to survive a kill.
      return unrecorded.includes(method) ? call() : world.saved.commit(call);
    },
    reply: writeRecord,
    report,
  });
  readLines(process.stdin, dispatcher.dispatch, stop);
  process.on("SIGTERM", stop);
  // The host is gone.
  process.stdout.on("error", () => process.exit(0));

  world.emit("backend:ready", {});
  world.emit("backend:authChanged", { authOk: world.saved.isReadable && world.wallet.isConnected() });

  /** Events are timed from the moment at which they appear in the scenario. */
  let planned: Scenario["events"];
  function planEvents(): void {
    const { events } = scenario.current();
    if (events === planned) return;
    planned = events;
    for (const { afterMs = 0, name, data } of events ?? []) {
      setTimeout(() => world.emit(name, data as EngineEvents[typeof name]), afterMs);
    }
  }
  let plannedLines: Scenario["logLines"];
  function planLogLines(): void {
    const { logLines } = scenario.current();
    if (!logLines || logLines === plannedLines) return;
    plannedLines = logLines;
    const { text, count, perSec } = logLines;
    let written = 0;
    for (let index = 0; index < count; index++) {
      setTimeout(() => world.log("INFO", "backend", `${text} #${++written}`), (index * 1000) / perSec);
    }
  }
  if (scenarioPath) {
    const runTriggers = createTriggerRunner(world);
    planEvents();
    setInterval(() => {
      planEvents();
      planLogLines();
      runTriggers(scenario.current().triggers ?? []);
    }, SCENARIO_READ_EVERY_MS);
  }
}

/** Ends the process once what was written has left. */
function exit(code: number): void {
  process.stdout.write("", () => process.exit(code));
}

/** Real time, or real time moved so that it begins at `startAt`. */
function createSystemClock(startAt?: number): Clock {
  const shiftMs = startAt === undefined ? 0 : startAt - Date.now();
  let timer: NodeJS.Timeout | undefined;
  const now = () => Date.now() + shiftMs;
  return {
    now,
    callAt(at, wake) {
      clearTimeout(timer);
      timer = setTimeout(wake, Math.min(Math.max(0, at - now()), LONGEST_PAUSE_MS));
    },
  };
}
