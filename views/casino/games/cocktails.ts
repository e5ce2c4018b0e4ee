/**
 * Holds the bar's menu and sells from it. An order looks the drink up by id, compares its price
 * with the stack and takes the chips, and the result carries either the drink or a line of text to
 * show.
 */
export type Garnish = "olive" | "cherry" | "peel" | "lime";

export interface Cocktail {
  id: string;
  name: string;
  recipe: string;
  /** In chips. */
  price: number;
  /** The buzz that the whole drink adds. */
  strength: number;
  color: string;
  glass: "martini" | "rocks" | "coupe";
  garnish: Garnish;
}

// biome-ignore format: a table
export const COCKTAILS: readonly Cocktail[] = [
  { id: "martini", name: "Dry Martini", recipe: "gin · dry vermouth · olive", price: 25, strength: 0.34, color: "#e9f0cf", glass: "martini", garnish: "olive" },
  { id: "oldfashioned", name: "Old Fashioned", recipe: "rye · bitters · sugar · orange peel", price: 25, strength: 0.32, color: "#7a3a0c", glass: "rocks", garnish: "peel" },
  { id: "manhattan", name: "Manhattan", recipe: "rye · sweet vermouth · cherry", price: 30, strength: 0.34, color: "#8e2f1c", glass: "coupe", garnish: "cherry" },
  { id: "cosmo", name: "Cosmopolitan", recipe: "vodka · cranberry · lime", price: 20, strength: 0.26, color: "#ec4f82", glass: "martini", garnish: "lime" },
  { id: "negroni", name: "Negroni", recipe: "gin · campari · sweet vermouth", price: 30, strength: 0.3, color: "#c81f22", glass: "rocks", garnish: "peel" },
  { id: "velvet", name: "The Velvet Tail", recipe: "house special · ask Dot", price: 45, strength: 0.48, color: "#7b2fe0", glass: "coupe", garnish: "cherry" },
];

/**
 * Keyed by the garnish type, so a new garnish doesn't compile until it has a colour here.
 */
export const GARNISH_COLOURS: Readonly<Record<Garnish, string>> = {
  olive: "#6a8f2a",
  cherry: "#c8102e",
  peel: "#f39c12",
  lime: "#7ac943",
};

export const SHAKE_SECONDS = 2.4;

export type CocktailOrder = { ok: true; drink: Cocktail } | { ok: false; reason: string };

/** Takes the price from the stack. The caller stores the save. */
export function orderCocktail(save: { chips: number }, id: string): CocktailOrder {
  // Both refusals come before the subtraction, so a failed order leaves the stack as it was.
  const drink = COCKTAILS.find((cocktail) => cocktail.id === id);
  if (!drink) return { ok: false, reason: "Not on the menu, hon." };
  // A stack equal to the price is enough: 45 chips buy the 45-chip drink and leave 0.
  if (save.chips < drink.price) return { ok: false, reason: "Short on chips: the cashier tops you up." };
  save.chips -= drink.price;
  return { ok: true, drink };
}
