/*
 * Sorts tool names into the groups that desks tell apart. The table is turned inside out once,
 * when the module loads, so that toolGroup needs a single lookup for each call.
 */
import type { Maybe } from "#model/engine/maybe";

/**
 * The keys of the table make up the type, so a new group there extends it by itself.
 */
export type ToolGroup = keyof typeof TOOL_GROUPS | "other";

const TOOL_GROUPS = {
  research: [
    "discover_markets",
    "search_markets",
    "get_market",
    "get_order_book",
    "get_price_history",
    "get_trade_tape",
    "get_resolution_risk",
    "get_related_markets",
    "get_cross_venue",
    "manage_watchlist",
    "get_trader",
  ],
  forecast: ["record_forecast"],
  order: [
    "preview_order",
    "place_order",
    "cancel_order",
    "close_position",
    "cancel_all_orders",
    "flatten_wallet",
    "manage_standing_instructions",
  ],
  account: [
    "get_status",
    "get_my_agent",
    "get_portfolio",
    "get_orders",
    "get_trade_history",
    "get_engine_activity",
  ],
  build: [
    "pause_all_engines",
    "set_engines",
    "update_config",
    "perps",
    "backtest_main_engine",
    "backtest_script",
    "parlay_schedule",
    "research_data",
    "get_script_docs",
    "list_scripts",
    "validate_script",
    "save_script",
    "set_script_state",
  ],
};

/**
 * A name listed under two groups would end up in the later one, since a Map keeps the last value
 * for a key.
 */
const groupsByTool = new Map(
  Object.entries(TOOL_GROUPS).flatMap(([group, tools]) => tools.map((tool) => [tool, group as ToolGroup])),
);

/**
 * A missing name and one that the table doesn't list both give "other".
 */
export function toolGroup(tool: Maybe<string>): ToolGroup {
  return groupsByTool.get(tool ?? "") ?? "other";
}
