/*
 * Decides when Autopilot may start a run; the runner carries it out. Once a second `checkSchedule`
 * compares the clock with the saved `dueAt`, and both it and `runNow` start runs through
 * `tryToBegin`. `applySettings` hears each config change and sets, shortens or clears `dueAt`, and
 * stops the run when needed. `findBlock` serves the start as well as the status, so the reason
 * shown is the one that would hold a run back.
 */
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import type { AppConfig } from "#model/config/appConfig";
import type { ActionReply } from "#model/engine/agents";
import type { AutopilotStatus } from "#model/engine/autopilot";
import { countTools } from "../agents/agentTools";
import { MINUTE_MS } from "../world/time";
import type { World } from "../world/world";
import { createAiAccess } from "./aiAccess";
import { createAutopilotRunner, findAutopilotAgent } from "./autopilotRunner";
import { sumToday } from "./autopilotUsage";

/** Lets one of the user's agents work on a schedule, with the tools and rails of a connected client. */
export interface Autopilot {
  status(): AutopilotStatus;
  runNow(): ActionReply;
}

const CHECK_EVERY_MS = 1000;
const FIRST_RUN_AFTER_MS = 2000;
const SHOWN_RUNS = 20;

export function createAutopilot(world: World): Autopilot {
  const access = world.part(createAiAccess);
  const runner = world.part(createAutopilotRunner);
  /** The next scheduled start; null until Autopilot is switched on. */
  const schedule = world.saved.section("autopilotSchedule", { dueAt: null as number | null });
  const findAgent = () => findAutopilotAgent(world.config);

  /** Why no run may start at a moment, now or later: a new day brings new runs and tokens. */
  function findBlock(at: number): string | null {
    const { autopilotMaxRunsPerDay, autopilotDailyTokenBudget } = world.config;
    const { id, model } = access.current();
    const obstacle = access.findObstacle(id);
    // Counts runs started since the midnight before `at`. When `at` lies on the next day, today's
    // runs drop out of the sum.
    const today = sumToday(runner.runs(), at);
    if (obstacle) return `${obstacle.reason} ${obstacle.fix}`;
    if (!model.tools) return `${model.id} cannot call tools.`;
    if (!findAgent()) return "The agent that it runs as is switched off or deleted.";
    // Each recorded run of the day counts, however it began or ended. With a limit of 3 the third
    // run starts while the count is 2, and a fourth is refused.
    if (today.runs >= autopilotMaxRunsPerDay) return `All ${autopilotMaxRunsPerDay} runs of today are used.`;
    return today.tokens >= autopilotDailyTokenBudget ? "Today's token budget is used up." : null;
  }

  // Returns null when a run has started, otherwise the reason why not.
  function tryToBegin(trigger: string): string | null {
    const agent = findAgent();
    const block = runner.isRunning() ? "A run is in progress." : findBlock(world.now());
    // `findBlock` already reports a missing agent; testing `agent` again narrows its type.
    if (!block && agent) runner.begin(agent, trigger);
    return block;
  }

  function applySettings(config: AppConfig, previous: AppConfig): void {
    // Going live brings the next run forward, so that there is soon an order to approve.
    const hasGoneLive = previous.autopilotEnabled && tradesLive(config) && !tradesLive(previous);
    const dueAt = hasGoneLive ? null : schedule.value.dueAt;
    // All that "Stop AI agents" changes for a run that was started by hand.
    const isTradingStopped = config.mcpTradeMode === "off" && previous.mcpTradeMode !== "off";
    if (config.autopilotEnabled) {
      const latest = world.now() + config.autopilotIntervalMin * MINUTE_MS;
      // With no due time the first run comes two seconds from now. Otherwise the old time stays
      // unless the interval now ends sooner: a run due in 50 minutes moves to 10 when the interval
      // is set to 10, while a longer interval leaves it in place.
      schedule.save({ dueAt: Math.min(dueAt ?? world.now() + FIRST_RUN_AFTER_MS, latest) });
    } else if (previous.autopilotEnabled || isTradingStopped) {
      schedule.save({ dueAt: null });
      runner.stop();
    }
  }

  function checkSchedule(): void {
    const { autopilotEnabled, autopilotIntervalMin } = world.config;
    const { dueAt } = schedule.value;
    if (!autopilotEnabled || dueAt === null || world.now() < dueAt) return;
    // Saved before the attempt, so that a blocked start waits a whole interval and isn't tried
    // again each second. It counts from now, so starts that were missed are not made up for.
    schedule.save({ dueAt: world.now() + autopilotIntervalMin * MINUTE_MS });
    tryToBegin("schedule");
  }

  // Passing the same config twice shows no change, so nothing is stopped or brought forward. An
  // enabled Autopilot still gets its due time; a saved one that has already passed is kept and
  // acted on at the first check.
  applySettings(world.config, world.config);
  world.onConfig(applySettings);
  world.every(CHECK_EVERY_MS, checkSchedule);

  return {
    status() {
      const { autopilotEnabled: enabled, ...config } = world.config;
      const { id, provider, model } = access.current();
      const { dueAt } = schedule.value;
      const runs = runner.runs();
      // `blockedReason` is judged at the next due time, not at the present one, so a limit reached
      // today isn't shown when the next run falls after midnight. `lastError` passes over the run
      // in progress and reports on the newest one that has ended.
      return {
        enabled,
        running: runner.isRunning(),
        step: runner.isRunning() ? runs[0]?.steps : 0,
        nextRunAt: enabled && dueAt !== null ? new Date(dueAt).toISOString() : null,
        blockedReason: findBlock(Math.max(world.now(), dueAt ?? 0)),
        lastError: runs.find(({ status }) => status !== "running")?.error ?? null,
        model: model.id,
        provider: id,
        providerLabel: provider.label,
        // Scripts are never open to it.
        toolCount: countTools({ mcpScriptsEnabled: false }),
        agentName: findAgent()?.name,
        limits: {
          intervalMin: config.autopilotIntervalMin,
          maxRunsPerDay: config.autopilotMaxRunsPerDay,
          dailyTokenBudget: config.autopilotDailyTokenBudget,
        },
        today: sumToday(runs, world.now()),
        tokenAccounting: "simulated: the practice engine asks no provider, so a run costs nothing",
        runs: runs.slice(0, SHOWN_RUNS),
      };
    },

    runNow() {
      // Does not look at `autopilotEnabled` and leaves `dueAt` alone, so a run by hand works with
      // the schedule off and doesn't shift it.
      const block = tryToBegin("manual");
      return { ok: block === null, message: block ?? "A practice run has started." };
    },
  };
}

function tradesLive(config: AppConfig): boolean {
  return effectiveAgentMode(config.mcpTradeMode, findAutopilotAgent(config), config.accountMode) === "live";
}
