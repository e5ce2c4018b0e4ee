/*
 * Plays out a run as a chain of timers: `begin` puts a new record at the front of the list and
 * schedules `takeStep`, which makes one tool call and schedules itself again until `findEnd` names
 * an end and `finish` closes the record. The records are saved, but the progress in `current`
 * lives in memory only. Changes to a record go through `changeNewest`, which touches just the
 * first one, so there can be only one run at a time.
 */
import type { AgentRecord } from "#model/agents/agentRecord";
import { enabledAgents } from "#model/agents/goLive/agentSelections";
import type { AppConfig } from "#model/config/appConfig";
import type { AutopilotRun, AutopilotRunStatus } from "#model/engine/autopilot";
import type { Complete } from "#model/engine/maybe";
import { type AgentClient, clientForAutopilot } from "../agents/agentClients";
import { continueStudy, type Study, startStudy, startTradeStudy, studyPlans } from "../agents/studies";
import type { Shape } from "../world/shape";
import type { World } from "../world/world";
import { countTokens, sumToday } from "./autopilotUsage";
import { drawAutopilotPast } from "./drawAutopilotPast";

/** Carries out Autopilot's runs, one tool call after the other, and keeps their record. */
interface AutopilotRunner {
  /** Newest first. */
  runs(): readonly Complete<AutopilotRun>[];
  isRunning(): boolean;
  /**
   * Does not check for a run in progress; callers must ask `isRunning` first, or a second chain of
   * steps would start beside the first.
   */
  begin(agent: AgentRecord, trigger: string): void;
  /** Ends the run in progress at its next step. */
  stop(): void;
}

interface RunInProgress {
  /**
   * The agent that the run began with. If the settings name another later on, the run ends.
   */
  agentId: string;
  study: Study | null;
  /**
   * Studies not yet opened. The one being worked on is already taken off.
   */
  studiesLeft: number;
  isStopped: boolean;
  /** Lines of the report. */
  notes: string[];
}

const STEP_MS = [1000, 2000] as const;
const STUDIES_PER_RUN = [2, 3] as const;
/** A whole day at the highest limit. */
const KEPT_RUNS = 100;

const runShape: Shape = { startedAt: "date", status: "string", steps: "number", tools: [{}] };

const TRADING = /\b(buy|sell|trade|trading|place_order)\b/i;
/**
 * A ban may have up to two words before the thing it forbids, so "never place an order" matches
 * with "place an" in between.
 */
