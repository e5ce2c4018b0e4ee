/** The groups of the navigation, in their order. */
export const navGroups = [
  { id: "agents", label: "Agents", title: "Your own AI agents: forecast first, paper by default" },
  { id: "overview", label: "Overview", hasHeading: false },
  { id: "terminal", label: "Terminal", title: "You decide, and you place the order" },
  { id: "automation", label: "Automation", title: "Engines that trade while you are away" },
  { id: "account", label: "Account" },
  { id: "app", label: "App" },
] as const satisfies PageGroup[];

/**
 * `satisfies` checks the list above against this shape without widening its ids to `string`.
 */
export interface PageGroup {
  id: string;
  label: string;
  /** Explains the heading. */
  title?: string;
  hasHeading?: boolean;
}

/**
 * The literal ids from the list, so a new group there extends this type, and a page entry that
 * names an unlisted group fails to compile.
 */
export type PageGroupId = (typeof navGroups)[number]["id"];
