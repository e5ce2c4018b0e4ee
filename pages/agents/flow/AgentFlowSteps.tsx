/*
 * Shows an agent's way from connecting to being scored as four cards, whose tone tells how far
 * things have come. The scoreboard, activity log and connected clients come in as props, while
 * recent tool calls are read from a hook inside the two cards that need them, so a burst of calls
 * re-renders those cards and not the whole page. The agent list is derived once from the config
 * and passed down, because calls and scores have to be matched to an agent before a name and
 * colour can be shown.
 */
import { FlaskConical, type LucideIcon, Plug, Radar, Search, Target } from "lucide-react";
import { type ReactNode, useMemo } from "react";
import type { AgentRecord } from "#model/agents/agentRecord";
import { agentsOfConfig } from "#model/agents/normalizeAgentList";
import { type ActivityTrace, resolveActivitySeat } from "#model/agents/seats/resolveActivitySeat";
import { seatLabel } from "#model/agents/seats/seatRecord";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScore, AgentScoreboard } from "#model/engine/ai";
import type { AgentActivityLog } from "#model/engine/mcp";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { FlowFigure } from "#ui/kit/figures/FlowFigure";
import { formatNumber, formatPnlUsd, isMissing, isPositive, missingMark } from "#ui/kit/formatters";
import { QuietButton } from "#ui/kit/QuietButton";
import { RecordTable, type TableColumn } from "#ui/kit/records/RecordTable";
import { formatAgeShort, formatShare } from "#ui/kit/shortFormatters";
import { type AgentCallRecord, useRecentAgentCalls } from "#ui/shell/activity/useRecentAgentCalls";
import { useConfig, useIsPaper } from "#ui/shell/store/useConfig";
import { ConnectAgentPanel } from "../connect/ConnectAgentPanel";
import { ACTIVITY_LIMIT } from "../useAgentsData";
import "./agentFlow.css";

type TradeMode = AppConfig["mcpTradeMode"];
type Agents = readonly AgentRecord[];

/**
 * The board and the activity may be null. The cards treat that like an empty list and show their
 * idle text or missing marks, so they can render before data is there.
 */
export interface AgentFlowStepsProps {
  board: AgentScoreboard | null;
  activity: AgentActivityLog | null;
  mode: TradeMode;
  /** Names of the clients that are connected to the agent server. */
  clientsSeen: readonly string[];
  paperRealizedUsd: number | null;
  onAutopilot: () => void;
  onHub: () => void;
}

/**
 * Caps the rows of the score table; the board's own order decides which agents are shown.
 */
const SHOWN_SCORES = 5;

/** The life of an agent in four cards; each lights up when its stage is reached. */
export function AgentFlowSteps(props: AgentFlowStepsProps) {
  const config = useConfig();
  // Memoised on the config, so that a render caused by new props keeps the same array instead of
  // deriving the agents again.
  const agents = useMemo(() => agentsOfConfig(config), [config]);
  return (
    <div className="tavrek-flow">
      <ConnectStep hasClient={props.clientsSeen.length > 0}>
        <ConnectAgentPanel onAutopilot={props.onAutopilot} />
      </ConnectStep>
      <ResearchStep agents={agents} onHub={props.onHub} />
      <PaperStep {...props} />
      <ScoreStep board={props.board} agents={agents} />
    </div>
  );
}

interface AgentFlowStepProps {
  number: number;
  icon: LucideIcon;
  title: string;
  /**
   * Picks the card's style class. In the cards below, "done" is used by the connect step alone;
   * the others move between "idle" and "live".
   */
  tone: "done" | "live" | "idle";
  children: ReactNode;
}

function AgentFlowStep({ number, icon: Icon, title, tone, children }: AgentFlowStepProps) {
  return (
    <Card className={`tavrek-flow-step is-${tone}`}>
      <h2>
        <span className="tavrek-num">{number}</span>
        <Icon className="tavrek-icon" aria-hidden />
        {title}
      </h2>
      {children}
    </Card>
  );
}

