/*
 * Stages desk events one at a time from two queues: ready-made beats in a public array, and bot
 * positions added through addOrders. When the shared send pause is over, update takes a beat or,
 * if there is none, an order. Either can launch a capsule, post a line on the board and give a
 * trader something to say. An order's texts are built only when it is staged, so an order dropped
 * from the queue costs nothing more.
 */
import type { BotPosition } from "#model/engine/ledger";
import { formatContracts, isPositive } from "#ui/kit/formatters";
import { atCents, positionSourceLabel } from "../../../kit/beats/activityTexts";
import type { RoomBeat } from "../../../kit/beats/roomBeat";
import { pushCapped } from "../../../kit/pushCapped";
import { randomPick } from "../../../kit/random";
import { shortMarketLabel } from "../../../kit/shortMarketLabel";
import { Cooldown, type SparkBurst, type Staging } from "../Staging";

const MAX_QUEUED_ORDERS = 5;
/** Of a burst, no more than this many wait behind the order that is sent. */
const MAX_ORDERS_LEFT_WAITING = 3;
/** For this long after a tool call, an agent's order is left to its avatar to announce. */
const AGENT_STREAM_MS = 30_000;
const TELLER_SPARKS: SparkBurst = { color: "#93C5FD", count: 8, speed: 1.6, lift: 0.6 };

/** The high-limit room: each order flies to the teller and goes up on the board of bets. */
export class DeskTasks {
  readonly beats: RoomBeat[] = [];
  /** By the wall clock. */
  lastToolCallAtMs = Number.NEGATIVE_INFINITY;
  readonly #orders: BotPosition[] = [];
  readonly #sendPause: Cooldown;
  readonly #talkPause: Cooldown;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#sendPause = new Cooldown(staging.clock, 1);
    this.#talkPause = new Cooldown(staging.clock);
  }

  addOrders(orders: readonly BotPosition[]): void {
    for (const order of orders) pushCapped(this.#orders, order, MAX_QUEUED_ORDERS);
  }

  update(): void {
    // Both kinds of item start this same pause, so one update stages one item at most.
    if (!this.#sendPause.isOver) return;
    const beat = this.beats.shift();
    // Beats leave from the front of their queue, but orders leave from the end. An order stays
    // queued while any beat is waiting.
    const order = beat ? undefined : this.#orders.pop();
    if (beat) this.#stageBeat(beat);
    if (order) this.#stageOrder(order);
  }

  #stageBeat({ capsule, board, agentOrder, text, log, tone }: RoomBeat): void {
    const staging = this.#staging;
    const { host } = staging;
    this.#sendPause.start(staging.between(0.9, 1.3));
    if (capsule) this.#sendCapsule();
    if (board) host.floor.postBet(board.text, board.color);
    host.activity("desk", 0.9);
    // The capsule and the board line are already out by now; only the log and the speech are held
    // back. Before the first tool call the difference is Infinity, so an agent's order is
    // announced in full.
    if (agentOrder && staging.now() - this.lastToolCallAtMs < AGENT_STREAM_MS) return;
    host.log(log, tone);
    const trader = staging.worker("trader") ?? staging.anyMember("trader");
    if (trader) host.say(trader, text, tone, { force: true, life: 3.2 });
  }

  #stageOrder(order: BotPosition): void {
    const staging = this.#staging;
    const { host } = staging;
    const { boardLine, remarks } = orderTexts(order);
    this.#sendPause.start(staging.between(0.55, 0.85));
    // Runs after the pop: of five queued orders one is being staged, four remain, and the one at
    // index 3 is dropped here.
    this.#orders.splice(MAX_ORDERS_LEFT_WAITING);
    this.#sendCapsule();
    host.activity("desk", 0.7);
    host.floor.postBet(boardLine, order.direction === "yes" ? "#4ADE80" : "#F9A8D4");
    const trader = this.#talkPause.isOver && staging.anyMember("trader");
    // The talk pause starts only if the line was accepted, so a refused remark doesn't silence the
    // next order.
    if (trader && host.say(trader, randomPick(remarks, staging.random), "momo")) {
      this.#talkPause.start(staging.between(2.8, 4.2));
    }
  }

  #sendCapsule(): void {
    const { floor, flights, kit } = this.#staging.host;
    floor.slideBet();
    flights.launch(kit.capsule(), {
      from: floor.betChute,
      to: floor.tellerPos,
      seconds: 1.5,
      arc: 2.2,
      onArrive: () => {
        floor.tellerHit();
        this.#staging.burst(floor.tellerPos, TELLER_SPARKS);
      },
    });
  }
}

/**
 * Builds the board line and the three remarks of which one is picked. If no contracts are filled
 * yet, the target count is shown, and without an average fill price the limit price. No space is
 * written before the price, so atCents has to bring any gap itself.
 */
function orderTexts(order: BotPosition): { boardLine: string; remarks: string[] } {
  const tag = positionSourceLabel(order.signalSource);
  const market = shortMarketLabel(order.ticker, order.title);
  const direction = order.direction.toUpperCase();
  const count = formatContracts(
    isPositive(order.filledContracts) ? order.filledContracts : order.targetContracts,
  );
  const price = atCents(order.avgFillPriceCents ?? order.limitPriceCents);
  const call = `${tag} ${order.action === "sell" ? "SELL" : "BUY"} ${count}× ${direction}${price}`;
  return {
    boardLine: `${call} ${market.slice(0, 10)}`,
    remarks: [
      call,
      order.status === "filled" ? `${tag} filled ${count}×${price}` : `${tag} working${price}`,
      `🎲 ${market} ${direction} → POLYMARKET`,
    ],
  };
}
