/*
 * Moves each win through stages: queued, in flight, landed at the window, claimed by a keeper, and
 * finally chips on the pile. Update launches a flight when there is room and offers landed bags to
 * keepers. The counts of the stages together limit how many bags are out. A payday is separate: it
 * showers the pile with bags and sets the crew cheering, without touching the queue of wins.
 */
import type { Object3D } from "three";
import type { BotPosition } from "#model/engine/ledger";
import { clamp } from "#model/values/clamp";
import { pnlText } from "../../../kit/session/settledMoney";
import { shortMarketLabel } from "../../../kit/shortMarketLabel";
import type { CrewWorker } from "../../crew/CrewWorker";
import { act, type CrewStep, go, work } from "../../crew/crewSteps";
import { Cooldown, type SparkBurst, type Staging } from "../Staging";

interface Win {
  pnlUsd: number;
  amount: string;
  market: string;
}

/**
 * The bag is the very object lying at the window, so the set of claimed bags can find it again by
 * identity.
 */
interface LandedBag extends Win {
  bag: Object3D;
}

const MAX_QUEUED_WINS = 6;
/** In the air and at the payout window together. */
const MAX_BAGS = 4;
const BIG_WIN_USD = 25;
/**
 * Higher than the bar for a big win: $30 is called a big win and cheered, but the cage is told it
 * is an ordinary deposit.
 */
const BIG_DEPOSIT_USD = 40;
const DEPOSIT_SPARKS: SparkBurst = { color: "#FDE047", count: 9, speed: 1.4, lift: 2, raise: 0.3 };

const PAYDAY = { bags: 28, gapSec: 0.07, chipsPerBag: 6, cheerChance: 0.6 };
const PAYDAY_SPARKS: SparkBurst = { color: "#FDE047", count: 10, speed: 2, lift: 2.5 };

/** Wins: each flies from the teller to the payout window, and a keeper carries it to the pile in the cage. */
export class VaultTasks {
  readonly #wins: Win[] = [];
  readonly #landed: LandedBag[] = [];
  /** They lie at the window until a keeper has come for them. */
  readonly #awaitingKeeper = new Set<Object3D>();
  readonly #flightPause: Cooldown;
  readonly #paydayPause: Cooldown;
  #flyingBags = 0;
  readonly #staging: Staging;

  constructor(staging: Staging) {
    this.#staging = staging;
    this.#flightPause = new Cooldown(staging.clock, 1.5);
    this.#paydayPause = new Cooldown(staging.clock);
  }

  addWins(positions: readonly BotPosition[]): void {
    for (const position of positions) {
      const market = shortMarketLabel(position.ticker, position.title);
      this.#wins.push({ pnlUsd: position.pnlUsd ?? 0, amount: pnlText(position), market });
    }
    // Old and new wins are ranked together, so a larger newcomer can push out a smaller win that
    // was already waiting.
    this.#wins.sort((a, b) => b.pnlUsd - a.pnlUsd).splice(MAX_QUEUED_WINS);
  }

  update(): void {
    // A claimed bag still takes up room while its keeper is walking; picking it up is what frees
    // the place.
    const hasRoom = this.#awaitingKeeper.size + this.#landed.length + this.#flyingBags < MAX_BAGS;
    // The shift comes last in the chain, so a win leaves the queue only when it can fly at once.
    const win = hasRoom && this.#flightPause.isOver && this.#wins.shift();
    if (win) this.#flyIn(win);
    this.#staging.dispatch(this.#landed, "keeper", this.#fetchBag);
  }

