/*
 * Works two independent queues on each update. Losses ring the alarm, spaced by a pause, and send
 * an officer to the desk if one is found; beats about rules are offered to an officer whether or
 * not that pause is over. Both paths write to the feed at once and leave the officer's speech for
 * a later step. If no officer is at hand for a loss, a trader may remark on it instead.
 */
import type { BotPosition } from "#model/engine/ledger";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { randomInt, randomPick } from "../../../kit/random";
import { pnlText } from "../../../kit/session/settledMoney";
import { shortMarketLabel } from "../../../kit/shortMarketLabel";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import { Cooldown, type Staging } from "../Staging";

const MAX_QUEUED_LOSSES = 2;
const ALARM_SEC = 2.6;
/**
 * Each ends in its own separator, because the amount is put straight after it.
 */
const LOSS_REPORTS = ["settled against us · ", "logged it: ", "lost the stake · "];

/** The risk officer's beat: losses, stops and rules that have fired. */
export class RiskTasks {
  readonly beats: RoomBeat[] = [];
  readonly #losses: BotPosition[] = [];
  readonly #alarmPause: Cooldown;
  readonly #talkPause: Cooldown;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#alarmPause = new Cooldown(staging.clock, 2);
    this.#talkPause = new Cooldown(staging.clock);
  }

  addLosses(positions: readonly BotPosition[]): void {
    this.#losses.push(...positions);
    // Sorts the lowest result first, then keeps two: −3, −20 and −8 leave −20 and −8. A missing
    // result counts as 0 and so sorts behind real losses.
    this.#losses.sort((a, b) => (a.pnlUsd ?? 0) - (b.pnlUsd ?? 0)).splice(MAX_QUEUED_LOSSES);
  }

  update(): void {
    if (this.#losses.length > 0 && this.#alarmPause.isOver) {
      // Either of the kept losses may sound first. The splice also takes it out of the queue, so
      // it rings once.
      const [loss] = this.#losses.splice(randomInt(this.#staging.random, this.#losses.length), 1);
      if (loss) this.#soundAlarm(loss);
    }
    this.#staging.dispatch(this.beats, "risk", this.#attendToRule);
  }

  #soundAlarm(loss: BotPosition): void {
    const staging = this.#staging;
    const { host } = staging;
    const amount = pnlText(loss);
    const market = shortMarketLabel(loss.ticker, loss.title);
    // The pause starts even if nobody is there to react, since the alarm and the feed don't depend
    // on the crew.
    this.#alarmPause.start(staging.between(6, 9));
    host.floor.alarm = ALARM_SEC;
    host.activity("vault", 0.8);
    host.log(`🚨 ${amount} · ${market}`, "loss");

    const officer = staging.worker("risk");
    // A trader is sought only without an officer, so one loss isn't told twice. The pause of 4
    // seconds starts only if the remark was accepted.
    const trader = !officer && this.#talkPause.isOver && staging.anyMember("trader");
    officer?.assign(this.#lossSteps(officer, amount));
    if (trader && host.say(trader, `ouch · ${amount} on ${market}`, "loss")) this.#talkPause.start(4);
  }

  #lossSteps(officer: CrewWorker, amount: string): CrewStep[] {
    const { host, random } = this.#staging;
    return [
      work("panic", 0.5),
      go("desk.termB", true),
      work("type", 1.1),
      act(() => {
        host.say(officer, randomPick(LOSS_REPORTS, random) + amount, "loss", { force: true });
        host.activity("desk", 0.6);
      }),
      work("type", 0.8),
    ];
  }

  /**
   * The alarm, the feed and the activity happen while the steps are being built, before the
   * officer has moved. The rule's text is spoken only at the vault. Without an alarm the panic
   * step is left out.
   */
  readonly #attendToRule = ({ alarm, text, log, tone }: RoomBeat, officer: CrewWorker): CrewStep[] => {
    const { host } = this.#staging;
    if (alarm) host.floor.alarm = ALARM_SEC;
    host.log(log, tone);
    host.activity("vault", 1);
    return [
      ...(alarm ? [work("panic", 0.5)] : []),
      go("vault.risk", alarm),
      work("type", 0.7),
      act(() => host.say(officer, text, tone, { force: true, life: 3.4 })),
      work("type", 1),
    ];
  };
}
