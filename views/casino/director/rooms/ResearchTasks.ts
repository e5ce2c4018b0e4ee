/*
 * Shows new signals in two ways: a quick ping for a batch of arrivals, and a full errand for the
 * few that are picked from a short queue. Beats come first; a signal is taken only when no beat is
 * waiting and fewer than two cards are on the move. The errand calls the signal, prints a card and
 * then looks the signal up again to decide its route. That is why ingest keeps the latest records
 * as well as queueing the added ones.
 */
import type { SignalRecord } from "#model/engine/ledger";
import { signalRouteText } from "../../../kit/beats/activityTexts";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { formatUsdShort } from "../../../kit/hud/hudFormatters";
import { pushCapped } from "../../../kit/pushCapped";
import { randomPick } from "../../../kit/random";
import { shortMarketLabel } from "../../../kit/shortMarketLabel";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import { Cooldown, type Staging } from "../Staging";

const WHALE = { color: "#3B82F6", tone: "whale" } as const;
const MOMENTUM = { color: "#38BDF8", tone: "momo" } as const;

const MAX_QUEUED_SIGNALS = 3;
const MAX_MOVING_CARDS = 2;
const PING_GAP_SEC = 0.35;

/** The sportsbook: a researcher calls a signal, prints its card and, if the bot traded it, takes it to the desk. */
export class ResearchTasks {
  readonly beats: RoomBeat[] = [];
  readonly #queued: SignalRecord[] = [];
  readonly #pingPause: Cooldown;
  #latest: readonly SignalRecord[] = [];
  #isPingDue = false;
  /**
   * Raised when a signal is taken and lowered by `release` in #routeCard; each card must be
   * released exactly once, or the limit drifts.
   */
  #movingCards = 0;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#pingPause = new Cooldown(staging.clock);
  }

  ingest(latest: readonly SignalRecord[], added: readonly SignalRecord[]): void {
    this.#latest = latest;
    // Batches that arrive before the ping sounds merge into one, and an empty batch doesn't cancel
    // a ping that is due.
    this.#isPingDue ||= added.length > 0;
    for (const signal of added) pushCapped(this.#queued, signal, MAX_QUEUED_SIGNALS);
  }

  update(): void {
    this.#ping();
    if (this.beats.length > 0) this.#staging.dispatch(this.beats, "researcher", this.#readingSteps);
    else if (this.#queued.length > 0 && this.#movingCards < MAX_MOVING_CARDS) this.#takeSignal();
  }

  #ping(): void {
    if (!this.#isPingDue || !this.#pingPause.isOver) return;
    const { host, random } = this.#staging;
    this.#isPingDue = false;
    this.#pingPause.start(PING_GAP_SEC);
    // The colour is drawn at random, as one ping may stand for several signals.
    host.floor.oddsPing(randomPick([WHALE, MOMENTUM], random).color);
    host.activity("research", 0.4);
  }

  readonly #readingSteps = (beat: RoomBeat, researcher: CrewWorker): CrewStep[] => [
    go(researcher.home),
    work("type", 0.7),
    act(() => {
      this.#staging.host.floor.oddsPing(WHALE.color);
      this.#staging.announce(researcher, beat);
    }),
    work("look", 1.4),
  ];

  #takeSignal(): void {
    const researcher = this.#staging.worker("researcher");
    // Without a researcher the queue is left as it is. Otherwise it is sorted in place and the
    // most important signal leaves it.
    const signal = researcher && this.#queued.sort(byImportance).shift();
    if (!signal) return;
    // Only the runner-up keeps waiting: of three queued signals one is taken, one stays and one is
    // dropped.
    this.#queued.splice(1);
    this.#movingCards += 1;

    const { host } = this.#staging;
    const { color, tone } = lookOf(signal);
    // The acts run later, as the researcher reaches them, so the signal is called at home and the
    // card is picked up only after the printer has run.
    researcher.assign([
      go(researcher.home),
      work("type", 0.6),
      act(() => {
        host.floor.oddsPing(color);
        host.say(researcher, signalText(signal), tone);
        host.log(signalText(signal), tone);
        host.activity("research", 1);
      }),
      work("look", 0.7),
      go("research.printer"),
      act(() => host.floor.ticketPrint()),
      work("grab", 0.45),
      act(() => researcher.pickUp(host.kit.card(color))),
      work("look", 0.8),
      act(() => this.#routeCard(researcher, signal)),
    ]);
  }

  /** The bot may have traded the signal since it was queued. */
  #routeCard(researcher: CrewWorker, queued: SignalRecord): void {
    const { host } = this.#staging;
    // Both id and source must match. If the signal is no longer among the latest, the queued copy
    // decides.
    const signal =
      this.#latest.find(({ id, source }) => id === queued.id && source === queued.source) ?? queued;
    const { traded, text } = signalRouteText(signal);
    // A traded signal holds its place among the moving cards until the steps to the rack are done;
    // any other gives it up at once.
    const release = () => {
      this.#movingCards -= 1;
    };
    host.say(researcher, text, traded ? lookOf(signal).tone : "neutral");
    if (traded) {
      researcher.assign([...this.#staging.toRack(researcher), act(release)]);
    } else {
      researcher.drop();
      release();
      host.floor.ticketPrint();
    }
  }
}

function lookOf({ source }: SignalRecord) {
  return source === "whale" ? WHALE : MOMENTUM;
}

/**
 * The source outweighs the money: a whale of $500 goes before a momentum signal of $9,000. Within
 * one source the larger value leads, and a missing value counts as 0.
 */
function byImportance(a: SignalRecord, b: SignalRecord): number {
  const whalesFirst = Number(b.source === "whale") - Number(a.source === "whale");
  return whalesFirst || (b.dollarValue ?? 0) - (a.dollarValue ?? 0);
}

function signalText({ source, ticker, title, direction, priceCents, dollarValue }: SignalRecord): string {
  const market = shortMarketLabel(ticker, title);
  const side = direction.toUpperCase();
  if (source === "whale" && dollarValue) {
    // A label that was cut short already ends in an ellipsis, so it gets no exclamation mark.
    return `🐋 ${formatUsdShort(dollarValue)} ${side} on ${market}${market.endsWith("…") ? "" : "!"}`;
  }
  // The type check lets a price of 0 show, where a test for truth would hide it.
  return `📈 momentum: ${market} ${side}${typeof priceCents === "number" ? ` ${priceCents}¢` : ""}`;
}
