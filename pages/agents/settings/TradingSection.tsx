/*
 * Renders what agents may do with orders: the trade mode in a grid of its own, then the approval
 * switch and the numeric limits. Most entries are built during rendering, because live data goes
 * into their words: the scoreboard into the question before live trading, the server's status into
 * the hints on spending and loss. The trade mode is written through `patch` directly, whereas the
 * second grid goes through `writeCaps`, which refuses negative numbers first. Several texts
 * combine the trade mode, the approval switch and the account mode, since real spending depends on
 * them together.
 */
import { liveAgents } from "#model/agents/goLive/agentSelections";
import { isAccountLive } from "#model/config/accountMode";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import type { AgentScoreboard } from "#model/engine/ai";
import type { McpStatus } from "#model/engine/mcp";
import { Card } from "#ui/kit/Card";
import { formatUsd, isMissing } from "#ui/kit/formatters";
import { Section } from "#ui/kit/Section";
import { SettingsGrid } from "#ui/kit/settings/SettingsGrid";
import type { Setting } from "#ui/kit/settings/setting";
import { wordOptions } from "#ui/kit/settings/wordOptions";
import { useConfig } from "#ui/shell/store/useConfig";
import { LiveOrderRails } from "../LiveOrderRails";
import { scoreboardVerdicts } from "../scoreVerdicts";
import type { PatchConfig } from "../useAgentsData";
import "./agentSettings.css";

export interface TradingSectionProps {
  config: AppConfig;
  /**
   * Null while the server's state is unknown. The hints then give their rules without today's
   * amounts.
   */
  status: McpStatus | null;
  /**
   * Null while there is no scoreboard. The question before live trading then calls it unavailable
   * and can still be answered.
   */
  board: AgentScoreboard | null;
  patch: PatchConfig;
  /**
   * Leads to the screen where the account mode is dealt with. Nothing in this section changes that
   * mode, so choosing Live here does not by itself take the app out of Paper.
   */
  onGoLive: () => void;
}

export function TradingSection({ config, status, board, patch, onGoLive }: TradingSectionProps) {
  // Clamped, a loss stop typed as -50 would become 0 and so be switched off.
  const writeCaps = async (change: ConfigPatch) => {
    // Looks at the values and not at the keys, so a new numeric setting in this grid is covered
    // without further work. -50 is refused, 0 passes because it stands for "no cap", and the true
    // or false of the approval switch is skipped by the type test.
    if (Object.values(change).some((value) => typeof value === "number" && value < 0)) {
      // Thrown before `patch` is called, so the stored amount stays as it was. As the function is
      // async, the grid gets this as a rejected promise, the same way it learns that the host
      // refused a change.
      throw new Error("Type the amount without a minus. Nothing was changed.");
    }
    await patch(change);
  };
  return (
    <Section title="Trading" description="What a connected agent may do with orders.">
      <Card>
        <div className="tavrek-agents-split">
          <div>
            <SettingsGrid settings={[tradeModeSetting(board)]} config={config} write={patch} />
          </div>
          <div className="tavrek-agents-pane tavrek-hint">
            <p>
              For real money, use{" "}
              <button type="button" className="tavrek-link" onClick={onGoLive}>
                Go live
              </button>
              : your wallet, your agent's record, caps, approvals and the account mode, checked on one screen.
            </p>
            <p>
              This is the master switch for all of your agents. The caps below bind them all together; each
              agent's own rules can only make them stricter for that agent.
            </p>
          </div>
        </div>
        <div className="tavrek-agent-caps">
          <SettingsGrid
            settings={[approvalSetting, ...capSettings(status)]}
            config={config}
            write={writeCaps}
          />
        </div>
      </Card>
    </Section>
  );
}

/**
 * A function, as the question needs the current scoreboard. Only the choice `live` matches `when`;
 * going to `off` or `paper` asks nothing.
 */
function tradeModeSetting(board: AgentScoreboard | null): Setting {
  return {
    key: "mcpTradeMode",
    control: "choices",
    label: "Trade mode",
    hint: describeTradeMode,
    options: wordOptions("mcpTradeMode", {
      off: { label: "Read only" },
      paper: { label: "Paper" },
      live: { label: "Live", tone: "loss" },
    }),
    confirm: {
      when: "live",
      title: "Let AI agents spend real money?",
      confirmLabel: "Allow live trading",
      danger: true,
      body: <LiveTradingQuestion board={board} />,
    },
  };
}

/**
 * Passed as the hint itself and not called here, so the text is worked out from the configuration
 * it is given. The order of the tests matters: after `off` and everything that is not `live` have
 * returned, the rest may speak of real money.
 */
function describeTradeMode(config: AppConfig) {
  if (config.mcpTradeMode === "off")
    return "Agents can read markets and record forecasts. Every order is refused.";
  // A value that is missing or unknown is described as paper too, so the warning about real USDC
  // needs an explicit `live`.
  if (config.mcpTradeMode !== "live") {
    return "Orders fill against the real Polymarket book with imaginary money, in each agent’s own paper account, and settle on the real outcome.";
  }
  // With no agent set to live the joined names are an empty string, which is falsy, so the text
  // below tells where to set one. Two agents A and B give "A, B".
  const names = liveAgents(config).map(({ name }) => name);
  // Trade mode and account mode are separate. With the first on `live` and the app in Paper, the
  // sentence says "would spend" and that every agent still trades paper.
  return (
    <span className="tavrek-loss">
      Agents set to live ({names.join(", ") || "none yet — set one on its card"})
      {isAccountLive(config)
        ? " spend your real USDC. Every other agent trades paper."
        : " would spend your real USDC, but the app is in Paper, so every agent trades paper until you Go live."}
    </span>
  );
}

