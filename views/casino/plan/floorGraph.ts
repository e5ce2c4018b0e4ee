/*
 * Builds the graph of waypoints along which figures walk the floor. Fixed waypoints are joined by
 * aisles and by short spurs to work spots, while the blackjack, roulette and slot parts are
 * computed from the furniture. Every part refers to nodes by id, so its edges may name nodes of
 * another part, and only the joined graph is complete. The lists of docks and play places at the
 * end spell out the same ids, so a change to an id pattern has to be made in both places.
 */
import { FACING, type FloorPoint, yawToward } from "./floorPoint";
import {
  BLACKJACK_SEAT_ANGLES,
  BLACKJACK_TABLES,
  blackjackSeatPoint,
  HALL_ANCHORS,
  ROULETTE_SEATS,
  SLOT_MACHINES,
  slotStandPoint,
} from "./furniture";

/**
 * The id is the only link between nodes and edges, so it must be unique across all parts of the
 * graph.
 */
export interface NavNode extends FloorPoint {
  id: string;
  /** The heading that a figure takes on arriving at a work spot. */
  face?: number;
}

/** Joins both ways. */
export type NavEdge = readonly [string, string];

/**
 * A part may have edges without nodes, or edges to nodes that another part supplies.
 */
export interface FloorGraph {
  /** Of equally near nodes the first is the nearest. */
  nodes: readonly NavNode[];
  edges: readonly NavEdge[];
}

/**
 * Nodes with a `face` are places where a figure stops, and the rest are passed through. Their
 * order matters where two are equally near, and since this part is joined first, they win over the
 * computed nodes. A node listed here gets its edges from `aisles` or `workSpots`, or from a
 * computed part that names it.
 */
