/*
 * Turns the page table into what the navigation lists: entries get their id, are filtered by mode,
 * then sorted into groups.
 */
import type { UiMode } from "#model/state/appState";
import { navGroups, type PageGroup } from "./navGroups";
import type { PageEntry, PageTable } from "./pageEntry";
import type { PageId } from "./pageIds";

interface NavItem extends PageEntry {
  id: PageId;
}

export interface NavGroup extends PageGroup {
  items: NavItem[];
}

/** The navigation as a mode shows it, without groups that would be empty. */
export function listNavGroups(pages: PageTable, mode: UiMode): NavGroup[] {
  // Within a group, items keep the key order of `pages`, because `Object.keys` returns such names
  // in insertion order.
  const items = (Object.keys(pages) as PageId[])
    .map((id) => ({ ...pages[id], id }))
    .filter((item) => mode !== "simple" || item.mode === "simple");
  // Group order comes from `navGroups`, whatever the order of the table.
  return navGroups
    .map((group) => ({ ...group, items: items.filter((item) => item.group === group.id) }))
    .filter((group) => group.items.length > 0);
}
