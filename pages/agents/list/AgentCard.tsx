/*
 * Renders one agent of the list as a card with its mode, figures, order counts, rules and buttons.
 * The card changes nothing itself: each button and the switch call back to the parent. What it
 * shows comes from several sources that can be missing on their own, namely the engine's status,
 * the score, the paper account and the order log, and a missing one is shown as missing, not as
 * zero. When a card is removed while it holds the focus, the focus moves to a neighbour.
 */
import { CopyPlus, Pencil, Plug, RotateCcw, Share2, Trash2 } from "lucide-react";
import type { CSSProperties } from "react";
import { type AgentMode, type AgentRecord, DEFAULT_AGENT_ID } from "#model/agents/agentRecord";
import { effectiveAgentMode } from "#model/agents/effectiveAgentMode";
import { effectiveAgentRails } from "#model/agents/effectiveAgentRails";
import { paperAgentPnl, paperPositionCount } from "#model/agents/paperAccount";
import { summarizeAgentRules } from "#model/agents/summarizeAgentRules";
import type { AppConfig } from "#model/config/appConfig";
import type { AgentScore } from "#model/engine/ai";
import type { AgentOrderRecord, AgentPaperAccount, McpAgentState } from "#model/engine/mcp";
import { GlassButton } from "#ui/glass/GlassButton";
import { joinClasses } from "#ui/glass/joinClasses";
import { clientCountText } from "#ui/kit/agentTexts";
import { PlainSwitch } from "#ui/kit/fields/PlainSwitch";
import { AgentFigure } from "#ui/kit/figures/AgentFigure";
import { signToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, formatPnlUsd, formatUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { IconButton } from "#ui/kit/IconButton";
import { Pill } from "#ui/kit/Pill";
import { formatCount, formatShare } from "#ui/kit/shortFormatters";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { AgentAvatar } from "../AgentAvatar";
import { verdictChips } from "../scoreVerdicts";

export interface AgentCardProps {
  agent: AgentRecord;
  config: AppConfig;
  /**
   * The engine's view of this agent. When it is null, the mode is worked out from the
   * configuration, and the server name and today's spending are left out.
   */
  st: McpAgentState | null;
  score: AgentScore | null;
  paper: AgentPaperAccount | null;
  /** Null while the activity log is unknown. */
  orders: readonly AgentOrderRecord[] | null;
  /** The log is full, so that orders of this agent may have left it. */
  hasOlderOrders: boolean;
  /**
   * Makes the mode badge distrust this status, except when it says live.
   */
  isStatusStale: boolean;
  /**
   * While true, a progress line replaces the client count and the token hint.
   */
  isClosingPaper: boolean;
  disableDuplicate: boolean;
  onToggle: (isOn: boolean) => void;
  onConnect: () => void;
  onEdit: () => void;
  onDuplicate: () => void;
  onExport: () => void;
  onDelete: () => void;
  /**
   * Offered only once the paper account holds orders or positions, and enabled only while the
   * backend runs.
   */
  onResetPaper: () => void;
}

export function AgentCard(props: AgentCardProps) {
  const { agent, config, st, score, paper, orders } = props;
  const isEngineRunning = useBackendRunning();
  // Either an order or an open position counts. Without both, the P&L stays null and shows as
  // missing, because a plain 0 would look like a result the agent had earned.
  const hasTraded = Boolean(paper?.orders?.orders?.length || paperPositionCount(paper));
  const pnlUsd = hasTraded ? paperAgentPnl(paper) : null;
  const verdict = score && verdictChips[score.verdict];
  const scoreTone = score ? undefined : "tavrek-missing";
  // Trimming comes first, so blank lines at the top of the guide do not produce an empty quote:
  // "\n\nBe careful\nMore" gives "Be careful". An empty guide gives an empty string, and the quote
  // is left out.
  const [guideLine] = agent.guide.trim().split("\n");
  // The negative tabIndex keeps the card out of the tab order but lets a script focus it, which
  // the hand-over on removal relies on. The default agent gets no Delete button.
  return (
    <article
      ref={passFocusOnRemoval}
      tabIndex={-1}
      aria-label={agent.name}
      className={joinClasses("tavrek-agent-card tavrek-card", !agent.enabled && "is-off")}
      style={{ "--agent": agent.color } as CSSProperties}
    >
      <header>
        <AgentAvatar emoji={agent.emoji} color={agent.color} />
        <div>
          <div className="tavrek-agent-name">
            <h3 title={agent.name}>{agent.name}</h3>
            <AgentModeBadge effective={modeInEffect(props)} configured={agent.mode} />
          </div>
          {props.isClosingPaper ? (
            <p className="tavrek-hint tavrek-warn">Closing its paper positions…</p>
          ) : (
            <p className="tavrek-hint" title={st?.serverName}>
              {clientCountText(st ?? undefined)}
              {st?.hasToken === false && " · no token yet"}
            </p>
          )}
        </div>
        <span title={agent.enabled ? "On: its token works" : "Off: its token is refused"}>
          <PlainSwitch label={`${agent.name} on/off`} checked={agent.enabled} onChange={props.onToggle} />
        </span>
      </header>
      <div className="tavrek-agent-figures">
        <AgentFigure label="Forecasts" value={formatNumber(score?.total)} tone={scoreTone} />
        <AgentFigure label="Resolved" value={formatNumber(score?.nPaired)} tone={scoreTone} />
        <AgentFigure label="Skill" value={formatShare(score?.skill, 1)} tone={signToneClass(score?.skill)} />
        <AgentFigure label="Paper P&L" value={formatPnlUsd(pnlUsd)} tone={signToneClass(pnlUsd)} />
      </div>
      <p className="tavrek-agent-record tavrek-hint">
        {verdict && <span className={verdict.tone}>{verdict.text}</span>}
        {props.hasOlderOrders ? (
          <span title="Among the newest orders of all agents; older ones are not counted">
            {countOrders(orders)} lately
          </span>
        ) : (
          <span>{countOrders(orders)}</span>
        )}
        {!isMissing(st?.spentTodayUsd) && <span>{formatUsd(st.spentTodayUsd)} today</span>}
      </p>
      <RuleChips agent={agent} config={config} />
      {guideLine && <p className="tavrek-agent-quote">“{guideLine}”</p>}
      <footer>
        <GlassButton
          isSmall
          variant="primary"
          icon={Plug}
          disabled={!agent.enabled}
          onClick={props.onConnect}
        >
          Connect
        </GlassButton>
        <GlassButton isSmall icon={Pencil} onClick={props.onEdit}>
          Edit
        </GlassButton>
        <div>
          <IconButton
            icon={CopyPlus}
            label="Duplicate (as paper)"
            disabled={props.disableDuplicate}
            onClick={props.onDuplicate}
          />
          <IconButton icon={Share2} label="Export (no token, no id)" onClick={props.onExport} />
          {hasTraded && (
            <IconButton
              icon={RotateCcw}
              label="Reset its paper account"
              disabled={!isEngineRunning}
              onClick={props.onResetPaper}
            />
          )}
          {agent.id !== DEFAULT_AGENT_ID && (
            <IconButton icon={Trash2} label="Delete" className="tavrek-loss" onClick={props.onDelete} />
          )}
        </div>
      </footer>
    </article>
  );
}

/** What the engine applies. Of a stale status only "live" is believed: an agent that spends must never read Paper. */
function modeInEffect({ agent, config, st, isStatusStale }: AgentCardProps): McpAgentState["mode"] {
  // A fresh status wins whatever its mode. A stale "paper" or "off" is dropped, and the mode is
  // computed from the trade mode, the agent and the account mode; a stale "live" stays until a
  // fresh status replaces it.
  if (st?.mode && (!isStatusStale || st.mode === "live")) return st.mode;
  return effectiveAgentMode(config.mcpTradeMode, agent, config.accountMode);
}

/** A deleted card hands the focus to the one before it. */
function passFocusOnRemoval(card: HTMLElement) {
  // The neighbour is looked up at cleanup and not on mount, because the list may have changed in
  // between.
  return () => {
    const previous = card.previousElementSibling;
    // Focus moves only if it was inside this card, so a removal never interrupts someone working
    // elsewhere. The first card has no previous sibling, and then nothing is focused.
    if (card.contains(document.activeElement) && previous instanceof HTMLElement) {
      previous.focus({ preventScroll: true });
    }
  };
}

/**
 * Tells an unknown log from an empty one: null gives the missing mark, an empty list gives counts
 * of 0. Only orders whose ok is exactly true count, so three paper orders with one refused, plus
 * one live order, count as 2 paper and 1 live.
 */
function countOrders(orders: AgentCardProps["orders"]): string {
  if (!orders) return `orders ${missingMark}`;
  const count = (mode: AgentMode) =>
    formatCount(orders.filter((order) => order.mode === mode && order.ok === true).length, `${mode} order`);
  return `${count("paper")} · ${count("live")}`;
}

/**
 * Compares the mode in effect with the one the agent is set to. An agent set to live but held on
 * paper reads "Paper · set live" and explains itself in its tooltip; one that is held off reads
 * "Read only · set live". When live is in effect, the setting adds nothing and is not shown.
 */
function AgentModeBadge({
  effective,
  configured,
}: {
  effective: McpAgentState["mode"];
  configured: AgentMode;
}) {
  if (effective === "live") return <Pill tone="loss">Live</Pill>;
  const isSetLive = configured === "live";
  return (
    <Pill
      tone={effective === "off" ? "neutral" : "warn"}
      title={
        isSetLive
          ? "Set to live; it trades paper until the app is Live and agent trading is Live."
          : undefined
      }
    >
      {effective === "off" ? "Read only" : "Paper"}
      {isSetLive && " · set live"}
    </Pill>
  );
}

function RuleChips({ agent: { rules }, config }: Pick<AgentCardProps, "agent" | "config">) {
  const lines = summarizeAgentRules(rules);
  // The amounts are those in force for this agent, and agentBinds tells for each of the two
  // whether the agent's own rule sets it.
  const { agentBinds, maxOrderUsd, dailySpendUsd } = effectiveAgentRails(config, rules);
  // The agent's own 0 forbids buying; a global 0 is no cap.
  const cap = (usd: number, isOwn: boolean) => (isOwn || usd > 0 ? formatUsd(usd) : "no cap");
  // One own cap is enough to show the pill, which then states both amounts. An own order cap of 5
  // beside a global daily cap of 0 reads as 5 per order and "no cap" per day, while an own cap of
  // 0 is printed as the amount 0.
  const hasOwnCap = agentBinds.maxOrderUsd || agentBinds.dailySpendUsd;
  // The hint about global rails needs both conditions: an agent whose only rule is a cap has no
  // summary lines but does have a rule of its own.
  return (
    <div className="tavrek-agent-rules">
      {lines.length === 0 && !hasOwnCap && (
        <span className="tavrek-hint">No rules of its own: the global rails only.</span>
      )}
      {lines.map((line) => (
        <Pill key={line}>{line}</Pill>
      ))}
      {hasOwnCap && (
        <Pill tone="warn">
          {cap(maxOrderUsd, agentBinds.maxOrderUsd)}/order · {cap(dailySpendUsd, agentBinds.dailySpendUsd)}
          /day
        </Pill>
      )}
    </div>
  );
}
