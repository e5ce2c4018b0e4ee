/*
 * Keeps scripts and their shadow orders in one saved section and gives out the methods that read
 * and change them. Nothing is changed in place: each change builds new lists and saves them, and
 * readers go back to the section's present value. Scripts and orders are numbered by their own
 * saved counters. Orders point to their script by id and leave together with it, and the number
 * kept for each script is limited.
 */
import type { Complete } from "#model/engine/maybe";
import type { ScriptRecord, ShadowOrder } from "#model/engine/scripts";
import type { ContractSide } from "#model/engine/terminalMarkets";
import { EngineRefusal } from "../../methods/engineRefusal";
import { dropOldest } from "../../world/dropOldest";
import type { Shape } from "../../world/shape";
import type { World } from "../../world/world";

export interface StoredScript
  extends Pick<ScriptRecord, "id" | "name" | "code" | "enabled" | "dryRun" | "assets" | "lastError"> {
  description: string;
}

/** What a script would have bought. Its result follows from its market. */
export interface StoredOrder
  extends Pick<
    Complete<ShadowOrder>,
    "id" | "at" | "ticker" | "contracts" | "entryCents" | "refused" | "note" | "reason"
  > {
  scriptId: string;
  /** Null for general markets */
  asset: string | null;
  conditionId: string;
  closesAt: number;
  side: ContractSide;
}

/** The user's scripts and what they did in shadow; both survive restarts. */
interface ScriptStore {
  list(): readonly StoredScript[];
  find(id: string): StoredScript | undefined;
  /** Refuses when there is no such script. */
  get(id: string): StoredScript;
  add(script: Omit<StoredScript, "id">): StoredScript;
  change(id: string, changes: Partial<StoredScript>): StoredScript;
  remove(id: string): boolean;
  /** Newest first */
  orders(scriptId: string): StoredOrder[];
  addOrder(order: Omit<StoredOrder, "id">): void;
}

/** Of each script */
const KEPT_ORDERS = 500;

const orderShape: Shape = {
  scriptId: "string",
  at: "date",
  conditionId: "string",
  side: "string",
  contracts: "number",
  entryCents: "number",
};

export function createScriptStore(world: World): ScriptStore {
  const section = world.saved.section(
    "scripts",
    {
      scripts: [] as StoredScript[],
      lastScript: 0,
      /** Oldest first */
      orders: [] as readonly StoredOrder[],
      lastOrder: 0,
    },
    { scripts: [{ id: "string", name: "string", code: "string" }], orders: [orderShape] },
  );

  // Earlier versions ran no scripts, and guessed these orders.
  const isOwn = ({ closesAt }: Partial<StoredOrder>) => closesAt !== undefined;
  // Saves only if there is something to drop, so an ordinary start writes nothing here.
  if (!section.value.orders.every(isOwn)) section.save({ orders: section.value.orders.filter(isOwn) });

  world.onDelete(() => {
    // The count is taken before the list is emptied, as it is what gets reported. Scripts and both
    // counters stay.
    const { length } = section.value.orders;
    section.save({ orders: [] });
    return { script_orders: length };
  });

  const store: ScriptStore = {
    list: () => section.value.scripts,
    find: (id) => section.value.scripts.find((script) => script.id === id),
    get(id) {
      const script = store.find(id);
      if (!script) throw new EngineRefusal("not_found", "There is no such script any more.");
      return script;
    },
    add(draft) {
      // Counts on from the last number given, not from the length of the list: after script-1 to
      // script-3, removing script-2 makes the next one script-4, so no id is used twice.
      const number = section.value.lastScript + 1;
      const script = { ...draft, id: `script-${number}` };
      section.save({ lastScript: number, scripts: [...section.value.scripts, script] });
      return script;
    },
    change(id, changes) {
      // An unknown id throws here, before anything is saved.
      const next = { ...store.get(id), ...changes };
      section.save({ scripts: section.value.scripts.map((script) => (script.id === id ? next : script)) });
      return next;
    },
    remove(id) {
      const { scripts, orders } = section.value;
      section.save({
        scripts: scripts.filter((script) => script.id !== id),
        orders: orders.filter(({ scriptId }) => scriptId !== id),
      });
      // `scripts` is still the list from before the save, so this is false if no script had that
      // id.
      return section.value.scripts.length < scripts.length;
    },
    // `filter` makes a new array, so reversing it leaves the stored order, oldest first, as it is.
    orders: (scriptId) => section.value.orders.filter((order) => order.scriptId === scriptId).reverse(),
    addOrder(draft) {
      const number = section.value.lastOrder + 1;
      const order = { ...draft, id: `shadow-${number}` };
      // The date alone, such as 2026-03-04. Any ISO time of that day starts with it and is longer,
      // so it compares as greater.
      const today = world.nowIso().slice(0, 10);
      const { kept } = dropOldest([...section.value.orders, order], {
        ownerOf: (old) => old.scriptId,
        length: KEPT_ORDERS,
        // Needed are all orders of the present UTC day, refused ones too, and accepted ones whose
        // market hasn't closed yet. The trader looks through these to see what it has entered and
        // how much is open.
        isNeeded: (old) => old.at >= today || (!old.refused && old.closesAt > world.now()),
      });
      section.save({ lastOrder: number, orders: kept });
    },
  };
  return store;
}
