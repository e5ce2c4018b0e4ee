/**
 * Lists what the player can hold, with the numbers and small lookups that go with it. The order of
 * HOTBAR_ITEMS sets each item's slot, counted from 0, so moving an entry moves its slot.
 */
export type DrinkId = "beer" | "vodka" | "cocktail";
export type HotbarItemId = "hand" | "cig" | "gun" | DrinkId;

export interface HotbarItem {
  id: HotbarItemId;
  name: string;
  hint: string;
}

export const HOTBAR_ITEMS: readonly [HotbarItem, ...HotbarItem[]] = [
  { id: "hand", name: "Paws", hint: "nothing in them" },
  { id: "cig", name: "Cigarette", hint: "hold to drag · let go to exhale" },
  { id: "beer", name: "Beer", hint: "hold to drink" },
  { id: "vodka", name: "Vodka", hint: "hold to drink · it bites" },
  { id: "gun", name: "Revolver", hint: "fire · R to reload" },
  { id: "cocktail", name: "Cocktail", hint: "hold to drink · order one at the club bar" },
];

export const REVOLVER_ROUNDS = 6;
/** The length at which a cigarette goes out; a fresh one has 1. */
export const CIGARETTE_STUB = 0.2;

/**
 * The limits have to rise, because the first one above the buzz wins.
 */
const BUZZ_LEVELS = [
  { below: 0.12, name: "sober" },
  { below: 0.35, name: "tipsy" },
  { below: 0.6, name: "buzzed" },
  { below: 0.85, name: "hammered" },
];

export function slotOf(id: HotbarItemId): number {
  return HOTBAR_ITEMS.findIndex((item) => item.id === id);
}

export function isDrink(id: HotbarItemId): id is DrinkId {
  return id === "beer" || id === "vodka" || id === "cocktail";
}

/** The share of a cigarette of this length that can still be smoked. */
export function cigaretteLeft(length: number): number {
  // A length of 0.6 gives 0.4 / 0.8 = 0.5. The stub gives 0, and anything shorter a negative
  // share.
  return (length - CIGARETTE_STUB) / (1 - CIGARETTE_STUB);
}

export function buzzLevelName(buzz: number): string {
  // A limit itself belongs to the next level: 0.12 is already "tipsy", and from 0.85 on no entry
  // matches.
  return BUZZ_LEVELS.find(({ below }) => buzz < below)?.name ?? "seeing double";
}