/** The panel comes in as a child, so that a stream of calls doesn't render it. */
function ConnectStep({ hasClient, children }: { hasClient: boolean; children: ReactNode }) {
  // A recent call proves a connection as well as a listed client does. Without this check the card
  // would fall back to unfinished when a client has called and then disconnected.
  const hasCalled = useRecentAgentCalls().length > 0;
  return (
    <AgentFlowStep
      number={1}
      icon={Plug}
      title="Connect your agent"
      tone={hasClient || hasCalled ? "done" : "live"}
    >
      {children}
    </AgentFlowStep>
  );
}

/**
 * Lists the recent calls as they come in. The sequence number is the row key, so existing rows
 * keep their identity when a new call is added.
 */
function ResearchStep({ agents, onHub }: { agents: Agents; onHub: () => void }) {
  const calls = useRecentAgentCalls();
  return (
    <AgentFlowStep
      number={2}
      icon={Search}
      title="Watch it research"
      tone={calls.length > 0 ? "live" : "idle"}
    >
      {calls.length === 0 ? (
        <EmptyState description="Every tool call your agent makes shows up here as it happens — the markets it reads, the forecasts it commits to, and every time a rail says no." />
      ) : (
        <ul className="tavrek-flow-calls">
          {calls.map((call) => (
            <CallLine key={call.seq} call={call} agents={agents} />
          ))}
        </ul>
      )}
      <QuietButton className="tavrek-flow-hub" onClick={onHub}>
        <Radar className="tavrek-icon" aria-hidden />
        Watch it in the Agent Hub
      </QuietButton>
    </AgentFlowStep>
  );
}

function CallLine({ call: { ev, at }, agents }: { call: AgentCallRecord; agents: Agents }) {
  const isOk = ev.outcome === "ok";
  // The `||` lets empty strings fall through as well as missing ones. A refused call with an empty
  // reason and the summary "buy 10" reads "refused: buy 10", and a call with neither text shows
  // the missing mark. The full text is also the tooltip.
  const text = (isOk ? ev.summary : ev.reason || ev.summary) || missingMark;
  return (
    <li>
      <Seat trace={ev} agents={agents} />
      <span className={joinClasses("tavrek-flow-call", !isOk && "tavrek-warn")} title={text}>
        {isOk ? text : `refused: ${text}`}
      </span>
      <span className="tavrek-num tavrek-muted">{formatAgeShort(at)}</span>
    </li>
  );
}

/**
 * Used for calls and for score rows alike. It needs only a trace, from which the seat is resolved
 * against the current agents, so both places show the same label and colour for an agent.
 */
function Seat({ trace, agents }: { trace: ActivityTrace; agents: Agents }) {
  const seat = resolveActivitySeat(trace, agents);
  return (
    <span className="tavrek-flow-seat" title={seat.label}>
      <i className="tavrek-dot" style={{ background: seat.color }} />
      {seatLabel(seat)}
    </span>
  );
}

/**
 * Has one entry more than there are trade modes: agents set to live while the app is in Paper need
 * their own sentence, since the plain live one would wrongly warn of real money being spent. The
 * Record type makes a new trade mode fail to compile until it has a sentence.
 */
const modeSentences: Record<TradeMode | "liveInPaper", ReactNode> = {
  paper: (
    <>
      Agent trading is <b className="tavrek-warn">paper</b>: real Polymarket order books, imaginary money.
    </>
  ),
  off: (
    <>
      Agent trading is <b className="tavrek-ink">read-only</b> — switch to Paper below to let it practise.
    </>
  ),
  liveInPaper: (
    <>
      Agent trading is set to <b className="tavrek-ink">live</b>, but the app is in Paper, so every agent
      trades paper.
    </>
  ),
  live: (
    <span className="tavrek-loss">
      Agent trading is <b className="tavrek-loss">LIVE</b>: agents set to live spend your real USDC.
    </span>
  ),
};