const FORBIDDEN =
  /\b(no|never|not|don['’]t)( \w+){0,2} (buy|buying|trades?|trading|orders?)\b|\bopen (nothing|no)\b/i;

export function createAutopilotRunner(world: World): AutopilotRunner {
  const random = world.random.fork("autopilot");
  const section = world.saved.section(
    "autopilotRuns",
    { runs: [] as Complete<AutopilotRun>[], lastId: 0 },
    { runs: [runShape] },
  );
  let current: RunInProgress | null = null;

  function changeNewest(changes: Partial<Complete<AutopilotRun>>): void {
    const [run, ...older] = section.value.runs;
    if (run) section.save({ runs: [{ ...run, ...changes }, ...older] });
  }

  function takeStep(): void {
    const [run] = section.value.runs;
    if (!current || !run) return;
    // Its mode and its rules may have changed since the last step.
    const agent = findAutopilotAgent(world.config);
    // Also true when the agent is switched off or deleted, as `agent` is then undefined.
    if (agent?.id !== current.agentId) {
      finish(current, "stopped");
      return;
    }
    // Checked before the call, so a run that has just used its last allowed step is closed one
    // timer later. It must also come before the next study is opened, or a finished run would
    // start one too many.
    const end = findEnd(current, run);
    if (end) {
      finish(current, end);
      return;
    }
    const { notes } = current;
    const who = clientForAutopilot(agent);
    // True before the first study and again whenever one has no steps left.
    if (!current.study?.steps.length) {
      current.study = openStudy(who, run.steps === 0);
      current.studiesLeft -= 1;
    }
    // Without a study this turn makes no call and counts no step. The timer still goes on, and
    // since `studiesLeft` has dropped, the run comes to an end.
    if (current.study) {
      const { call, study } = continueStudy(world, random, who, current.study);
      current.study = study;
      world.emit("mcp:toolCall", call);
      // Only calls with a fair value or a trade mode enter the report; plain lookups appear just
      // in the list of tools.
      if (call.fairCents !== null || call.mode !== null) notes.push(call.summary);
      // `run` is the record from before this call, so the tokens are counted with the number of
      // earlier steps: 0 for the first call.
      changeNewest({
        ...countTokens(run, random),
        steps: run.steps + 1,
        tools: [...run.tools, { tool: call.tool ?? "", brief: call.summary, ok: call.outcome === "ok" }],
      });
    }
    world.after(random.between(...STEP_MS), takeStep);
  }

  /** A run opens with a trade, where its mission allows any. */
  function openStudy(who: AgentClient, isFirst: boolean): Study | null {
    const { trade, research, tend } = studyPlans;
    const isTrading = mayTrade(world.config.autopilotMission);
    const opening = isTrading && isFirst ? startTradeStudy(world, random, who) : null;
    const plans = isTrading ? [trade, research, tend] : [research];
    // When no trade study could be opened, any of the allowed plans is drawn. A mission that rules
    // out trading leaves research alone.
    return opening ?? startStudy(world, random, who, random.pick(plans));
  }

  function findEnd(progress: RunInProgress, run: Complete<AutopilotRun>): AutopilotRunStatus | null {
    const { autopilotMaxSteps, autopilotDailyTokenBudget } = world.config;
    // The order decides between ends that meet. A stop wins over all others, and a run that
    // completes its last study on its last allowed step ends as "ok", not "steps".
    if (progress.isStopped) return "stopped";
    if (progress.studiesLeft === 0 && !progress.study?.steps.length) return "ok";
    if (run.steps >= autopilotMaxSteps) return "steps";
    // A run past midnight still uses the budget of the day on which it began.
    const { tokens } = sumToday(section.value.runs, Date.parse(run.startedAt));
    return tokens >= autopilotDailyTokenBudget ? "budget" : null;
  }

  function finish({ notes }: RunInProgress, status: AutopilotRunStatus): void {
    // Cleared first, so that whoever hears the event below finds no run in progress.
    current = null;
    const headline = `Practice run with ${notes.length} forecast(s) and order(s).`;
    changeNewest({ status, summary: [headline, ...notes].join("\n"), finishedAt: world.nowIso() });
    world.emit("mcp:order", { mode: "action", message: `Autopilot run ended: ${headline}` });
  }

  // A `lastId` of 0 means that no run has been recorded yet. If the draw yields none, it stays 0
  // and the past is drawn again at the next start.
  if (section.value.lastId === 0) {
    const runs = drawAutopilotPast(world);
    section.save({ runs, lastId: runs.length });
  }
  // A record still marked as running was cut off by a restart: `current` is gone, so no step would
  // ever close it.
  if (section.value.runs[0]?.status === "running") {
    changeNewest({ status: "stopped", finishedAt: world.nowIso(), summary: "The engine was stopped." });
  }

  return {
    runs: () => section.value.runs,
    isRunning: () => current !== null,
    begin(agent, trigger) {
      current = {
        agentId: agent.id,
        study: null,
        studiesLeft: random.whole(...STUDIES_PER_RUN),
        isStopped: false,
        notes: [],
      };
      // Has a counter of its own, because the length of the list stops growing at `KEPT_RUNS`.
      const lastId = section.value.lastId + 1;
      const run: Complete<AutopilotRun> = {
        id: `run-${lastId}`,
        startedAt: world.nowIso(),
        finishedAt: null,
        status: "running",
        trigger,
        steps: 0,
        inputTokens: 0,
        outputTokens: 0,
        tokensEstimated: true,
        costUsd: 0,
        error: null,
        summary: "",
        tools: [],
      };
      section.save({ lastId, runs: [run, ...section.value.runs].slice(0, KEPT_RUNS) });
      world.after(random.between(...STEP_MS), takeStep);
    },
    stop() {
      // Only sets a flag; the pending timer reads it and writes the end of the run.
      if (current) current.isStopped = true;
    },
  };
}

/** The agent that Autopilot runs as; undefined while it is switched off. */
export function findAutopilotAgent(config: AppConfig): AgentRecord | undefined {
  return enabledAgents(config).find(({ id }) => id === config.autopilotAgentId);
}

/** Whether a mission asks for trades. An empty one does; one that rules them out is taken at its word. */
export function mayTrade(mission: string): boolean {
  return mission.trim() === "" || (TRADING.test(mission) && !FORBIDDEN.test(mission));
}
