/*
 * Presents a resolution risk report that is made only on request. OnDemandCard carries the run
 * button, and the body switches from an introduction to the report once there is one. Score,
 * levels and notes come ready-made in the report; nothing is scored here.
 */
import { Scale } from "lucide-react";
import type { ResolutionCheck, ResolutionRiskReport } from "#model/engine/terminalMarkets";
import { ValueCell } from "#ui/kit/figures/ValueCell";
import { formatNumber } from "#ui/kit/formatters";
import { RiskLevelChip } from "#ui/kit/market/RiskLevelChip";
import { OnDemandCard } from "./OnDemandCard";
import "./marketPanels.css";

/** Below this number of resolved checks, a market's resolution risk has no score. */
const minRiskChecks = 4;

/**
 * Serves as the tooltip of the score cell. The limit only feeds this sentence: whether a score is
 * missing is decided by the report, so the two have to agree.
 */
const missingRiskScoreText = `Fewer than ${minRiskChecks} checks resolved, so no score is shown.`;

export interface ResolutionRiskPanelProps {
  report: ResolutionRiskReport | null;
  isBusy: boolean;
  /** Why nothing can be checked now. */
  blockedBy?: string | null;
  onRun: () => void;
}

/** What could go wrong when the market is decided. */
export function ResolutionRiskPanel({ report, isBusy, blockedBy, onRun }: ResolutionRiskPanelProps) {
  // The presence of a report changes both the button's wording and the body. An existing report
  // stays visible while a new run is busy, as long as the caller keeps passing it.
  return (
    <OnDemandCard
      icon={Scale}
      title="Resolution risk"
      action={report ? "Re-run" : "Run 11 checks"}
      isBusy={isBusy}
      blockedBy={blockedBy}
      onRun={onRun}
    >
      {report ? <RiskReport report={report} /> : <Introduction />}
    </OnDemandCard>
  );
}

function Introduction() {
  return (
    <>
      <p className="tavrek-hint">
        In this market the danger is the <b>resolution</b>: who decides, on what source, how ambiguous the
        wording is, and whether a sibling market contradicts this one.
      </p>
      <p className="tavrek-hint">
        Costs about 3 extra provider calls (the event and its siblings), so it runs on demand rather than on
        every refresh.
      </p>
    </>
  );
}

function RiskReport({
  report: { score, scoreNote, resolutionSource, checks },
}: {
  report: ResolutionRiskReport;
}) {
  // The checks are listed even when the score is null, so a reader still sees what was found. The
  // source line is left out when the report names none.
  return (
    <>
      <div className="tavrek-verdict">
        <ValueCell v={score} fmt={formatNumber} className="tavrek-num" title={missingRiskScoreText} />
        <p className="tavrek-hint">{scoreNote}</p>
      </div>
      {resolutionSource && <p>Resolves on: {resolutionSource}</p>}
      <ul className="tavrek-risks" aria-live="off">
        {checks.map((check) => (
          <CheckRow key={check.id} check={check} />
        ))}
      </ul>
    </>
  );
}

function CheckRow({ check: { label, detail, level, resolved } }: { check: ResolutionCheck }) {
  // An unresolved check is greyed by class and reads "n/a" instead of its level, though the chip
  // still receives that level.
  return (
    <li className={resolved ? undefined : "is-off"}>
      <RiskLevelChip level={level}>{resolved ? level : "n/a"}</RiskLevelChip>
      <div>
        {label}
        <p className="tavrek-hint">{detail}</p>
      </div>
    </li>
  );
}
