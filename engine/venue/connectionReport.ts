/*
 * Builds the health report of the engine's connections from the current settings and the wallet's
 * state. Rows are first written with just the fields that matter to them, then a last step fills
 * in the rest and marks which rows count as tested. No row performs a check of its own, so the
 * report returns at once.
 */
import type { ConnectionReport, ConnectionRow } from "../../model/engine/health";
import type { World } from "../world/world";

/**
 * The four picked fields are required of a row; the others may be left out because the report
 * supplies defaults for them.
 */
type Row = Pick<ConnectionRow, "id" | "label" | "status" | "detail"> & Partial<ConnectionRow>;

/** The practice engine opens no connection, so each row says what it practises instead. */
export function describeConnections(world: World, deep: boolean): ConnectionReport {
  const { config, wallet, markets } = world;
  const toWallet = { kind: "nav", page: "api", label: "Open Wallet" } as const;
  const toAgents = { kind: "nav", page: "agents", label: "Open AI Agents" } as const;
  const toRemote = { kind: "nav", page: "remote", label: "Open Remote" } as const;
  // A missing wallet is a failure in live mode but just a warning otherwise, since Paper trades
  // without one.
  const rows: Row[] = [
    { id: "engine", label: "Trading engine", status: "ok", detail: "The practice engine is running." },
    {
      id: "markets",
      label: "Market data",
      status: config.terminalOfflineMode ? "off" : "ok",
      detail: config.terminalOfflineMode
        ? "Offline mode is on."
        : `${markets.listOpen().length} simulated practice markets are open.`,
      network: true,
    },
    wallet.isConnected()
      ? { id: "wallet", label: "Wallet", status: "ok", detail: "The practice wallet is connected." }
      : {
          id: "wallet",
          label: "Wallet",
          status: config.accountMode === "live" ? "fail" : "warn",
          detail: "No wallet is connected.",
          fix: "Connect one on the Wallet page. Paper needs none.",
          action: toWallet,
        },
    {
      id: "region",
      label: "Trading region",
      status: "ok",
      detail: "Practice orders are allowed.",
      network: true,
    },
    config.mcpEnabled
      ? { id: "agents", label: "Agent server", status: "ok", detail: "The practice agent server is on." }
      : { id: "agents", label: "Agent server", status: "off", detail: "Switched off.", action: toAgents },
    config.remoteEnabled
      ? { id: "remote", label: "Remote control", status: "ok", detail: "Practised without a network." }
      : { id: "remote", label: "Remote control", status: "off", detail: "Switched off.", action: toRemote },
  ];
  // The defaults stand before the spread, so whatever a row sets itself wins. Unless the report is
  // deep, rows with network set to true (market data and region) come out as untested.
  return {
    rows: rows.map((row) => ({
      fix: null,
      network: false,
      action: null,
      tested: deep || !row.network,
      ...row,
    })),
    deep,
    checkedAt: world.nowIso(),
  };
}
