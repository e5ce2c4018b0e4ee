/** The list without the item, or with it at the end when it wasn't there. `isIn` says which of them is wanted. */
export function toggleItem<Item>(list: readonly Item[], item: Item, isIn = !list.includes(item)): Item[] {
  const others = list.filter((other) => other !== item);
  return isIn ? [...others, item] : others;
}
