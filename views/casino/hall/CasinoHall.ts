import { Group, type Matrix4, Vector3 } from "three";
import { MeshBuilder } from "../../kit/meshes/MeshBuilder";
import { defaultRng, type Rng } from "../../kit/random";
import type { SportsbookBoard } from "../games/sportsbook/board";
import type { SportsbookTicket } from "../games/sportsbook/tickets";
import type { ItemKit } from "../items/ItemKit";
import { OVERVIEW_FAR_POINT } from "../plan/rooms";
import { BlackjackPit } from "./BlackjackPit";
import { Cage } from "./Cage";
import { CityLights } from "./CityLights";
import type { ShownCard } from "./FeltCards";
import { buildEntrance, buildHallFrame } from "./hallFrame";
import { makeHallStyle } from "./hallMaterials";
import { buildLounge } from "./lounge";
import { PracticeTable } from "./PracticeTable";
import { RouletteTable } from "./RouletteTable";
import { RoundBar } from "./RoundBar";
import { Salon } from "./Salon";
import { SlotMachines } from "./SlotMachines";
import { Sportsbook } from "./Sportsbook";
import { TellerBooth } from "./TellerBooth";

/** The casino's floor with all its furniture, and the triggers that make a fixture flash, turn or show something. */
export class CasinoHall {
  readonly group = new Group();
  /** The backdrop and the teller; it goes into the scene beside `group`. */
  readonly night = new Group();
  /** Part of `group`, to be hidden on foot. */
  readonly overviewOnly: Group;

  // Where items are set down and launched.
  readonly dealSpot = new Vector3(-4.5, 0.86, -0.55);
  readonly betChute = new Vector3(3.6, 0.95, -9.65);
  readonly payoutPos = new Vector3(-2.5, 0.95, -9.5);
  readonly tellerPos = new Vector3().copy(OVERVIEW_FAR_POINT);
  readonly shelfSlots = [-5.92, -5.7, -5.48].map((x) => new Vector3(x, 0.84, -2.6));
  readonly railSlots = [-6, -5.73, -5.46, -5.19].map((z) => new Vector3(3.85, 0.87, z));
  readonly payoutSlots = [-9.5, -9.18].flatMap((z) => [-2.78, -2.22].map((x) => new Vector3(x, 0.42, z)));

  /** Seconds for which the cage's alarm still runs. Callers set it. */
  alarm = 0;
  /** Seconds for which the pit boss still hops. Callers set it. */
  pelkoHop = 0;

  readonly #random: Rng;
  readonly #sportsbook: Sportsbook;
  readonly #pit: BlackjackPit;
  readonly #roulette: RouletteTable;
  readonly #slots: SlotMachines;
  readonly #practice: PracticeTable;
  readonly #salon: Salon;
  readonly #cage: Cage;
  readonly #bar: RoundBar;
  readonly #city: CityLights;
  readonly #booth: TellerBooth;

  constructor(kit: Pick<ItemKit, "glow" | "glowTex">, random = defaultRng) {
    const b = new MeshBuilder(makeHallStyle(), this.group);
    const doors = b.moving([0, 0, 0]);
    buildHallFrame(b, kit.glowTex);
    this.#sportsbook = new Sportsbook(b);
    this.#pit = new BlackjackPit(b);
    this.#roulette = new RouletteTable(b, kit.glowTex);
    this.#slots = new SlotMachines(b, random);
    this.#practice = new PracticeTable(b);
    this.#salon = new Salon(b, this.#pit.limitSigns);
    this.#cage = new Cage(b, kit.glowTex);
    this.#bar = new RoundBar(b);
    buildLounge(b);
    buildEntrance(b, doors);
    b.merge();

    this.#city = new CityLights(this.night, kit, random);
    this.#booth = new TellerBooth(kit);
    this.night.add(this.#booth.group);

    this.#random = random;
    this.overviewOnly = doors.group;
  }

  get practiceRunning(): boolean {
    return this.#practice.isReplaying;
  }

  get rouletteBusy(): boolean {
    return this.#roulette.motion.isBusy;
  }

  update(dt: number, time: number): void {
    this.alarm = Math.max(0, this.alarm - dt);
    this.pelkoHop = Math.max(0, this.pelkoHop - dt);
    this.#city.time.value = time;
    this.#sportsbook.update(dt, time);
    this.#pit.update(dt, time);
    this.#practice.update(dt, time);
    this.#slots.update(dt, this.#practice.isReplaying);
    this.#salon.update(dt, time);
    this.#cage.update(dt, time, this.alarm);
    this.#roulette.update(dt, time);
    this.#bar.update(dt, time);
    this.#booth.update(dt, time);
  }

  setPixelScale(scale: number): void {
    this.#city.pixelScale.value = scale;
  }

  /** A new board shows at once. */
  setBoard(board: SportsbookBoard): void {
    this.#sportsbook.videoWall.setBoard(board);
  }

  setTickets(tickets: readonly SportsbookTicket[]): void {
    this.#sportsbook.videoWall.tickets = tickets;
  }

  /** Flashes the kiosk and lights a market on the video wall. */
  oddsPing(color: string): void {
    this.#sportsbook.oddsPing(color, this.#random);
  }

  ticketPrint(): void {
    this.#sportsbook.printerFlash.fire();
  }

  dealSnap(): void {
    this.#pit.dealFlash.fire();
  }

  /** Shows exactly these cards on a table. */
  setBjCards(table: number, dealer: readonly ShownCard[], hands: readonly (readonly ShownCard[])[]): void {
    this.#pit.cards.show(table, dealer, hands);
  }

  /** Races the wheel without landing on a number. */
  setSpinning(isOn: boolean): void {
    this.#roulette.motion.setRacing(isOn);
  }

  /** Replaces a running spin: ask `rouletteBusy` first. */
  spinRoulette(number: number, seconds = 5.5): void {
    this.#roulette.motion.spinTo(number, seconds);
  }

  spinSlot(machine: number, stops: readonly number[], seconds = 2.2): void {
    this.#slots.spin(machine, stops, seconds);
  }

  slotWin(machine: number): void {
    this.#slots.celebrate(machine);
  }

  pullLever(machine: number): void {
    this.#slots.pullLever(machine);
  }

  /** A copy of the cabinet's frame: x runs across it and z toward the player. */
  slotFrame(machine: number): Matrix4 {
    return this.#slots.frameOf(machine);
  }

  setPracticeIdle(label: string, sub: string): void {
    this.#practice.setIdle(label, sub);
  }

  startPractice(series: readonly number[], label: string, sub = ""): void {
    this.#practice.start(series, label, sub);
  }

  finishPractice(pass: boolean | null, label: string): void {
    this.#practice.finish(pass, label);
  }

  postBet(text: string, color: string): void {
    this.#salon.postBet({ text, color });
  }

  slideBet(): void {
    this.#salon.chuteFlash.fire();
  }

  payoutBlink(): void {
    this.#salon.payoutFlash.fire();
  }

  tellerHit(): void {
    this.#booth.flash.fire();
  }

  cageDeposit(isBig = false): void {
    this.#cage.deposit(isBig);
  }
}
