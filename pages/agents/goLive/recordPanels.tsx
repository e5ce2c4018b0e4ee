/*
 * Shows the track record behind the decision to go live, once over all agents and once per agent
 * beside a tick box. Both views draw on verdicts made in the model, which supply the headline, the
 * tone and the figures; this code only formats them. No state is kept here: the acknowledgement
 * and the ticked ids live in the hook's choices or with the parent and come back as props after
 * each change.
 */
import { agentRecordVerdict, type RecordVerdict } from "#model/agents/goLive/recordVerdict";
import type { AgentScoreboard } from "#model/engine/ai";
import { joinClasses } from "#ui/glass/joinClasses";
import { Acknowledgement } from "#ui/kit/fields/Acknowledgement";
import { AgentFigure } from "#ui/kit/figures/AgentFigure";
import { formatPnlUsd, isMissing, missingMark } from "#ui/kit/formatters";
import { formatShare } from "#ui/kit/shortFormatters";
import { toneClasses } from "#ui/kit/toneClasses";
import { AgentAvatar } from "../AgentAvatar";
import type { AgentsGoLive } from "./useAgentsGoLive";

export interface RecordPanelProps {
  record: RecordVerdict;
  /**
   * Controlled by the parent. It matters only while the verdict needs an acknowledgement, since
   * the tick box is not rendered otherwise.
   */
  ack: boolean;
  onAck: (ack: boolean) => void;
}

/** The evidence over all agents, and the tick that a weak one needs. */
export function RecordPanel({ record, ack, onAck }: RecordPanelProps) {
  const { skill, paperPnlUsd, tone } = record;
  // A missing result counts as 0 just for this comparison. -12 gets the bad tone, while 0 and 5
  // get none: a paper profit is not painted as good news. The figure checks for a missing value
  // first and then uses the missing tone instead.
  const pnlTone = (paperPnlUsd ?? 0) < 0 ? toneClasses.bad : undefined;
  // Skill is coloured good only above 0, so a skill of exactly 0, which is level with the market,
  // gets the bad tone. Missing counts show the missing mark instead of 0, which would read as a
  // measured result.
  return (
    <>
      <div className="tavrek-agents-golive-quarters is-figures">
        <AgentFigure
          label="Forecasts made"
          value={record.forecasts ?? missingMark}
          tone={isMissing(record.forecasts) ? "tavrek-missing" : undefined}
        />
        <AgentFigure label="Resolved" value={`${record.settled ?? missingMark} / ${record.minScored}`} />
        <AgentFigure
          label="Skill vs market"
          value={formatShare(skill, 1)}
          tone={isMissing(skill) ? "tavrek-missing" : toneClasses[skill > 0 ? "good" : "bad"]}
        />
        <AgentFigure
          label="Paper P&L"
          value={formatPnlUsd(paperPnlUsd)}
          tone={isMissing(paperPnlUsd) ? "tavrek-missing" : pnlTone}
        />
      </div>
      <div>
        <p className={toneClasses[tone]}>{record.headline}</p>
        {record.notes.map((note) => (
          <p key={note} className={toneClasses.warn}>
            {note}
          </p>
        ))}
      </div>
      {record.needsAck && (
        <div className={joinClasses("tavrek-notice", tone === "bad" ? "is-loss" : "is-warn")}>
          <Acknowledgement checked={ack} onChange={onAck}>
            I understand nothing here shows my agents beat the market price, and I am choosing to let them
            trade real money anyway.
          </Acknowledgement>
        </div>
      )}
    </>
  );
}

/**
 * Picked from the hook's result, so these props follow the hook when its types change.
 */
export interface LiveAgentRowsProps extends Pick<AgentsGoLive, "agents" | "papers" | "choices" | "choose"> {
  scoreboard: AgentScoreboard | null;
}

/** A tick for every enabled agent, beside its own record. */
export function LiveAgentRows({ agents, papers, scoreboard, choices, choose }: LiveAgentRowsProps) {
  // Takes the id out before adding it again, so it can never be listed twice. From [a, b], ticking
  // c gives [a, b, c], unticking a gives [b], and ticking b again still gives [a, b]. Only the id
  // list is passed on, because choose merges it into the other choices.
  const tick = (id: string, isTicked: boolean) => {
    const others = choices.liveAgentIds.filter((other) => other !== id);
    choose({ liveAgentIds: isTicked ? [...others, id] : others });
  };
  return (
    <>
      {agents.map(({ id, name, emoji, color }) => {
        // Paper accounts that have not loaded and an agent without an account both become null, so
        // the row renders either way and is judged again when the accounts arrive.
        const record = agentRecordVerdict(scoreboard, papers?.[id] ?? null, id);
        return (
          <label key={id} className="tavrek-agents-golive-agent">
            <input
              type="checkbox"
              className="tavrek-check"
              checked={choices.liveAgentIds.includes(id)}
              onChange={(event) => tick(id, event.target.checked)}
            />
            <AgentAvatar emoji={emoji} color={color} />
            <span>
              <b>{name}</b>
              <span className={toneClasses[record.tone]}>{record.headline}</span>
              <span className="tavrek-hint">{describeFigures(record)}</span>
            </span>
          </label>
        );
      })}
      {agents.length === 0 && (
        <p className="tavrek-warn">Every agent is switched off. Switch one on first.</p>
      )}
      <span className="tavrek-hint">
        Unticked agents trade paper. Each live agent's own rules and caps apply on top of the caps below.
      </span>
    </>
  );
}

/**
 * Puts one agent's figures on a single line. 40 forecasts with 12 settled of 30 required starts as
 * "40 forecasts · 12/30 resolved"; an unknown count shows the missing mark in its place.
 */
function describeFigures({ forecasts, settled, minScored, skill, paperPnlUsd }: RecordVerdict): string {
  return [
    `${forecasts ?? missingMark} forecasts`,
    `${settled ?? missingMark}/${minScored} resolved`,
    `skill ${formatShare(skill, 1)}`,
    `paper ${formatPnlUsd(paperPnlUsd)}`,
  ].join(" · ");
}
