/** Appends the item and drops the oldest beyond `most`. */
export function pushCapped<Item>(list: Item[], item: Item, most: number): void {
  list.push(item);
  list.splice(0, list.length - most);
}
