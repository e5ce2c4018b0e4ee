import type { AutopilotStatus } from "#model/engine/autopilot";
import type { AccountSnapshot } from "#model/engine/ledger";
import { formatCount } from "#ui/kit/shortFormatters";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { pushCapped } from "../../../kit/pushCapped";
import { sessionPnl } from "../../../kit/session/sessionFigures";
import { Cooldown, MAX_QUEUED_BEATS, type Staging } from "../Staging";

const LINE_GAP_SEC = 3.2;
const PAYDAY_SEC = 3.5;
const MILESTONE = { shareOfBankroll: 0.05, roundToUsd: 25, assumedBankrollUsd: 1000 };

/** The lounge: the pit boss reads out the autopilot's and the agents' messages, milestones of the P&L, and paydays. */
export class BridgeTasks {
  readonly beats: RoomBeat[] = [];
  readonly #linePause: Cooldown;
  #autopilot: AutopilotStatus | null = null;
  #milestoneUsd: number | null = null;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#linePause = new Cooldown(staging.clock);
  }

  sign(agentCount: number): string {
    if (this.#autopilot?.running) return `autopilot · step ${this.#autopilot.step ?? 0}`;
    if (agentCount > 0) return `${formatCount(agentCount, "agent")} on the floor`;
    return this.#autopilot?.enabled ? "autopilot on" : "PIT BOSS PELKO";
  }

  /** A run that is found in progress after a failed read may have started at any time, and isn't announced. */
  setAutopilot(status: AutopilotStatus | null): void {
    const wasResting = this.#autopilot !== null && !this.#autopilot.running;
    this.#autopilot = status;
    if (!wasResting || !status?.running) return;
    const run = status.runs?.[0];
    const text = `🤖 Autopilot run started${run?.trigger && !run.finishedAt ? ` (${run.trigger})` : ""}`;
    pushCapped(this.beats, { room: "bridge", text, log: text, tone: "gold" }, MAX_QUEUED_BEATS);
  }

  setAccount(account: AccountSnapshot | null, isNewRun: boolean): void {
    if (isNewRun) this.#milestoneUsd = null;
    const pnl = sessionPnl(account);
    // While the balance is read anew the totals dip, and would be praised for coming back.
    if (pnl === null || account?.balanceSyncing) return;
    // A payday's win is often a milestone too, which he praises with the next figures.
    if (!this.#linePause.isOver) return;
    const step = milestoneStep(account);
    const before = this.#milestoneUsd;
    if (before !== null && pnl >= before - step && pnl < before + step) return;
    this.#milestoneUsd = Math.floor(pnl / step) * step;
    if (before === null || pnl < before) return;

    const { host } = this.#staging;
    const amount = `${pnl >= 0 ? "+" : "−"}$${Math.abs(this.#milestoneUsd)}`;
    host.say("captain", `🎰 P&L ${amount}! nice work, everyone`, "win", { force: true });
    host.floor.pelkoHop = 1.2;
  }

  payday(): void {
    this.#linePause.start(PAYDAY_SEC);
    this.#staging.host.say("captain", "PAYDAY! 💰💰💰", "gold", { force: true, big: true, life: PAYDAY_SEC });
  }

  update(): void {
    const beat = this.#linePause.isOver && this.beats.shift();
    if (!beat) return;
    this.#linePause.start(LINE_GAP_SEC);
    this.#staging.announce("captain", beat);
    this.#staging.host.floor.pelkoHop = 1;
  }
}

function milestoneStep(account: AccountSnapshot | null): number {
  const { shareOfBankroll, roundToUsd, assumedBankrollUsd } = MILESTONE;
  const bankroll = account?.startBankrollUsd || assumedBankrollUsd;
  return Math.max(1, Math.round((bankroll * shareOfBankroll) / roundToUsd)) * roundToUsd;
}