const fixedNodes: NavNode[] = [
  { id: "c0", x: -12.4, z: 0 },
  { id: "c1", x: -9.6, z: 0 },
  { id: "c2", x: -7, z: 0 },
  { id: "loop.bl", x: -7, z: -3.75 },
  { id: "loop.b1", x: -4.5, z: -3.75 },
  { id: "loop.b2", x: -2.85, z: -3.75 },
  { id: "loop.b3", x: 0.5, z: -3.75 },
  { id: "loop.b4", x: 3.4, z: -3.75 },
  { id: "loop.br", x: 6.7, z: -3.75 },
  { id: "c6", x: 6.7, z: 0 },
  { id: "loop.fr", x: 6.7, z: 3.3 },
  { id: "loop.f4", x: 3.4, z: 3.3 },
  { id: "loop.f3", x: 0.5, z: 3.3 },
  { id: "loop.f2", x: -2.85, z: 3.3 },
  { id: "loop.f1", x: -4.5, z: 3.3 },
  { id: "loop.fl", x: -7, z: 3.3 },

  { id: "research.door", x: -8.2, z: -4.9 },
  { id: "research.mid", x: -11.9, z: -5.4 },
  { id: "research.aisle", x: -12.05, z: -7.7 },
  { id: "research.back", x: -13.55, z: -7.7 },
  { id: "research.front", x: -11.75, z: -9.1 },
  { id: "research.scanA", x: -13.55, z: -8.6, face: FACING.right },
  { id: "research.scanB", x: -13.55, z: -6.8, face: FACING.right },
  { id: "research.printer", x: -12.45, z: -5.15, face: FACING.left },
  { id: "research.wall", x: -9.5, z: -9.1, face: FACING.back },
  { id: "research.agentA", x: -12.3, z: -8.6, face: FACING.left },
  { id: "research.agentB", x: -12.3, z: -6.8, face: FACING.left },

  { id: "desk.door", x: 0.5, z: -4.6 },
  { id: "desk.mid", x: 0.5, z: -5.35 },
  { id: "desk.sideL", x: -2.25, z: -6 },
  { id: "desk.backL", x: -2.25, z: -8.35 },
  { id: "desk.sideR", x: 3.1, z: -6.6 },
  { id: "desk.backR", x: 3.1, z: -8.35 },
  { id: "desk.termA", x: -0.4, z: -8.3, face: FACING.front },
  { id: "desk.termB", x: 1.4, z: -8.3, face: FACING.front },
  { id: "desk.tube", x: 3.6, z: -8.85, face: FACING.back },
  { id: "desk.airlock", x: -2.55, z: -8.85, face: FACING.back },
  { id: "desk.rack", x: 3.2, z: -5.6, face: FACING.right },
  { id: "desk.agentA", x: -0.1, z: -6.05, face: FACING.back },
  { id: "desk.agentB", x: 1.15, z: -6.05, face: FACING.back },

  { id: "vault.door", x: 4.5, z: -9.3 },
  { id: "vault.passage", x: 5.25, z: -9.3 },
  { id: "vault.gate", x: 6, z: -9.3 },
  { id: "vault.cage", x: 6.95, z: -8.4 },
  { id: "vault.counter", x: 9, z: -7.05 },
  { id: "vault.front", x: 9, z: -5.35 },
  { id: "vault.pile", x: 7.75, z: -8.7, face: FACING.right },
  { id: "vault.win", x: 7.6, z: -7.2, face: FACING.front },
  { id: "vault.idle", x: 10.4, z: -7.2, face: FACING.front },
  { id: "vault.pileB", x: 11.25, z: -8.55, face: FACING.left },
  { id: "vault.risk", x: 12.55, z: -7.6, face: FACING.right },
  { id: "vault.agentA", x: 7.6, z: -5.9, face: FACING.back },
  { id: "vault.agentB", x: 10.4, z: -5.9, face: FACING.back },

  { id: "pit.l", x: -6.2, z: -1.95 },
  { id: "pit.1", x: -4.5, z: -1.95 },
  { id: "pit.2", x: -2.85, z: -1.95 },
  { id: "pit.3", x: -1.2, z: -1.95 },
  { id: "pit.4", x: 0.4, z: -1.95 },
  { id: "pit.5", x: 1.6, z: -1.95 },
  { id: "pit.6", x: 3.4, z: -1.95 },
  { id: "pit.r", x: 5.9, z: -1.5 },

  { id: "forge.anvil", x: -4.5, z: -1.35, face: FACING.front },
  { id: "forge.idle", x: -1.2, z: -1.35, face: FACING.front },
  { id: "forge.furnace", x: -2.85, z: -2, face: FACING.back },
  { id: "forge.outbox", x: -5.7, z: -2, face: FACING.back },
  { id: "forge.inbox", x: -0.1, z: -2, face: FACING.back },
  { id: "forge.door", x: -2.85, z: 1.35 },
  { id: "forge.agentA", x: -6.15, z: -0.55, face: FACING.right },
  { id: "forge.agentB", x: -2.85, z: 0.75, face: FACING.back },

  { id: "optimizer.panel", x: 1.6, z: -1.45, face: FACING.front },
  { id: "optimizer.turbine", x: 3.4, z: -1.4, face: FACING.front },
  { id: "optimizer.reactor", x: 5.3, z: -1.95, face: FACING.back },
  { id: "optimizer.door", x: 3.4, z: 1.35 },
  { id: "optimizer.agentA", x: 5.3, z: 0.5, face: FACING.left },
  { id: "optimizer.agentB", x: 5.25, z: -0.35, face: FACING.left },

  { id: "backtest.door", x: -6.9, z: 4.4 },
  { id: "slots.n", x: -12.25, z: 4.45 },
  { id: "slots.s", x: -12.25, z: 9.55 },
  { id: "slots.east", x: -8.55, z: 4.45 },
  { id: "slots.easts", x: -8.55, z: 9.55 },
  { id: "backtest.mid", x: -6.7, z: 5.4 },
  { id: "backtest.table", x: -7.85, z: 7, face: FACING.right },
  { id: "backtest.tableB", x: -6.7, z: 5.85, face: FACING.front },
  { id: "backtest.tape", x: -6.7, z: 8.2, face: FACING.front },
  { id: "backtest.bin", x: -6.25, z: 5, face: FACING.right },
  { id: "backtest.agentA", x: -5.35, z: 6.6, face: FACING.left },
  { id: "backtest.agentB", x: -5.35, z: 7.6, face: FACING.left },

  { id: "bridge.mid", x: 9.3, z: 3.6 },
  { id: "bridge.report", x: 10.75, z: 4.85, face: FACING.right },
  { id: "bridge.helm", x: 12.55, z: 3.9, face: FACING.left },
  { id: "bridge.dock0", x: 8.6, z: 4.6, face: FACING.right },
  { id: "bridge.dock1", x: 9.2, z: 5.75, face: FACING.right },
  { id: "bridge.dock2", x: 8.3, z: 6.8, face: FACING.right },
  { id: "bridge.dock3", x: 9.9, z: 7.1, face: FACING.right },
  { id: "bridge.dock4", x: 11.6, z: 6.85, face: yawToward({ x: 11.6, z: 6.85 }, HALL_ANCHORS.podium) },
  { id: "bridge.agentA", x: 10.1, z: 6.15, face: FACING.right },
  { id: "bridge.agentB", x: 10.6, z: 3.75, face: FACING.front },
];

