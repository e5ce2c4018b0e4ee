/*
 * Describes the tools that agents can call and answers two questions about them: what a tool is
 * like, and how many a client gets to see. One constant table is the source of both the tool names
 * as a type and the traits looked up at run time. The agent server uses the kind to choose which
 * counter a call raises and whether it enters the audit list.
 */
import type { AppConfig } from "#model/config/appConfig";

/**
 * The kind decides how a call is counted and logged: "read" raises the reads, "act" and "order"
 * the writes, unless the call was refused.
 */
interface ToolTraits {
  /** Orders have a log of their own; what else changes something is an act. */
  kind: "read" | "act" | "order";
  /** What a call did, for the user; {market} and {category} are those it is about. */
  summary: string;
  /** Clients don't see it without the permission to write scripts. */
  needsScripts?: true;
}

/** The tools of the agent server. */
const agentTools = {
  discover_markets: { kind: "read", summary: "Markets closing soon in {category}" },
  search_markets: { kind: "read", summary: "Searched the {category} markets" },
  get_market: { kind: "read", summary: "{market}" },
  get_order_book: { kind: "read", summary: "Order book: {market}" },
  get_price_history: { kind: "read", summary: "Price history: {market}" },
  get_trade_tape: { kind: "read", summary: "Latest trades: {market}" },
  get_resolution_risk: { kind: "read", summary: "Resolution rules: {market}" },
  get_related_markets: { kind: "read", summary: "Other markets of the event: {market}" },
  get_cross_venue: { kind: "read", summary: "Same question elsewhere: {market}" },
  manage_watchlist: { kind: "act", summary: "Read the watchlist" },
  get_trader: { kind: "read", summary: "A trader's record" },

  record_forecast: { kind: "act", summary: "Forecast: {market}" },

  preview_order: { kind: "read", summary: "Priced an order: {market}" },
  place_order: { kind: "order", summary: "Order: {market}" },
  cancel_order: { kind: "order", summary: "Had no order to cancel" },
  close_position: { kind: "order", summary: "Sale: {market}" },
  cancel_all_orders: { kind: "order", summary: "Canceled its orders" },
  flatten_wallet: { kind: "order", summary: "Sold its positions" },
  manage_standing_instructions: { kind: "act", summary: "Read the standing instructions" },

  get_status: { kind: "read", summary: "Checked what it may do now" },
  get_my_agent: { kind: "read", summary: "Read its guide and rules" },
  get_portfolio: { kind: "read", summary: "Read its positions" },
  get_orders: { kind: "read", summary: "Read its orders" },
  get_trade_history: { kind: "read", summary: "Read its past trades" },
  get_engine_activity: { kind: "read", summary: "Read what the engines did" },

  pause_all_engines: { kind: "act", summary: "Paused the engines" },
  set_engines: { kind: "act", summary: "Left the engines as they are" },
  update_config: { kind: "act", summary: "Left the settings as they are" },
  perps: { kind: "read", summary: "Read the Perps board" },
  backtest_main_engine: { kind: "read", summary: "Backtest of the main engine over 30 days" },
  backtest_script: { kind: "read", summary: "Backtest of a script over 30 days", needsScripts: true },
  parlay_schedule: { kind: "read", summary: "Read the crypto schedule" },
  research_data: { kind: "read", summary: "Summarized the research data" },
  get_script_docs: { kind: "read", summary: "Read the script guide", needsScripts: true },
  list_scripts: { kind: "read", summary: "Listed the scripts", needsScripts: true },
  validate_script: { kind: "read", summary: "Checked a script for errors", needsScripts: true },
  save_script: { kind: "act", summary: "Saved a script, switched off", needsScripts: true },
  set_script_state: { kind: "act", summary: "Switched a script off", needsScripts: true },
} satisfies Record<string, ToolTraits>;

/**
 * Taken from the keys of the table, which satisfies leaves intact while it checks each entry. A
 * new entry there extends this type by itself.
 */
export type AgentTool = keyof typeof agentTools;

/**
 * Expects a name from the table. A caller that casts a plain string must be sure of it, because an
 * unknown name yields undefined despite the return type.
 */
export function traitsOf(tool: AgentTool): ToolTraits {
  return agentTools[tool];
}

export function countTools(config: Pick<AppConfig, "mcpScriptsEnabled">): number {
  // The wider type is needed because most entries have no needsScripts, and their exact types
  // would not let the filter read it.
  const tools: ToolTraits[] = Object.values(agentTools);
  // Of the 38 tools 6 need scripts, so this gives 32 without the permission and 38 with it.
  return tools.filter(({ needsScripts }) => !needsScripts || config.mcpScriptsEnabled).length;
}