function PaperStep({ activity, mode, paperRealizedUsd }: AgentFlowStepsProps) {
  const isPaper = useIsPaper();
  // Live orders are dropped before counting, as this card is about practice. With no activity yet
  // the list is empty, not null, so the counts below need no further checks.
  const orders = activity?.orders.filter((order) => order.mode === "paper") ?? [];
  // Every paper order that isn't ok counts as refused: of 5 paper orders with 3 ok, the figures
  // show 3 fills and 2 refused.
  const fills = orders.filter(({ ok }) => ok).length;
  // Older orders are not listed, so a count of all would fall.
  const span = (activity?.orders.length ?? 0) >= ACTIVITY_LIMIT ? " lately" : "";
  // Tells "nothing tried" from "none succeeded". With no paper orders both counts show the missing
  // mark; with 2 orders that were both refused, they show 0 and 2.
  const counted = (count: number) => (orders.length > 0 ? count : missingMark);
  return (
    <AgentFlowStep
      number={3}
      icon={FlaskConical}
      title="It trades on paper"
      tone={fills > 0 ? "live" : "idle"}
    >
      <p className="tavrek-hint">
        {modeSentences[mode === "live" && isPaper ? "liveInPaper" : mode]} Every buy needs a forecast that
        beats the price after Polymarket's fee.
      </p>
      <div className="tavrek-flow-figures">
        <FlowFigure label={`paper fills${span}`} value={counted(fills)} />
        <FlowFigure label={`refused${span}`} value={counted(orders.length - fills)} />
        <FlowFigure label="realised" value={formatPnlUsd(fills > 0 ? paperRealizedUsd : null)} />
      </div>
    </AgentFlowStep>
  );
}

function ScoreStep({ board, agents }: { board: AgentScoreboard | null; agents: Agents }) {
  // A missing board and a board without agents look the same here: both lead to the explanation
  // instead of an empty table.
  const scores = board?.byAgent ?? [];
  // Being listed is not enough to light the card. An agent needs at least one resolved forecast
  // paired with a market price, so a table can be shown while the tone is still idle.
  const tone = scores.some(({ nPaired }) => isPositive(nPaired)) ? "live" : "idle";
  return (
    <AgentFlowStep number={4} icon={Target} title="Does it beat the market?" tone={tone}>
      {scores.length === 0 ? (
        <p className="tavrek-hint">
          Each forecast is scored against the market price at that moment, once the market resolves (Brier,
          lower is better). Until enough resolve, nobody — your agent included — has shown an edge.
        </p>
      ) : (
        <RecordTable
          className="tavrek-flow-scores"
          columns={scoreColumns(agents)}
          rows={scores.slice(0, SHOWN_SCORES)}
          keyOf={({ agentId }) => agentId}
        />
      )}
      {scores.length > 0 && board?.overall?.verdict === "too-few" && (
        <p className="tavrek-hint">
          {formatNumber(board.overall.nPaired)} of {formatNumber(board.minScored)} resolved markets needed
          before anyone can say.
        </p>
      )}
    </AgentFlowStep>
  );
}

/**
 * A function and not a constant, because the first column needs the current agents to turn an id
 * into a seat.
 */
function scoreColumns(agents: Agents): TableColumn<AgentScore>[] {
  return [
    {
      header: "Agent",
      kind: "grow",
      // A score row has no call behind it, so a trace holding only the agent id is built for the
      // seat.
      cell: ({ agentId }) => <Seat trace={{ agentId }} agents={agents} />,
    },
    { header: "resolved", kind: "num", cell: ({ nPaired }) => formatNumber(nPaired) },
    { header: "Brier", kind: "num", cell: ({ brierAgentPaired }) => formatNumber(brierAgentPaired, 3) },
    { header: "vs market", kind: "num", cell: ({ skill }) => <Skill skill={skill} /> },
  ];
}

function Skill({ skill }: Pick<AgentScore, "skill">) {
  // Has to come before the comparison with 0: a missing skill is not a loss and must not be
  // coloured as one.
  if (isMissing(skill)) return <span className="tavrek-missing">{missingMark}</span>;
  // The plus sign is added for gains only. A skill of exactly 0 takes the second branch: no sign,
  // and the same colour as a negative one.
  return (
    <span className={skill > 0 ? "tavrek-win" : "tavrek-loss"}>
      {skill > 0 && "+"}
      {formatShare(skill, 1)}
    </span>
  );
}