/** Each is walked from one node to the next. The inside of the cage is reached only through the back passage. */
const aisles = [
  "c0 c1 c2",
  "c2 loop.bl loop.b1 loop.b2 loop.b3 loop.b4 loop.br c6 loop.fr loop.f4 loop.f3 loop.f2 loop.f1 loop.fl c2",
  "loop.bl research.door research.mid research.aisle research.back",
  "research.aisle research.front",
  "c1 research.mid",
  "loop.b3 desk.door desk.mid",
  "desk.mid desk.sideL desk.backL desk.termA desk.termB desk.backR desk.sideR desk.mid",
  "desk.tube vault.door vault.passage vault.gate vault.cage vault.win vault.counter vault.idle",
  "loop.br vault.front",
  "loop.bl pit.l pit.1 pit.2 pit.3 pit.4 pit.5 pit.6 pit.r c6",
  "loop.f2 forge.door",
  "loop.f4 optimizer.door",
  "loop.fl backtest.door slots.east slots.n slots.s slots.easts slots.east",
  "backtest.door backtest.mid",
  "loop.fr bridge.mid c6",
  "loop.f1 bj0.front bj1.front loop.f2",
  "bj0.front forge.door bj1.front",
];

/** The work spots that hang on each node. */
const workSpots = {
  c2: "forge.agentA",
  c6: "optimizer.agentA optimizer.agentB",
  "research.back": "research.scanA research.scanB",
  "research.mid": "research.printer",
  "research.front": "research.wall",
  "research.aisle": "research.agentA research.agentB",
  "desk.backR": "desk.tube",
  "desk.backL": "desk.airlock",
  "desk.mid": "desk.rack desk.agentA desk.agentB",
  "vault.cage": "vault.pile",
  "vault.idle": "vault.pileB vault.risk",
  "vault.front": "vault.agentA vault.agentB",
  "pit.l": "forge.outbox",
  "pit.1": "forge.anvil",
  "pit.2": "forge.furnace",
  "pit.3": "forge.idle",
  "pit.4": "forge.inbox",
  "pit.5": "optimizer.panel",
  "pit.6": "optimizer.turbine",
  "pit.r": "optimizer.reactor",
  "forge.door": "forge.agentB",
  "slots.east": "backtest.table",
  "slots.easts": "backtest.tape",
  "backtest.mid": "backtest.tableB backtest.bin backtest.agentA",
  "backtest.agentA": "backtest.agentB",
  "bridge.mid":
    "bridge.report bridge.helm bridge.dock0 bridge.dock1 bridge.dock2 bridge.dock3 bridge.dock4 bridge.agentA bridge.agentB",
};

/**
 * The same z as `forge.door`, so the way between the two table fronts runs straight through that
 * node.
 */
const TABLE_FRONT_Z = 1.35;
/** A blackjack player looks this far in front of the table's centre. */
const TABLE_LOOK_OFFSET = 0.15;

/**
 * The first aisle runs between the machines on the left wall and the island, the second along the
 * island's other side. Each `x` equals that of its `from` and `to` nodes, which keeps the aisle
 * straight. It also tells the aisles apart in `slotsGraph`, so the two must differ.
 */
const slotAisles = [
  { x: -12.25, from: "slots.n", to: "slots.s" },
  { x: -8.55, from: "slots.east", to: "slots.easts" },
] as const;
/**
 * Machines 0 to 8, five on the wall and four on the island's near row, are played from the first
 * aisle, and those from 9 on from the second. This has to follow the order of `SLOT_MACHINES`.
 */
const FIRST_EAST_MACHINE = 9;

/**
 * The work spots bring no nodes, since theirs are among the fixed ones. The order of the parts is
 * the order of the nodes, which settles ties between equally near ones.
 */
export const FLOOR_GRAPH = joinGraphs([
  { nodes: fixedNodes, edges: aisles.flatMap((aisle) => chain(aisle.split(" "))) },
  { nodes: [], edges: Object.entries(workSpots).flatMap(([parent, ids]) => fan(parent, ids.split(" "))) },
  ...BLACKJACK_TABLES.map(blackjackGraph),
  rouletteGraph(),
  slotsGraph(),
]);

/** Where the user's agents wait between calls. */
export const LOUNGE_DOCKS: readonly string[] = [0, 1, 2, 3, 4].map((dock) => `bridge.dock${dock}`);

/** Where an agent that is out of chips asks for more. */
export const CAGE_AGENT_NODES = ["vault.agentA", "vault.agentB"] as const;

/**
 * `node` is an id in `FLOOR_GRAPH`, and `table` is an index from 0 within its own kind, so only
 * `kind` and `table` together tell places apart.
 */
export interface AgentPlayNode {
  node: string;
  kind: "blackjack" | "roulette" | "slots";
  /** The number of the table or machine. */
  table: number;
}

