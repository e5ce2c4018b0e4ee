/*
 * Gathers the characters a walker could talk to, pairing each with a persona, a color and a
 * position. Crew members and club rats must be within TALK_REACH, while the captain and the
 * bartender are added without a distance test. The order is crew, captain, bartender, club.
 */
import type { CrewWorker } from "../crew/CrewWorker";
import { ROLE_COLOURS } from "../crew/crewRoster";
import type { Figure } from "../FloorBubbles";
import { type FloorPoint, isWithin } from "../plan/floorPoint";
import { HALL_ANCHORS } from "../plan/furniture";
import { PERSONA_BY_ID } from "./crewPersonas";
import { agentPersona, type DialoguePersona } from "./DialoguePersona";

interface Listener extends Figure, FloorPoint {
  /** Faces the point until released with null. */
  hold(point: FloorPoint | null): void;
}

interface Character extends Listener {
  readonly persona: DialoguePersona | null;
}

export interface TalkPartner extends FloorPoint {
  /** Null for the pit boss, who turns for nobody. */
  figure: Listener | null;
  persona: DialoguePersona;
  color: string;
}

export interface Talkers {
  readonly crew: readonly (Listener & Pick<CrewWorker, "role" | "name" | "tag">)[];
  readonly bartender: Character;
  readonly club: { readonly rats: readonly Character[] };
}

export const TALK_REACH = 2.4;
const HOUSE_COLOR = "#FBBF24";
const CLUB_COLOR = "#FF5FAE";

/** Everybody near the walker who has something to say, where they stand now. */
export function talkPartners(
  { crew, bartender, club }: Talkers,
  walker: FloorPoint,
  seesClub: boolean,
): TalkPartner[] {
  const partners: TalkPartner[] = [];
  const isNear = (figure: FloorPoint) => isWithin(TALK_REACH, walker, figure);
  const add = (figure: Listener | null, persona: DialoguePersona | null | undefined, color: string) => {
    // Without a figure the podium supplies the position. The coordinates are copied, so an entry
    // does not follow someone who walks on.
    const { x, z } = figure ?? HALL_ANCHORS.podium;
    // A missing persona drops the candidate quietly, which lets callers pass a failed lookup
    // straight in.
    if (persona) partners.push({ x, z, figure, persona, color });
  };
  for (const member of crew.filter(isNear)) {
    // Agents get a persona built from their tag's label and are left out while they have no tag.
    // Other roles are looked up by name.
    if (member.role !== "agent") add(member, PERSONA_BY_ID.get(member.name), ROLE_COLOURS[member.role]);
    else if (member.tag) add(member, agentPersona(member.tag.label), member.tag.color);
  }
  add(null, PERSONA_BY_ID.get("captain"), HOUSE_COLOR);
  add(bartender, bartender.persona, HOUSE_COLOR);
  if (seesClub) for (const rat of club.rats.filter(isNear)) add(rat, rat.persona, CLUB_COLOR);
  return partners;
}
