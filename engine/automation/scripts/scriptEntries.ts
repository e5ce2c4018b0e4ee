import type { ContractSide } from "#model/engine/terminalMarkets";
import { isUnsettled } from "../../bot/positionRecord";
import type { World } from "../../world/world";
import { createScriptStore, type StoredScript } from "./scriptStore";
import { describeOrder } from "./shadowOrders";

/** What a script has bought: for real, as practice in Paper, or in its shadow record. */
export interface ScriptEntry {
  id: number | string;
  conditionId: string;
  side: ContractSide;
  contracts: number;
  entryCents: number;
  isOpen: boolean;
  /** Once it is over */
  readonly pnlUsd: number | null;
}

/** In the mode in which the script runs now */
export function listEntries(world: World, { id, name, dryRun }: StoredScript): ScriptEntry[] {
  if (dryRun) {
    const orders = world.part(createScriptStore).orders(id);
    return orders
      .filter(({ refused }) => !refused)
      .map((order) => ({
        ...order,
        isOpen: order.closesAt > world.now(),
        get pnlUsd() {
          return describeOrder(world, order).pnlUsd;
        },
      }));
  }
  return world.positions.listCurrent(`script:${name}`).map((position) => ({
    id: position.id,
    conditionId: position.conditionId,
    side: position.direction,
    contracts: position.filledContracts,
    entryCents: position.avgFillPriceCents ?? 0,
    isOpen: isUnsettled(position),
    pnlUsd: position.pnlUsd,
  }));
}