/** The inner blackjack seats are left to the user. */
export const AGENT_PLAY_NODES: readonly AgentPlayNode[] = [
  ...BLACKJACK_TABLES.flatMap((_, table) =>
    [0, 3].map((seat) => ({ node: `bj${table}.s${seat}`, kind: "blackjack" as const, table })),
  ),
  ...ROULETTE_SEATS.map((_, seat) => ({ node: `rl.s${seat}`, kind: "roulette" as const, table: 0 })),
  ...SLOT_MACHINES.map((_, table) => ({ node: `sl.${table}`, kind: "slots" as const, table })),
];

/**
 * `index` is the table's place in `BLACKJACK_TABLES` and becomes part of each id. Seats are
 * reached only through the front node, which `aisles` joins to the loop and to `forge.door` by
 * name.
 */
function blackjackGraph(table: FloorPoint, index: number): FloorGraph {
  const front = { id: `bj${index}.front`, x: table.x, z: TABLE_FRONT_Z };
  const seats = BLACKJACK_SEAT_ANGLES.map((degrees, seat) => {
    const point = blackjackSeatPoint(table, degrees);
    // All four players look at one point near the dealer's side of the felt rather than straight
    // ahead. For the table at (-4.5, -0.9) that point is (-4.5, -0.75).
    const face = yawToward(point, { x: table.x, z: table.z + TABLE_LOOK_OFFSET });
    return { id: `bj${index}.s${seat}`, ...point, face };
  });
  return { nodes: [front, ...seats], edges: fan(front.id, seats.map(idOf)) };
}

function rouletteGraph(): FloorGraph {
  // Every seat faces -z, toward the wheel and the layout, instead of being turned to a common
  // point.
  const seats = ROULETTE_SEATS.map((point, seat) => ({ id: `rl.s${seat}`, ...point, face: FACING.back }));
  // The seats have no front node of their own and hang on a fixed node, `optimizer.door`.
  return { nodes: seats, edges: fan("optimizer.door", seats.map(idOf)) };
}

function slotsGraph(): FloorGraph {
  // Each machine gets two nodes: one in the aisle at the machine's z, and one where the player
  // stands. A figure thus walks along the aisle and turns off at right angles instead of cutting
  // past other machines.
  const places = SLOT_MACHINES.map((machine, index) => {
    const { x } = slotAisles[index < FIRST_EAST_MACHINE ? 0 : 1];
    const point = slotStandPoint(machine);
    return {
      aisle: { id: `sl.${index}.a`, x, z: machine.z },
      stand: { id: `sl.${index}`, ...point, face: yawToward(point, machine) },
    };
  });
  const alongAisles = slotAisles.flatMap(({ x, from, to }) => {
    // Comparing coordinates exactly is sound here, because each aisle node copied its `x` from
    // this same table.
    const stops = places.map(({ aisle }) => aisle).filter((node) => node.x === x);
    // The first aisle serves two rows whose numbers don't follow z. Sorted, its stops run 5.2,
    // 5.6, 6.15, 6.5 and so on to 9, between the ends at 4.45 and 9.55. In order of number the
    // chain would go to 9 and then jump back to 5.6. The sort changes only the filtered copy, not
    // `places`.
    return chain([from, ...stops.sort((a, b) => a.z - b.z).map(idOf), to]);
  });
  // The spur from aisle to stand is the only edge that reaches a stand node.
  return {
    nodes: places.flatMap(({ aisle, stand }) => [aisle, stand]),
    edges: [...places.map(({ aisle, stand }): NavEdge => [aisle.id, stand.id]), ...alongAisles],
  };
}

/**
 * Plain concatenation: repeated ids are not merged, and edges are not checked against the nodes.
 */
function joinGraphs(graphs: FloorGraph[]): FloorGraph {
  return { nodes: graphs.flatMap(({ nodes }) => nodes), edges: graphs.flatMap(({ edges }) => edges) };
}

/**
 * Links neighbours: a, b, c gives a-b and b-c. Fewer than two ids give no edges. A ring is closed
 * by naming its first node again at the end, as the loop does with `c2`.
 */
function chain([first, ...rest]: string[]): NavEdge[] {
  // An empty id ends the chain early and without an error, so the ids in an aisle string must be
  // parted by exactly one space.
  return first && rest[0] ? [[first, rest[0]], ...chain(rest)] : [];
}

/**
 * Joins each id to the parent but not to one another, so the way from one spot to the next leads
 * back through the parent.
 */
function fan(parent: string, ids: string[]): NavEdge[] {
  return ids.map((id) => [parent, id]);
}

function idOf({ id }: NavNode): string {
  return id;
}
