/*
 * Assembles the agents page from one data hook and the app's configuration, and hands each section
 * its share as props. The header button and the trading section open the same go-live dialog
 * through one flag. Order approvals and settlements get the same reload function, so the lists can
 * be fetched again after either. Sections that show older answers read `last` from a resource,
 * while those that depend on the engine's present state read `current`, which can be null.
 */
import { RefreshCw } from "lucide-react";
import { useRef, useState } from "react";
import { agentsTradingLive } from "#model/agents/goLive/tradingModes";
import { sumIfAllKnown } from "#model/agents/paperAccount";
import { GlassButton } from "#ui/glass/GlassButton";
import { lazyComponent } from "#ui/kit/lazyComponent";
import { PageFrame } from "#ui/kit/PageFrame";
import { IsolatedDialog } from "#ui/shell/crash/Isolated";
import { requestAnchor, scrollToAnchor, useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import type { PageId } from "#ui/shell/pages/pageIds";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useConfig } from "#ui/shell/store/useConfig";
import { AgentsDisclosure } from "./AgentsDisclosure";
import { ApprovalsSection } from "./approvals/ApprovalsSection";
import { useWaitingOrders } from "./approvals/useApprovals";
import { AutopilotSection } from "./autopilot/AutopilotSection";
import { AgentFlowSteps } from "./flow/AgentFlowSteps";
import { LiveBar } from "./LiveBar";
import { AgentsSection } from "./list/AgentsSection";
import { AgentActivityPanel } from "./records/AgentActivityPanel";
import { ScoreboardPanel } from "./records/ScoreboardPanel";
import { useSettleOrder } from "./records/useSettleOrder";
import { ConnectionSection } from "./settings/ConnectionSection";
import { ConnectionsCheck } from "./settings/ConnectionsCheck";
import { ExampleRequest, HttpApiCard } from "./settings/HttpApiCard";
import { PermissionsSection } from "./settings/PermissionsSection";
import { TradingSection } from "./settings/TradingSection";
import { type PaperAccounts, useAgentsData } from "./useAgentsData";

const SUBTITLE =
  "Connect Claude, Cursor, Codex or any MCP client — or let Autopilot run one for you. Watch it research, let it trade on paper, and let the scoreboard say whether it beats the market.";

/**
 * The import sits in a function, so the panel's module is not loaded along with this one.
 */
const AgentsGoLivePanel = lazyComponent(() => import("./goLive/AgentsGoLivePanel"), "AgentsGoLivePanel");

export function AiAgentsPage({ title, onNav }: PageProps) {
  const config = useConfig();
  const data = useAgentsData();
  const settleOrder = useSettleOrder(data.reloadOrders);
  const settings = { config, status: data.status.current, patch: data.patch };
  const connection = useRef<HTMLDivElement>(null);
  // The fix for a failed check may be on this very page. For "agents" the connection section is
  // scrolled into view, and any other page id is left to onNav.
  const openFix = (page: PageId) => (page === "agents" ? connection.current?.scrollIntoView() : onNav(page));
  const anchor = useAnchor("agents");
  // The anchor is requested before the navigation, so that it is already there when the settings
  // page opens and looks for it.
  const openAiSettings = () => {
    requestAnchor("settings", "aiProvider");
    onNav("settings");
  };
  // Orders come from the `last` answers, while isLoading further down looks at `current`. With a
  // last answer but no current one and no error, the rows are therefore shown, yet ApprovalRow
  // keeps their buttons disabled.
  const waitingOrders = useWaitingOrders(data.status.last, data.activity.last);
  // Some engines list them in the activity log only.
  const isInLog = data.status.current !== null && !data.status.current.pendingApprovals;
  // Its loading state and error are the ones shown with the waiting orders, so this choice has to
  // agree with the source that useWaitingOrders reads. While the status is still null, the status
  // itself is what the page waits for.
  const waiting = isInLog ? data.activity : data.status;
  // The dialog is mounted only while this is true, so closing it also drops the state held inside
  // the panel.
  const [isGoLiveOpen, setIsGoLiveOpen] = useState(false);
  const openGoLive = () => setIsGoLiveOpen(true);
  const closeGoLive = () => setIsGoLiveOpen(false);
  return (
    <PageFrame
      title={title}
      subtitle={SUBTITLE}
      asOf={data.asOf}
      actions={
        <>
          <GlassButton icon={RefreshCw} onClick={data.reloadAll}>
            Refresh
          </GlassButton>
          <GlassButton variant="danger" onClick={openGoLive}>
            {agentsTradingLive(config) ? "Live setup" : "Go live"}
          </GlassButton>
        </>
      }
    >
      <EngineDownBanner />
      {agentsTradingLive(config) && <LiveBar />}
      <AgentFlowSteps
        board={data.board.last}
        activity={data.activity.last}
        mode={config.mcpTradeMode}
        clientsSeen={data.status.current?.sessions.map(({ client }) => client) ?? []}
        paperRealizedUsd={sumRealizedPnl(data.papers.last)}
        onAutopilot={openAiSettings}
        onHub={() => onNav("visualizer")}
      />

      <AgentsSection
        {...settings}
        board={data.board.last}
        activity={data.activity.last}
        papers={data.papers.last}
        isStatusStale={data.status.error !== null}
        reloadPapers={data.papers.invalidate}
      />

      <AgentsDisclosure />
      <ApprovalsSection
        orders={waitingOrders}
        isLoading={waiting.current === null && waiting.error === null}
        error={waiting.error}
        onDecided={data.reloadOrders}
      />

      <div ref={connection}>
        <ConnectionSection
          {...settings}
          status={data.status.current ?? data.status.standIn}
          sessions={data.status.current?.sessions}
          error={data.status.error}
        />
      </div>
      <ConnectionsCheck onNav={openFix} />
      <HttpApiCard {...settings} />
      <ExampleRequest />
      <TradingSection {...settings} board={data.board.current} onGoLive={openGoLive} />
      <PermissionsSection {...settings} />

      <div ref={anchor === "autopilot" ? scrollToAnchor : undefined}>
        <AutopilotSection onOpenSettings={openAiSettings} />
      </div>

      <ScoreboardPanel {...data.board} />
      <AgentActivityPanel {...data.activity} audit={data.status.last?.audit ?? []} onSettle={settleOrder} />

      {isGoLiveOpen && (
        <IsolatedDialog onClose={closeGoLive}>
          <AgentsGoLivePanel
            scoreboard={data.board.current}
            waitingCount={data.status.current ? waitingOrders.length : 0}
            onClose={closeGoLive}
            onNav={onNav}
          />
        </IsolatedDialog>
      )}
    </PageFrame>
  );
}

/**
 * Null means that there is no figure to show: the accounts have not been loaded, or there are
 * none. Without the length check, an empty set would be summed up as if it were a result.
 */
function sumRealizedPnl(papers: PaperAccounts | null): number | null {
  // An account without a portfolio stays in the list as undefined. One account with 5 and one that
  // is null give [5, undefined], so that sumIfAllKnown can see the gap instead of a total that
  // silently leaves an account out.
  const results = Object.values(papers ?? {}).map((account) => account?.portfolio?.realizedPnlUsd);
  return results.length > 0 ? sumIfAllKnown(results) : null;
}
