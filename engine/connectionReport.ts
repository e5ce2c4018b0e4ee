/*
 * Turns settings and stored state into the rows of the health check. Each entry of `checks` makes
 * an incomplete row from the world, and `describeConnections` runs them in the order in which they
 * are written, fills the gaps and decides whether a row counts as tested. `deep` doesn't reach the
 * checks: it only changes that mark.
 */
import type { ConnectionAction, ConnectionReport, ConnectionRow } from "#model/engine/health";
import { NOT_LISTENING } from "./agents/agentServer";
import { createAiAccess } from "./ai/aiAccess";
import { BOTS_ARE_SIMULATED } from "./remote/chatBots";
import type { World } from "./world/world";

/**
 * What a check leaves out gets its default in `describeConnections`; the id is the key in
 * `checks`.
 */
type Row = Pick<ConnectionRow, "label" | "status" | "detail"> & Partial<ConnectionRow>;

/**
 * `page` is the target and `name` only the wording, and the two can differ: the page "api" is
 * offered as "Open Wallet".
 */
const openPage = (page: string, name: string): ConnectionAction => ({
  kind: "nav",
  page,
  label: `Open ${name}`,
});
const toAgents = openPage("agents", "AI Agents");

/** The practice engine opens no connection, so each row says what is simulated instead. */
const checks: Record<string, (world: World) => Row> = {
  // The order of the fields matters. The first problem overrides the label and status before it,
  // while `detail` and `action` come after it, so that the text of each problem is kept: two
  // problems give three sentences.
  engine({ saved }) {
    const problems = saved.problems();
    const details = ["The practice engine is running.", ...problems.map(({ detail }) => detail)];
    const action = problems.length > 0 ? openPage("logs", "Logs") : null;
    return { label: "Trading engine", status: "ok", ...problems[0], detail: details.join(" "), action };
  },

  markets: ({ config, markets }) => ({
    label: "Market data",
    network: true,
    ...(config.terminalOfflineMode
      ? { status: "off", detail: "Offline mode is on." }
      : { status: "ok", detail: `${markets.listOpen().length} simulated practice markets are open.` }),
  }),

  // A missing wallet is a failure only in live mode, elsewhere a warning.
  wallet: ({ config, wallet }) => ({
    label: "Wallet",
    network: true,
    ...(wallet.isConnected()
      ? { status: "ok", detail: "The practice wallet is connected." }
      : {
          status: config.accountMode === "live" ? "fail" : "warn",
          detail: "No wallet is connected.",
          fix: "Connect one on the Wallet page. Paper needs none.",
          action: openPage("api", "Wallet"),
        }),
  }),

  region: () => ({
    label: "Trading region",
    status: "ok",
    detail: "Practice orders are allowed.",
    network: true,
  }),

  ai: (world) => {
    const access = world.part(createAiAccess);
    const { id, provider } = access.current();
    const obstacle = access.findObstacle(id);
    const row = { label: "AI key", network: true, action: openPage("settings", "Settings") };
    // Either of the two settings is enough to need a key. With both off, an obstacle isn't
    // reported, though it has been looked up.
    if (!world.config.aiEnabled && !world.config.autopilotEnabled) {
      return { ...row, status: "off", detail: "AI analysis and Autopilot are switched off." };
    }
    return obstacle
      ? { ...row, status: "fail", detail: obstacle.reason, fix: obstacle.fix }
      : {
          ...row,
          status: "ok",
          detail: `${provider.label} counts as connected. Nothing is sent in practice.`,
        };
  },

  agents: ({ config }) => ({
    label: "Agent server",
    action: toAgents,
    ...(config.mcpEnabled
      ? { status: "warn", detail: NOT_LISTENING }
      : { status: "off", detail: "Switched off." }),
  }),

  // Needs both switches: with `mcpEnabled` off, the row is off whatever `mcpHttpEnabled` says.
  http: ({ config }) => ({
    label: "HTTP API",
    network: true,
    action: toAgents,
    ...(config.mcpEnabled && config.mcpHttpEnabled
      ? {
          status: "warn",
          detail: `The practice engine serves no HTTP API: port ${config.mcpPort} stays closed.`,
        }
      : { status: "off", detail: "Switched off." }),
  }),

  remote: ({ config }) => ({
    label: "Remote control",
    action: openPage("remote", "Remote"),
    ...(config.remoteEnabled
      ? { status: "warn", detail: BOTS_ARE_SIMULATED }
      : { status: "off", detail: "Switched off." }),
  }),
};

export function describeConnections(world: World, deep: boolean): ConnectionReport {
  // The others tell what is stored.
  const known = Object.entries(checks).filter(([id]) => id === "engine" || world.saved.isReadable);
  return {
    rows: known.map(([id, check]) => {
      const row = check(world);
      // A row without `network` counts as tested even in a shallow check, one with it only in a
      // deep one, and one that is off in neither. With `deep` false, a warning of `agents` is
      // tested and one of `http` isn't.
      const tested = row.status !== "off" && (deep || !row.network);
      // The row is spread last, so that its own values win over the defaults.
      return { id, fix: null, network: false, action: null, tested, ...row };
    }),
    deep,
    checkedAt: world.nowIso(),
  };
}
