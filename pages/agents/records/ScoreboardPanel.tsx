/*
 * Shows how the agents' forecasts compare with the market price, or says why there is nothing to
 * show. ScoreboardPanel picks between an absent record and a scoreboard, and Scoreboard in turn
 * gives way to an empty state when no forecast was ever recorded. Otherwise the one board object
 * flows down to the verdict card, the tiles and the tables. Nothing here computes a score: the
 * figures come from the engine, and the code only chooses, formats and colours them.
 */
import { memo } from "react";
import type { AgentScoreboard, ScoreVerdict } from "#model/engine/ai";
import { joinClasses } from "#ui/glass/joinClasses";
import { Card } from "#ui/kit/Card";
import { EmptyState } from "#ui/kit/EmptyState";
import { StatTile, type StatTileAccent } from "#ui/kit/figures/StatTile";
import { formatNumber, isMissing, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { ProgressBar } from "#ui/kit/ProgressBar";
import { Section } from "#ui/kit/Section";
import { formatBrier, formatShare } from "#ui/kit/shortFormatters";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { scoreboardVerdicts } from "../scoreVerdicts";
import { AbsentRecord } from "./AbsentRecord";
import { ScoreTables } from "./ScoreTables";
import "./records.css";

type ScoreboardPanelProps = Pick<EngineData<AgentScoreboard>, "last" | "error" | "loading">;

/**
 * Used when the board names no minimum of its own.
 */
const DEFAULT_MIN_SCORED = 30;

/**
 * A verdict not listed here leaves the skill tile without an accent, so a figure that proves
 * nothing yet is not coloured as good or bad.
 */
const skillAccents: Partial<Record<ScoreVerdict, StatTileAccent>> = {
  "agent-better": "good",
  "market-better": "bad",
};

/**
 * The warning and the scoreboard don't exclude each other: after a failed reload the last board
 * can stay on screen beneath the error. A board without its overall part counts as absent, because
 * the cards below read from it unguarded.
 */
export const ScoreboardPanel = memo(function ScoreboardPanel({ last, error, loading }: ScoreboardPanelProps) {
  return (
    <Section
      title="Do your agents beat the market?"
      description="Every forecast an agent records, scored against the market price at that moment once the market resolves. Brier score: lower is better."
    >
      <div className="tavrek-stack">
        <NoticeBox tone="warn">{error}</NoticeBox>
        {last?.overall ? <Scoreboard board={last} /> : <AbsentRecord isLoading={loading} />}
      </div>
    </Section>
  );
});

function Scoreboard({ board }: { board: AgentScoreboard }) {
  // Only an exact 0 means that nothing was recorded. A missing total goes on to the full
  // scoreboard, where missing figures get their mark.
  if (board.totalForecasts === 0) {
    return (
      <EmptyState
        title="No forecasts yet"
        description="An agent records one with record_forecast before every buy (and should for every market it studies). Each is scored when its market resolves."
      />
    );
  }
  const { overall } = board;
  return (
    <>
      <PracticeNote>These forecasts are made up.</PracticeNote>
      <VerdictCard board={board} />
      <div className="tavrek-score-tiles">
        <StatTile
          label="Agent Brier"
          value={formatBrier(overall.brierAgentPaired ?? overall.brierAgent)}
          hint="On markets that had a two-sided quote"
        />
        <StatTile
          label="Market Brier"
          value={formatBrier(overall.brierMarket)}
          hint="The mid at the moment of each forecast"
        />
        <StatTile
          label="Skill vs market"
          value={formatShare(overall.skill, 1)}
          accent={skillAccents[overall.verdict]}
          hint=">0 means the agents' error was smaller"
        />
        <StatTile
          label="Resolved / pending"
          value={`${formatNumber(board.scoredMarkets)} / ${formatNumber(board.pending)}`}
          hint={`${formatNumber(board.totalForecasts)} forecasts recorded`}
        />
      </div>
      <ScoreTables board={board} />
    </>
  );
}

/**
 * The progress bar appears only while the verdict is too-few; 12 scored markets of 30 fill it to
 * 0.4. A missing count is taken as 0 there.
 */
function VerdictCard({ board }: { board: AgentScoreboard }) {
  const { verdict, nPaired } = board.overall;
  const minScored = board.minScored ?? DEFAULT_MIN_SCORED;
  // The fallback keeps the card readable when the verdict is missing or has no entry in the table.
  const { text, tone } = scoreboardVerdicts[verdict] ?? { text: missingMark, tone: "tavrek-missing" };
  return (
    <Card className="tavrek-score-verdict">
      <p className={joinClasses("tavrek-score-verdict-text", tone)}>{text}</p>
      <p className="tavrek-hint">
        {formatNumber(nPaired)} of {minScored} resolved markets needed for a verdict
        {describeDifference(board.overall)}
      </p>
      {verdict === "too-few" && (
        <ProgressBar label="Resolved markets towards a verdict" fraction={(nPaired ?? 0) / minScored} />
      )}
    </Card>
  );
}

/**
 * A negative mean favours the agents, since it is their error minus the market's and a lower Brier
 * score is better. Both figures are needed, because a difference without its margin can't be
 * judged.
 */
function describeDifference({ diffMean, diffSe }: AgentScoreboard["overall"]): string {
  if (isMissing(diffMean) || isMissing(diffSe)) return "";
  // Only the plus is added by hand, as a negative number brings its own sign: -0.0123 stays as it
  // is, and 0 becomes +0.0000.
  const mean = `${diffMean >= 0 ? "+" : ""}${formatBrier(diffMean)}`;
  return ` · agent − market Brier ${mean} ± ${formatBrier(2 * diffSe)} (2 s.e.)`;
}
