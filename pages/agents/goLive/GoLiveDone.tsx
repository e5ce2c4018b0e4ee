/*
 * Renders the phase after going live: which agents trade real money, under which caps and
 * approvals, and a button that asks the parent to put them back to paper. Everything is read from
 * the current configuration, while the applied patch only tells what this run of the panel
 * changed. The store's configuration error decides whether the live state may be claimed or a
 * notice takes its place.
 */
import { type AgentCaps, agentCapsOf } from "#model/agents/goLive/agentCaps";
import { liveAgents } from "#model/agents/goLive/agentSelections";
import { agentsTradingLive } from "#model/agents/goLive/tradingModes";
import type { AppConfig, ConfigPatch } from "#model/config/appConfig";
import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { GlassButton } from "#ui/glass/GlassButton";
import { Banner } from "#ui/kit/Banner";
import { formatUsd } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { formatCount } from "#ui/kit/shortFormatters";
import { useApp } from "#ui/shell/store/useApp";
import { GoLiveFrame } from "./GoLiveFrame";

export interface GoLiveDoneProps {
  config: AppConfig;
  /** Null when the agents were live before the panel opened. */
  applied: ConfigPatch | null;
  /**
   * Read only when the applied patch also switched the account mode and the store holds no
   * configuration error; otherwise nothing about the connection is shown.
   */
  authOk: boolean;
  waitingCount: number;
  isBusy: boolean;
  onBackToPaper: () => void;
  onClose: () => void;
}

export function GoLiveDone({
  config,
  applied,
  authOk,
  waitingCount,
  isBusy,
  onBackToPaper,
  onClose,
}: GoLiveDoneProps) {
  // With an error and an applied patch, the live banner is held back and only the notice shows.
  // With an error but no applied patch, both show, since the agents were live already.
  const isTakenByEngine = useApp(({ backend }) => !backend.configError);
  // Approvals read OFF only for an explicit false; an unset value reads ON. A waiting count of 0
  // drops its sentence.
  return (
    <GoLiveFrame
      onClose={onClose}
      footer={
        <>
          <GlassButton onClick={onClose}>Close</GlassButton>
          <GlassButton isBusy={isBusy} disabled={isBusy} onClick={onBackToPaper}>
            Agents back to paper
          </GlassButton>
        </>
      }
    >
      {(isTakenByEngine || !applied) && <LiveState config={config} />}
      {!isTakenByEngine && <NoticeBox tone="bad">{NOT_TAKEN_TEXT}</NoticeBox>}
      <p>
        {describeCaps(agentCapsOf(config))} Approvals are{" "}
        {config.mcpLiveApproval === false ? <b className="tavrek-loss">OFF</b> : <b>ON</b>}.
        {waitingCount > 0 && ` ${formatCount(waitingCount, "order")} waiting for you now.`}
      </p>
      {isTakenByEngine && applied?.accountMode && (
        <p className={authOk ? "tavrek-win" : "tavrek-warn"}>
          {authOk
            ? "Switched the app to Live and connected."
            : "Switched the app to Live, but the backend has not confirmed the wallet yet. Check the Wallet page."}
        </p>
      )}
    </GoLiveFrame>
  );
}

function LiveState({ config }: { config: AppConfig }) {
  // A saved patch alone does not prove live trading, so the configuration is checked again before
  // the banner names anyone.
  if (!agentsTradingLive(config)) {
    return <NoticeBox tone="warn">Applied, but agents are not live on real money yet.</NoticeBox>;
  }
  // Taken from the configuration, not from the panel's ticks, so the list is also right when the
  // panel was opened with agents already live.
  const names = liveAgents(config).map(({ name }) => name);
  return (
    <Banner tone="loss" title="Agents are LIVE: their orders spend your real USDC.">
      Live: {names.join(", ")}. Every other agent trades paper.
    </Banner>
  );
}

/** The page's own settings allow a money cap of 0, which is none. */
function describeCaps(caps: AgentCaps): string {
  const {
    mcpDailySpendUsd: day,
    mcpMaxOrderUsd: order,
    mcpMaxPositions: positions,
    mcpDailyLossUsd: loss,
  } = caps;
  // The first part opens the sentence, hence its capital letter. A daily spend of 50, an order cap
  // of 0, 3 positions and a loss cap of 20 give the 50 per day, "no cap per order", "3 open
  // positions" and the stop after 20 lost. Positions have no such zero case: 0 is printed as 0.
  const parts = [
    day > 0 ? `Up to ${formatUsd(day)}/day` : "No cap per day",
    order > 0 ? `${formatUsd(order)} per order` : "no cap per order",
    `${positions} open positions`,
    loss > 0 ? `buys stop after ${formatUsd(loss)} lost in a day` : "no cap on a day's loss",
  ];
  return `${parts.join(", ")}.`;
}
