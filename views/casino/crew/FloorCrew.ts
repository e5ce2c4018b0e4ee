import type { Object3D } from "three";
import type { CrewKit } from "../../kit/crew/CrewKit";
import { type CrewStyle, ROLE_STYLES } from "../../kit/crew/crewStyles";
import { CrewNavGraph } from "../plan/CrewNavGraph";
import type { NavNode } from "../plan/floorGraph";
import { FACING, type FloorPoint, floorDistance, isWithin, offsetPoint } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { CrewWorker } from "./CrewWorker";
import { CREW_ROSTER, type RosterEntry } from "./crewRoster";
import { work } from "./crewSteps";
import { PitBossFigure } from "./PitBossFigure";

const PIT_BOSS_STYLE: CrewStyle = {
  ...ROLE_STYLES.trader,
  suit: "#1b1e2a",
  sleeve: "#1b1e2a",
  neck: "tie",
  neckColor: "#F2C66D",
  hatColor: "#0b0b0d",
  band: "#F2C66D",
  eyes: "none",
};

/** By blackjack table. */
const DEALER_HOMES = ["forge.anvil", "forge.idle"];

/** To the side of a waypoint, in metres, for those who come to it one after another. */
const PLACES_ASIDE = [0, 0.55, -0.55, 1.1, -1.1];
const ELBOW_ROOM = 0.45;

/** The pit boss, and everyone who walks the floor. */
export class FloorCrew {
  readonly pitBoss: PitBossFigure;
  /** The roster in its order, then the agents' avatars as they come and go. */
  readonly members: CrewWorker[] = [];
  readonly #nav = new CrewNavGraph();
  readonly #kit: CrewKit;
  readonly #parent: Object3D;

  constructor(kit: CrewKit, parent: Object3D) {
    this.#kit = kit;
    this.#parent = parent;
    for (const entry of CREW_ROSTER) this.add(entry);
    this.pitBoss = new PitBossFigure(kit, PIT_BOSS_STYLE, "#6b7f93", "cigar");
    const { group } = this.pitBoss;
    group.position.set(HALL_ANCHORS.podium.x - 0.5, 0.1, HALL_ANCHORS.podium.z);
    group.rotation.y = FACING.left;
    parent.add(group);
  }

  add({ role, name, home, wander }: RosterEntry, dress?: Partial<CrewStyle>): CrewWorker {
    const member = new CrewWorker(this.#kit, role, name, home, wander, this.#nav, dress);
    this.members.push(member);
    this.#parent.add(member.group);
    return member;
  }

  remove(member: CrewWorker): void {
    this.members.splice(this.members.indexOf(member), 1);
    member.dispose();
  }

  /** A dealer who is away on an errand stays away. */
  dealerDeals(table: number): void {
    const dealer = this.members.find(({ home }) => home === DEALER_HOMES[table]);
    if (dealer?.atHome) dealer.assign([work("hammer", 1.1)]);
  }

  /** Hides those whose hats would fill the picture. Null shows them all. */
  clearViewFrom(eye: FloorPoint | null, reach: number): void {
    for (const member of this.members) member.group.visible = !eye || !isWithin(reach, eye, member);
  }

  update(dt: number, pelkoHop: number): void {
    for (const member of this.members) {
      const { goal } = member;
      member.update(dt);
      if (member.goal !== goal) member.aside = this.#freePlace(member);
    }
    this.pitBoss.update(dt, pelkoHop);
  }

  /** Several are sent to one waypoint, or stroll to where another works. */
  #freePlace(member: CrewWorker): number {
    const others = this.members.filter((other) => other !== member);
    const taken = others.map(({ goal, aside }) => placeBeside(goal, aside));
    const isFree = (aside: number) => {
      const place = placeBeside(member.goal, aside);
      return taken.every((other) => floorDistance(other, place) > ELBOW_ROOM);
    };
    return PLACES_ASIDE.find(isFree) ?? 0;
  }
}

function placeBeside({ x, z, face = 0 }: NavNode, aside: number): FloorPoint {
  return offsetPoint({ x, z, yaw: face }, 0, aside);
}
