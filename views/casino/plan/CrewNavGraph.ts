/*
 * Turns a list of nodes and edges into two-way neighbor lists and searches them for the shortest
 * route by floor distance. Each route is kept after its first search, so the graph must not change
 * once built.
 */
import { FLOOR_GRAPH, type FloorGraph, type NavNode } from "./floorGraph";
import { floorDistance } from "./floorPoint";

/** Finds the way over the waypoints that the crew and the agents walk on. */
export class CrewNavGraph {
  readonly #nodes: ReadonlyMap<string, NavNode>;
  readonly #neighbors = new Map<NavNode, NavNode[]>();
  readonly #paths = new Map<string, readonly NavNode[]>();

  constructor({ nodes, edges }: FloorGraph = FLOOR_GRAPH) {
    this.#nodes = new Map(nodes.map((node) => [node.id, node]));
    for (const node of nodes) this.#neighbors.set(node, []);
    for (const [a, b] of edges) {
      const [from, to] = [this.#nodes.get(a), this.#nodes.get(b)];
      // Fails while building, so a mistyped edge can't silently leave part of the floor
      // unreachable.
      if (!from || !to) throw new Error(`nav edge ${a}-${b} names a missing node`);
      this.#neighbors.get(from)?.push(to);
      this.#neighbors.get(to)?.push(from);
    }
  }

  get(id: string): NavNode {
    const node = this.#nodes.get(id);
    if (!node) throw new Error(`no nav node ${id}`);
    return node;
  }

  nearest(x: number, z: number): NavNode | undefined {
    return leastBy(this.#nodes.values(), (node) => floorDistance(node, { x, z }));
  }

  /** The shortest route with both of its ends, or the goal alone where there is none. */
  path(from: string, to: string): readonly NavNode[] {
    // The key has a direction: the way back is searched and kept separately.
    const key = `${from}>${to}`;
    // An unknown start yields the goal alone, but an unknown goal throws in `get`.
    const path = this.#paths.get(key) ?? this.#search(this.#nodes.get(from), this.get(to));
    this.#paths.set(key, path);
    return path;
  }

  #search(start: NavNode | undefined, goal: NavNode): NavNode[] {
    if (!start) return [goal];
    const distances = new Map([[start, 0]]);
    const distanceOf = (node: NavNode) => distances.get(node) ?? Number.POSITIVE_INFINITY;
    const previous = new Map<NavNode, NavNode>();
    const open = new Set([start]);
    // Dijkstra's search: the nearest open node is taken first, so the route is final once the
    // goal's turn comes. An empty set gives undefined and ends the loop.
    for (let node = leastBy(open, distanceOf); node && node !== goal; node = leastBy(open, distanceOf)) {
      open.delete(node);
      for (const next of this.#neighbors.get(node) ?? []) {
        const distance = distanceOf(node) + floorDistance(node, next);
        // If C is 6 from A directly but 3 + 2 through B, the 5 replaces the 6 and C's predecessor
        // becomes B.
        if (distance >= distanceOf(next)) continue;
        distances.set(next, distance);
        previous.set(next, node);
        open.add(next);
      }
    }
    const path = [goal];
    // Walks back from the goal until a node has no predecessor, which is the start. An unreached
    // goal has none either, so it stays alone.
    for (let node = previous.get(goal); node; node = previous.get(node)) path.unshift(node);
    return path;
  }
}

/** The first wins a tie. */
function leastBy<Item>(items: Iterable<Item>, measure: (item: Item) => number): Item | undefined {
  let least: Item | undefined;
  for (const item of items) if (least === undefined || measure(item) < measure(least)) least = item;
  return least;
}
