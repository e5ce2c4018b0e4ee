import type { AppConfig } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import type { ActivityBus } from "#ui/shell/activity/activityBus";
import type { AgentCallEvent, AgentMessageEvent } from "#ui/shell/activity/activityEvents";
import type { StagedRecord } from "../../kit/beats/stagedEvents";
import type { ViewSnapshot } from "../../kit/liveView";
import type { AgentDesk } from "./agentDesk";
import { DeskBook } from "./DeskBook";

export interface PenthouseExtra {
  /** Null when it can't be read. */
  scoreboard?: AgentScoreboard | null;
  /** As the settings act now; the snapshot's own when left out. */
  config?: AppConfig | null;
}

/** An order that waits for the user, or the user's answer to one. */
export interface Approval extends Pick<AgentMessageEvent, "approvalId" | "mode" | "decision"> {
  at: number;
  text: string;
}

/** What the video wall is painted from. */
export type WallSource = Pick<Office, "book" | "latest" | "approvals">;

interface OfficeOptions {
  bus: Pick<ActivityBus, "recent">;
  now: () => number;
  /** After anything that desks or video wall may show. */
  onChange: () => void;
  /** After `onChange`, for a call that is news and should be acted out. */
  onCall: (desk: AgentDesk, event: AgentCallEvent) => void;
}

const SEED_WINDOW_MS = 6 * 3_600_000;
const REPLAY_ANIMATE_MS = 20_000;
const APPROVALS_MAX = 12;
/** Unanswered orders expire then; the announcement doesn't say which it was. */
const WAITING_MS = 600_000;

/** Everything that the penthouse shows, taken from the shell's snapshots and activity records. */
export class Office {
  readonly book = new DeskBook();
  latest: ViewSnapshot | null = null;
  /** Newest first. */
  approvals: readonly Approval[] = [];
  readonly #options: OfficeOptions;
  /** Calls that came before the first configuration, when there was no desk to book them on. Null from then on. */
  #pending: StagedRecord[] | null = [];

  constructor(options: OfficeOptions) {
    this.#options = options;
  }

  ingest(snapshot: ViewSnapshot & PenthouseExtra): void {
    const { bus, now, onChange } = this.#options;
    this.latest = snapshot;
    this.approvals = this.approvals.filter(({ decision, at }) => decision || now() - at < WAITING_MS);
    this.book.sync(snapshot.config);
    this.book.scoreboard(snapshot.scoreboard);
    if (snapshot.config && this.#pending) {
      for (const record of [...bus.recent(SEED_WINDOW_MS, now()), ...this.#pending]) this.book.call(record);
      this.#pending = null;
    }
    onChange();
  }

  activity(record: StagedRecord, isReplayed: boolean): void {
    const { ev, at } = record;
    const { now, onChange, onCall } = this.#options;
    if (ev.kind === "agent") this.#noteApproval(ev, at);
    if (ev.kind !== "agentCall") return;
    if (this.#pending) {
      this.#pending.push(record);
      return;
    }
    const desk = this.book.call(record);
    if (!desk) return;
    onChange();
    if (!isReplayed || now() - at < REPLAY_ANIMATE_MS) onCall(desk, ev);
  }

  #noteApproval({ approvalId, decision, message, mode }: AgentMessageEvent, at: number): void {
    if (approvalId === null && !decision) return;
    const isSame = (other: Approval) => approvalId !== null && other.approvalId === approvalId;
    // A replay may bring the question after its answer.
    if (!decision && this.approvals.some((other) => isSame(other) && other.at > at)) return;
    const others = this.approvals.filter((other) => !isSame(other) || other.decision);
    this.approvals = [{ at, text: message, approvalId, mode, decision }, ...others].slice(0, APPROVALS_MAX);
    this.#options.onChange();
  }
}
