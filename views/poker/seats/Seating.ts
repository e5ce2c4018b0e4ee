/*
 * Keeps a roster of forecasters in step with the config, the scoreboard and live events, and
 * derives from it the seats that the host shows, or null for the personas. Snapshots enter through
 * `ingest`, which rebuilds the roster and replays the kept live forecasts on top. Events enter
 * through `activity`, which adds to the standing roster in place. Either way `#reseat` then works
 * out the seats afresh. Settled counts are compared last, because they are read from the seats.
 */
import type { AgentRecord } from "#model/agents/agentRecord";
import { agentsOfConfigOrNull } from "#model/agents/agentsOfConfigOrNull";
import { agentMotto } from "#model/agents/seats/agentMotto";
import { resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import { seatLabel } from "#model/agents/seats/seatRecord";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import { formatCents } from "#ui/kit/formatters";
import type { StagedRecord } from "../../kit/beats/stagedEvents";
import type { Tone } from "../../kit/hud/tones";
import { pushCapped } from "../../kit/pushCapped";
import { shortMarketLabel } from "../../kit/shortMarketLabel";
import { addLiveForecast, buildForecasterRoster, type ForecasterRoster } from "./forecasterRoster";
import { skillOf, skillText } from "./scoreBoards";
import { assignSeats, recentTickers, type SeatMode, seatMode, type TableSeat } from "./tableSeats";

/** The snapshot keys that only the poker view has. */
export interface PokerExtra {
  /** Undefined before the first answer, null when it can't be read. */
  scoreboard: AgentScoreboard | null | undefined;
  /** Whom the user wants at the table. */
  councilChoice: SeatMode | null;
}

export interface SeatingHost {
  /** Milliseconds since the epoch. */
  now(): number;
  /** Null seats the personas. */
  setSeats(seats: readonly TableSeat[] | null): void;
  /**
   * The title is null while neither an event nor a board row has named the market.
   */
  noteAgenda(ticker: string, title: string | null): void;
  log(text: string, tone: Tone): void;
  showdown(line: string, color: string): void;
}

/** By then the scoreboard lists a forecast itself. */
const LIVE_FORECAST_KEEP_MS = 120_000;
const MAX_LIVE_FORECASTS = 60;

/** Decides who sits at the table, from the scoreboard, the forecasts made since, and the user's choice. */
export class Seating {
  readonly #host: SeatingHost;
  /** By condition id. */
  readonly #titles = new Map<string, string>();
  /** By seat id. */
  readonly #settledSeen = new Map<string, number>();
  /**
   * Null while the personas sit, which is also how `#reseat` notices that the agents have just
   * come in.
   */
  #seats: TableSeat[] | null = null;
  #roster: ForecasterRoster = new Map();
  /**
   * Held outside the roster, since a rebuild discards the old roster and has to add these again.
   */
  #live: StagedRecord[] = [];
  /**
   * Stays undefined until the first answer; a null board counts as an answer.
   */
  #board: PokerExtra["scoreboard"];
  #choice: SeatMode | null = null;
  #config: AppConfig | null = null;
  #agents: AgentRecord[] | null = null;
  #agentsKey = "";

  constructor(host: SeatingHost) {
    this.#host = host;
  }

  /**
   * An undefined `scoreboard` or `councilChoice` leaves the held one in place, whereas null is
   * taken as a value.
   */
  ingest({ config, scoreboard, councilChoice }: { config: AppConfig | null } & Partial<PokerExtra>): void {
    // Read before `#takeBoard` replaces the field, as it asks about the time before this call.
    const hadBoard = this.#board !== undefined;
    const isNewChoice = councilChoice !== undefined && councilChoice !== this.#choice;
    if (isNewChoice) this.#choice = councilChoice;
    const hasNewAgents = this.#takeAgents(config);
    // Compared by identity, so a fresh object with equal content still counts as new and lets old
    // live forecasts expire.
    const isNewBoard = scoreboard !== undefined && scoreboard !== this.#board;
    if (isNewBoard) this.#takeBoard(scoreboard);

    // Both inputs must be taken by now, because the rebuild reads them from the fields.
    const isRosterStale = isNewBoard || (hasNewAgents && hadBoard);
    if (isRosterStale) this.#rebuildRoster();
    if (isRosterStale || isNewChoice) this.#reseat();
    // A board that could not be read would count as none settled.
    if (isRosterStale && this.#board !== null) this.#noteSettled(isNewBoard && hadBoard);
  }

  activity(record: StagedRecord): void {
    const { ev, at } = record;
    if (ev.kind !== "agentCall" && ev.kind !== "aiAnalysis") return;
    // Comes before the forecast check, so an event that is then turned down can still supply a
    // title.
    if (ev.conditionId && ev.title) this.#titles.set(ev.conditionId, ev.title);
    const forecast = addLiveForecast(this.#roster, ev, at, this.#agents);
    if (!forecast) return;

    const { ticker } = forecast;
    // The roster already has this forecast; the record is kept for the next rebuild.
    pushCapped(this.#live, record, MAX_LIVE_FORECASTS);
    if (ev.kind === "agentCall") {
      const who = seatLabel(resolveActivitySeat(ev, this.#agents));
      const market = shortMarketLabel(ticker, this.#titles.get(ticker));
      this.#host.log(`🎯 ${who} · ${market} fair ${formatCents(ev.fairCents)}`, "gold");
    }
    this.#reseat();
    // `#reseat` notes markets only when agents replace personas, so a call made while they already
    // sit is noted here.
    if (this.#seats) this.#noteAgenda(ticker);
  }

  /** Whether anything changed that the table shows of the agents. */
  #takeAgents(config: AppConfig | null): boolean {
    if (config === this.#config) return false;
    this.#config = config;
    const agents = agentsOfConfigOrNull(config);
    // Only these looks make up the key. Another change in the config yields the same key, and the
    // earlier array stays in use.
    const looks = agents?.map(({ id, name, emoji, color, guide }) => [
      id,
      name,
      emoji,
      color,
      agentMotto(guide),
    ]);
    const key = looks ? JSON.stringify(looks) : "";
    if (key === this.#agentsKey) return false;
    this.#agents = agents;
    this.#agentsKey = key;
    return true;
  }

  #takeBoard(board: AgentScoreboard | null): void {
    this.#board = board;
    for (const { conditionId, title } of board?.recent ?? []) {
      // Fills gaps only, so a title learned from a live event stands.
      if (title && !this.#titles.has(conditionId)) this.#titles.set(conditionId, title);
    }
    const now = this.#host.now();
    // The limit is exclusive: a forecast aged 119,000 ms stays and one aged 120,000 ms goes.
    this.#live = this.#live.filter(({ at }) => now - at < LIVE_FORECAST_KEEP_MS);
  }

  #rebuildRoster(): void {
    this.#roster = buildForecasterRoster(this.#board, this.#agents, this.#host.now());
    for (const { ev, at } of this.#live) addLiveForecast(this.#roster, ev, at, this.#agents);
  }

  #reseat(): void {
    const candidates = assignSeats(this.#roster);
    const hadAgents = this.#seats !== null;
    // One candidate gives null even if the choice is "agents", because `seatMode` asks for two.
    this.#seats = seatMode(this.#choice, candidates.length) === "agents" ? candidates : null;
    this.#host.setSeats(this.#seats);
    if (!this.#seats || hadAgents) return;
    for (const ticker of recentTickers(this.#seats)) this.#noteAgenda(ticker);
  }

  #noteAgenda(ticker: string): void {
    this.#host.noteAgenda(ticker, this.#titles.get(ticker) ?? null);
  }

  #noteSettled(announces: boolean): void {
    for (const { forecaster, label } of this.#seats ?? []) {
      const settled = forecaster.score?.nPaired ?? 0;
      // A forecaster not seen before is compared with its own count, which gives 0. One that goes
      // from 8 to 10 gives 2.
      const added = settled - (this.#settledSeen.get(forecaster.seatId) ?? settled);
      // Stored even when nothing is announced, so the next difference starts from this board.
      this.#settledSeen.set(forecaster.seatId, settled);
      if (!announces || added <= 0) continue;
      const line = `${label} · ${added} settled`;
      const skill = skillOf(forecaster);
      this.#host.showdown(
        skill === null ? line : `${line} · skill ${skillText(skill)}`,
        forecaster.who.color,
      );
      this.#host.log(`🂡 showdown · ${line}`, "gold");
    }
  }
}