  /** Scene time stands still while the window is hidden. All the paydays of that time are celebrated as one. */
  payday(): void {
    if (!this.#paydayPause.isOver) return;
    // 28 bags at 0.07 seconds make 1.96 seconds; the last is thrown at 1.89, so one shower is
    // launched before another can begin.
    this.#paydayPause.start(PAYDAY.bags * PAYDAY.gapSec);
    const { clock, host, random } = this.#staging;
    for (let bag = 0; bag < PAYDAY.bags; bag++) clock.later(bag * PAYDAY.gapSec, () => this.#throwOnPile());
    for (const member of host.crew) {
      const isPaid = member.role === "keeper" || member.role === "trader";
      // Keepers and traders cheer even if they are busy; anyone else must be free and then has a
      // 60% chance.
      if (isPaid || (member.free && random() < PAYDAY.cheerChance)) {
        member.assign([work("cheer", this.#staging.between(2.6, 3.6))]);
      }
    }
    host.floor.pelkoHop = 2.5;
  }

  #flyIn(win: Win): void {
    const { floor, flights } = this.#staging.host;
    this.#flightPause.start(this.#staging.between(0.55, 0.9));
    this.#flyingBags += 1;
    flights.launch(this.#newBag(1), {
      from: floor.tellerPos,
      to: floor.payoutPos,
      seconds: 1.4,
      arc: 2.6,
      spin: true,
      onArrive: () => this.#land(win),
    });
  }

  #land(win: Win): void {
    const { host } = this.#staging;
    this.#flyingBags -= 1;
    // The bag that flew isn't reused: a new, smaller one appears at the window. The flight count
    // falls in the same callback, so the total stays the same.
    this.#landed.push({ ...win, bag: this.#newBag(0.85) });
    this.#lineUpBags();
    host.floor.payoutBlink();
    host.activity("desk", 0.4);
    host.log(`💰 ${win.amount} · ${win.market}`, "win");
  }

  #lineUpBags(): void {
    // Claimed bags come first, so bags that land later line up behind them.
    const bags = [...this.#awaitingKeeper, ...this.#landed.map(({ bag }) => bag)];
    this.#staging.place(bags, this.#staging.host.floor.payoutSlots);
  }

  readonly #fetchBag = (landed: LandedBag, keeper: CrewWorker): CrewStep[] => {
    // The first keeper uses one spot at the pile and any other keeper the second.
    const isFirstKeeper = keeper === this.#staging.members("keeper")[0];
    // The bag stays visible at the window during the walk, so it must still be counted and lined
    // up.
    this.#awaitingKeeper.add(landed.bag);
    return [
      go("desk.airlock"),
      work("grab", 0.35),
      act(() => {
        keeper.pickUp(landed.bag, true);
        // Must come before the line-up, or the bag in the keeper's hands would be placed back at
        // the window. The bags that are left then close the gap.
        this.#awaitingKeeper.delete(landed.bag);
        this.#lineUpBags();
      }),
      go(isFirstKeeper ? "vault.pile" : "vault.pileB"),
      work("grab", 0.3),
      act(() => this.#deposit(keeper, landed)),
      landed.pnlUsd >= BIG_WIN_USD ? work("cheer", 1.4) : work("idle", 0.2),
    ];
  };

  #deposit(keeper: CrewWorker, win: Win): void {
    const { host } = this.#staging;
    const big = win.pnlUsd >= BIG_WIN_USD;
    keeper.drop();
    // One chip for every two dollars, from 2 to 16: $1 gives 2, $10 gives 5, and $40 is held at
    // 16.
    host.pile.add(clamp(Math.round(win.pnlUsd / 2), 2, 16));
    host.floor.cageDeposit(win.pnlUsd >= BIG_DEPOSIT_USD);
    this.#staging.burst(host.pile.top(), DEPOSIT_SPARKS);
    host.say(keeper, `${win.amount}${big ? " BIG WIN" : ""} 💰`, "win", { big });
    host.activity("vault", 1);
  }

  #throwOnPile(): void {
    const staging = this.#staging;
    const { floor, flights, pile } = staging.host;
    const to = pile.top();
    // This vector is changed in place and read again on landing, so top() must hand out one that
    // nothing else relies on.
    to.x += staging.between(-0.5, 0.5);
    to.z += staging.between(-0.5, 0.5);
    flights.launch(this.#newBag(0.7), {
      from: floor.tellerPos,
      to,
      seconds: staging.between(1.3, 1.7),
      arc: staging.between(5, 7),
      spin: true,
      onArrive: () => {
        // A full shower adds 168 chips, 28 times 6, whatever was won.
        pile.add(PAYDAY.chipsPerBag);
        staging.burst(to, PAYDAY_SPARKS);
        floor.cageDeposit(true);
      },
    });
  }

  #newBag(scale: number): Object3D {
    const bag = this.#staging.host.kit.bag();
    bag.scale.setScalar(scale);
    return bag;
  }
}