/** Reads the caps itself: one typed just before the click is stored only after the dialog has opened. */
function LiveTradingQuestion({ board }: Pick<TradingSectionProps, "board">) {
  const config = useConfig();
  // Stays empty when the board is null or has no overall score. The paragraph at the end then
  // falls back to "unavailable.".
  const verdict = board?.overall && scoreboardVerdicts[board.overall.verdict];
  // The comparison with `false` is deliberate in effect: a configuration without `mcpLiveApproval`
  // counts as asking, which agrees with "On by default" in the setting's hint. A plain negation
  // would announce that approvals are off.
  return (
    <>
      <p>
        Agents you set to live on their card
        {!isAccountLive(config) && " (once the app is Live — it is in Paper now)"} will be able to ask for
        real orders. Every other agent keeps trading paper.
      </p>
      {config.mcpLiveApproval === false ? (
        <p>
          <b className="tavrek-loss">Approvals are off</b>, so live orders are sent without asking you per
          order.
        </p>
      ) : (
        <p>
          Each live order waits for your approval here (and on your phone, if remote control is paired) and is
          re-checked against the market at the moment you approve. Unanswered orders expire after 10 minutes.
        </p>
      )}
      <LiveOrderRails />
      <p className="tavrek-warn">Scoreboard right now: {verdict?.text ?? "unavailable."}</p>
    </>
  );
}

/**
 * Here `when` is false, the reverse of the permission switches: the risky step is turning the
 * approval off, so that one asks, and turning it back on does not.
 */
const approvalSetting: Setting = {
  key: "mcpLiveApproval",
  control: "toggle",
  label: "Ask me before each live order",
  hint: "On by default. Each live order waits here (and on your phone, if remote control is paired) until you approve it.",
  confirm: {
    when: false,
    title: "Let agents place live orders without asking?",
    confirmLabel: "Stop asking",
    danger: true,
    body: [
      "Agents set to live (and Autopilot running as one) will send live orders the moment they pass the rails — no approval step.",
      "The forecast gate, the per-order, daily-spend and daily-loss caps, and your agents' own rules still apply. You will still be told about every order.",
    ].join("\n\n"),
  },
};

/**
 * For the dollar caps 0 lifts the limit, and they carry no `min`, as `writeCaps` refuses a minus.
 * The paper bankroll has a `min` of 1 because it is a starting balance and not a cap, so 0 has no
 * such meaning there.
 */
function capSettings(status: McpStatus | null): Setting[] {
  // Without `as const` the control would widen to `string` and the spread entries would no longer
  // fit the `Setting` type.
  const dollars = { control: "number", prefix: "$" } as const;
  // Undefined without a status. The hint then explains what is counted instead of showing an
  // amount.
  const spent = status?.spentTodayUsd;
  return [
    { ...dollars, key: "mcpMaxOrderUsd", label: "Max per order", hint: "All agents. 0 = no cap." },
    {
      ...dollars,
      key: "mcpDailySpendUsd",
      label: "Max spend per day (UTC)",
      hint: isMissing(spent)
        ? "All agents together, counting orders still resting. 0 = no cap."
        : `${formatUsd(spent)} committed to live buys today. 0 = no cap.`,
    },
    {
      key: "mcpMaxPositions",
      control: "number",
      label: "Max open positions",
      hint: "Across every agent.",
      min: 0,
      max: 500,
      isWhole: true,
    },
    {
      key: "mcpMinEdgeCents",
      control: "number",
      label: "Minimum edge",
      isGuard: true,
      hint: "Per share, after Polymarket's fee, vs the agent's own forecast.",
      min: 0,
      max: 50,
      suffix: "¢",
    },
    { ...dollars, key: "mcpDailyLossUsd", label: "Daily loss stop", hint: dailyLossHint(status) },
    {
      ...dollars,
      key: "mcpPaperBankrollUsd",
      label: "Agent paper bankroll",
      hint: "Starting cash of EACH agent's own paper account — separate from yours.",
      min: 1,
    },
  ];
}

/**
 * The rule is part of every result; today's loss, when known, is put in front of it.
 */
function dailyLossHint(status: McpStatus | null): string {
  const rule =
    "Realised + open losses at the bid, per UTC day. Buys stop at the limit; exits never do. 0 = no stop.";
  // The detailed record comes first and the plain figure is the fallback. With `??` a loss of 0 in
  // the record is kept; `||` would pass over it to the second figure.
  const loss = status?.lossToday?.lossUsd ?? status?.lossTodayUsd;
  if (isMissing(loss)) return rule;
  // Ends with a space because the rule follows directly. An absent flag counts as readable and
  // adds nothing.
  const pause = status?.lossToday?.positionsUnreadable
    ? "Live positions could not be read just now, so agent buys are paused until they can. "
    : "";
  // A loss of 12 with unreadable positions gives the formatted 12 after "Down", then the note on
  // paused buys, then the rule. With readable positions the note is an empty string and the rule
  // follows at once.
  return `Down ${formatUsd(loss)} today. ${pause}${rule}`;
}
