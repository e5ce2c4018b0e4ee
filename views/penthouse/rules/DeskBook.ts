/*
 * Merges three inputs into one desk per agent: `sync` brings the configuration, `call` a tool
 * call, and `scoreboard` scores and recorded forecasts. Each updates the desks in place, raises
 * their `rev`, and ends in `#reorder`, which decides what is shown. Readers can therefore compare
 * `rev` for a desk's content and `roster` for the list. A configuration has to come first: a call
 * that arrives earlier is marked as seen and not booked.
 */
import { isValidAgentId } from "#model/agents/agentId";
import { type AgentRecord, DEFAULT_AGENT_ID, defaultAgent } from "#model/agents/agentRecord";
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { agentSeat } from "#model/agents/seats/agentSeat";
import { resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import { summarizeAgentRules } from "#model/agents/summarizeAgentRules";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import type { StagedRecord } from "../../kit/beats/stagedEvents";
import {
  type AgentDesk,
  bookCall,
  createDesk,
  DESK_FORECASTS_MAX,
  type DeskCall,
  type DeskForecast,
  newestFirst,
} from "./agentDesk";
import { parseTimeMs } from "./parseTimeMs";

export interface StreamedCall extends DeskCall {
  desk: AgentDesk;
}

const SEEN_MAX = 4000;
const SEEN_KEPT = 2000;
/** The page and the engine stamp one forecast with different times. */
const SAME_FORECAST_MS = 180_000;

/** One desk for each configured agent, kept in step with the configuration, the tool calls and the scoreboard. */
export class DeskBook {
  /** Rises whenever the shown desks or their order change. */
  roster = 0;
  #desks = new Map<string, AgentDesk>();
  /**
   * Replaced as a whole and never changed in place, so a list handed out earlier stays as it was.
   */
  #shown: AgentDesk[] = [];
  #seen = new Set<number>();
  #config: AppConfig | null = null;
  /** Undefined before the first answer, null while it can't be read. */
  board: AgentScoreboard | null | undefined;

  /** The desks to show, in the order of the configuration. */
  list(): readonly AgentDesk[] {
    return this.#shown;
  }

  get(id: string): AgentDesk | undefined {
    return this.#desks.get(id);
  }

  /** The newest calls of all shown desks. */
  stream(count: number): StreamedCall[] {
    return this.#shown
      .flatMap((desk) => desk.calls.slice(0, count).map((call) => ({ ...call, desk })))
      .sort(newestFirst)
      .slice(0, count);
  }

  /** Every snapshot brings configuration and scoreboard again. The same one changes nothing, so no monitor repaints. */
  sync(config: AppConfig | null): void {
    // Compared by identity: an equal configuration in a new object refreshes every desk.
    if (!config || config === this.#config) return;
    this.#config = config;
    const known = this.#desks;
    // An agent that stays keeps its desk object with all calls and gets only its new record. The
    // desk of one that is gone is dropped with its history.
    this.#desks = new Map(
      agentsOfConfig(config).map((agent) => [
        agent.id,
        Object.assign(known.get(agent.id) ?? createDesk(agent), { agent }),
      ]),
    );
    for (const desk of this.#desks.values()) this.#refresh(desk, config);
    this.#reorder();
  }

  scoreboard(board: AgentScoreboard | null | undefined): void {
    // Null passes, since a board that can't be read must still remove its rows from the desks.
    if (board === undefined || board === this.board) return;
    this.board = board;
    for (const desk of this.#desks.values()) this.#score(desk);
    this.#reorder();
  }

  /** Returns the desk that the record changed. */
  call({ seq, at, ev }: StagedRecord): AgentDesk | null {
    if (ev.kind !== "agentCall" || this.#seen.has(seq)) return null;
    this.#seen.add(seq);
    // A set keeps the order of insertion, so the newest 2000 numbers remain. Cutting to half the
    // limit makes this copy rare.
    if (this.#seen.size > SEEN_MAX) this.#seen = new Set([...this.#seen].slice(-SEEN_KEPT));
    // An invalid or missing id falls back to the default agent, but a valid one without a desk
    // yields null.
    const desk = this.#desks.get(isValidAgentId(ev.agentId) ? ev.agentId : DEFAULT_AGENT_ID);
    if (!desk || !this.#config) return null;
    // Booked first, because `#refresh` reads the desk's client, model and live forecasts.
    bookCall(desk, ev, seq, at);
    this.#refresh(desk, this.#config);
    this.#reorder();
    return desk;
  }

  #refresh(desk: AgentDesk, config: AppConfig): void {
    const { id, agent, client, model } = desk;
    desk.enabled = agent.enabled;
    desk.mode =
      agent.enabled && isInReach(id, config)
        ? effectiveAgentMode(config.mcpTradeMode, agent, config.accountMode)
        : "off";
    desk.rules = summarizeAgentRules(agent.rules);
    desk.caps = effectiveAgentRails(config, agent.rules);
    desk.who =
      client && isUnnamedDefaultAgent(agent)
        ? resolveActivitySeat({ agentId: id, client, model }, [agent])
        : agentSeat(agent, model);
    this.#score(desk);
  }

  #score(desk: AgentDesk): void {
    const { board } = this;
    // Without a board there are no rows, yet the next line leaves the last score standing.
    const rows = board?.recent.filter(({ agentId }) => (agentId || DEFAULT_AGENT_ID) === desk.id) ?? [];
    if (board) desk.score = board.byAgent.find(({ agentId }) => agentId === desk.id) ?? null;
    // Once a row lists it, a live forecast is removed for good and the row stands in its place.
    desk.liveForecasts = desk.liveForecasts.filter((live) => !rows.some((row) => isSameForecast(live, row)));
    desk.forecasts = [...desk.liveForecasts, ...rows]
      .sort((a, b) => parseTimeMs(b.createdAt) - parseTimeMs(a.createdAt))
      .slice(0, DESK_FORECASTS_MAX);

    const { market } = desk;
    if (market && !market.title) {
      market.title = desk.forecasts.find((row) => row.conditionId === market.conditionId && row.title)?.title;
    }
    // Rises at every call of this method, whether or not a value has changed.
    desk.rev += 1;
  }

  #reorder(): void {
    const desks = [...this.#desks.values()];
    // A sole desk is always shown. Among several, the unnamed default one has to be in use.
    const shown = desks.filter(
      (desk) => desks.length === 1 || !isUnnamedDefaultAgent(desk.agent) || isInUse(desk),
    );
    // Same desks in the same order: the old array stays and `roster` doesn't rise.
    if (shown.length === this.#shown.length && shown.every((desk, index) => desk === this.#shown[index]))
      return;
    this.#shown = shown;
    this.roster += 1;
  }
}

function isUnnamedDefaultAgent({ id, name }: AgentRecord): boolean {
  return id === DEFAULT_AGENT_ID && name === defaultAgent().name;
}

function isInUse({ calls, connectAt, forecasts, score }: AgentDesk): boolean {
  return (
    calls.length > 0 || connectAt !== null || forecasts.length > 0 || (score?.total ?? score?.n ?? 0) > 0
  );
}

function isSameForecast(a: DeskForecast, b: DeskForecast): boolean {
  return (
    a.conditionId === b.conditionId &&
    a.fairValueCents === b.fairValueCents &&
    Math.abs(parseTimeMs(a.createdAt) - parseTimeMs(b.createdAt)) < SAME_FORECAST_MS
  );
}

/** Autopilot runs its agent without the server. */
function isInReach(agentId: string, { mcpEnabled, autopilotEnabled, autopilotAgentId }: AppConfig): boolean {
  // A missing `mcpEnabled` counts as on. When it is false, only the agent chosen for autopilot is
  // in reach, and only while autopilot is enabled.
  return mcpEnabled !== false || (autopilotEnabled && agentId === (autopilotAgentId || DEFAULT_AGENT_ID));
}
