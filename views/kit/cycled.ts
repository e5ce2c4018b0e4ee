/** The item at that place of a list repeated without end. The list isn't empty and the index not negative. */
export function cycled<Item>(items: readonly Item[], index: number): Item {
  return items[index % items.length] as Item;
}
