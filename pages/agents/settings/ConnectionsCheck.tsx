/*
 * Runs the engine's connection checks and lists each result with its state, its detail and, where
 * there is one, a way to mend it. Opening the section or changing a related setting triggers a
 * local check; the button triggers a deep one that also uses the network. Both go through the same
 * cached read in useConnectionReport, which tells them apart by a flag that is raised just for the
 * deep run. The report then flows into a one-line summary and one CheckRow per connection, whose
 * FixButton either copies a command or opens a page.
 */
import { CircleCheck, CircleMinus, CircleX, Stethoscope, TriangleAlert } from "lucide-react";
import { useRef } from "react";
import type { ConnectionAction, ConnectionReport, ConnectionRow } from "#model/engine/health";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { formatTime, missingMark } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Section } from "#ui/kit/Section";
import { useAction } from "#ui/kit/useAction";
import { useCopy } from "#ui/kit/useCopy";
import { useOnChange } from "#ui/kit/useOnChange";
import { useSpokenAnswer } from "#ui/kit/useSpokenAnswer";
import type { PageId } from "#ui/shell/pages/pageIds";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import "./agentSettings.css";

export interface ConnectionsCheckProps {
  /**
   * Without it, rows whose remedy is on another page show no button.
   */
  onNav?: (page: PageId) => void;
}

/**
 * Shown as the error when the engine answers with no report at all.
 */
const NOT_AVAILABLE =
  "The connection check isn't available right now — the trading engine is stopped, or this version of it can't run the checks yet.";

/**
 * The keys double as the list of known statuses: CheckRow treats a status that isn't among them as
 * off.
 */
const checkStatusWords = {
  ok: { word: "OK", Icon: CircleCheck, tone: "tavrek-win" },
  warn: { word: "Attention", Icon: TriangleAlert, tone: "tavrek-warn" },
  fail: { word: "Broken", Icon: CircleX, tone: "tavrek-loss" },
  off: { word: "Off", Icon: CircleMinus, tone: "tavrek-missing" },
};

/** The pages on which a connection can be mended. */
const checkNavPages: readonly PageId[] = ["api", "settings", "remote", "agents", "logs"];

export function ConnectionsCheck({ onNav }: ConnectionsCheckProps) {
  const { report, error, isChecking, runChecks } = useConnectionReport();
  const { answerProps, askAloud } = useSpokenAnswer(runChecks);
  // An existing report keeps its summary in the heading during a new run, when only the button
  // shows the activity. The word for checking appears just while there is no report yet. The
  // heading's props and the button's askAloud come from the same hook and belong together.
  const header = (
    <>
      <h3 {...answerProps}>{report ? summarizeReport(report) : isChecking ? "Checking…" : missingMark}</h3>
      <GlassButton
        isSmall
        icon={Stethoscope}
        isBusy={isChecking}
        disabled={isChecking}
        title="Tests every connection end to end, including your wallet's Polymarket credentials"
        onClick={askAloud}
      >
        Run checks
      </GlassButton>
    </>
  );
  return (
    <Section
      title="Connections"
      description="Every connection, end to end. Opening this runs local checks only; Run checks also tests your wallet, your AI key and the HTTP API over the network."
    >
      <Card header={header}>
        <div className="tavrek-agents-pane">
          <PracticeNote>No AI client can connect to this engine.</PracticeNote>
          <NoticeBox tone="warn">{error}</NoticeBox>
        </div>
        <ul className="tavrek-connection-rows">
          {report?.rows.map((row) => (
            <CheckRow key={row.id} row={row} onNav={onNav} />
          ))}
        </ul>
      </Card>
    </Section>
  );
}

function useConnectionReport() {
  // A ref and not state, because the reader needs the value at the moment it runs, and changing it
  // should not render anything.
  const isDeep = useRef(false);
  const readReport = async () => {
    const report = await tavrek.health.check(isDeep.current);
    // An empty answer is turned into an error, so it reaches the notice by the same path as a
    // failed call.
    if (!report) throw new Error(NOT_AVAILABLE);
    return report;
  };
  // The last report may stay: it names its time.
  const { last: report, error, loading, invalidate } = useEngineData(["connections"], readReport);

  // Joined into one string so that it compares by value; a new array would look like a change each
  // time. A change in a setting outside this list does not repeat the check.
  const checkedSettings = useConfig(({ mcpEnabled, mcpHttpEnabled, mcpPort, autopilotEnabled, aiProvider }) =>
    [mcpEnabled, mcpHttpEnabled, mcpPort, autopilotEnabled, aiProvider].join(),
  );
  useOnChange(checkedSettings, invalidate);

  const { isBusy, run } = useAction();
  // The flag has to be up before invalidate starts the read, and it comes down after the wait so
  // that later reads, such as those after a changed setting, are local again.
  const runDeepCheck = async () => {
    isDeep.current = true;
    await invalidate();
    isDeep.current = false;
  };
  // Covers the first load and reloads as well as a run started by the button, so the button is
  // disabled during either.
  return { report, error, isChecking: loading || isBusy, runChecks: () => run(runDeepCheck) };
}

/**
 * Only fail and warn count; a connection that is off needs no attention. No such rows give
 * "Nothing needs attention", one gives "1 needs attention" and three give "3 need attention".
 */
function summarizeReport({ rows, deep, checkedAt }: ConnectionReport): string {
  const count = rows.filter(({ status }) => status === "fail" || status === "warn").length;
  const attention = `${count || "Nothing"} ${count > 1 ? "need" : "needs"} attention`;
  return `${attention} · ${deep ? "tested" : "local check"} ${formatTime(checkedAt)}`;
}

function CheckRow({ row, onNav }: ConnectionsCheckProps & { row: ConnectionRow }) {
  // Checks own keys only, so an unknown status, or one that happens to match an inherited name
  // such as toString, falls back to off and doesn't break the lookup below.
  const status = Object.hasOwn(checkStatusWords, row.status) ? row.status : "off";
  const { word, Icon, tone } = checkStatusWords[status];
  // A healthy row hides its remedy even if the report includes one.
  const { fix, action } = status === "ok" ? { fix: null, action: null } : row;
  // Only a connection that uses the network can be waiting for a deep check. When the row is off
  // or local this is false, and React renders nothing for it.
  const isUntested = row.network && status !== "off";
  return (
    <li>
      <span className={tone}>
        <Icon className="tavrek-icon" aria-hidden />
        {word}
      </span>
      <div>
        <b>{row.label || missingMark}</b>
        <p className="tavrek-hint">
          {row.tested ? "tested end to end" : isUntested && "not tested — Run checks"}
        </p>
      </div>
      <div className="tavrek-hint">
        <p>{row.detail}</p>
        {fix && <p className="tavrek-soft">Fix: {fix}</p>}
        {action?.kind === "copy" && <code>{action.text}</code>}
      </div>
      {action && <FixButton action={action} onNav={onNav} />}
    </li>
  );
}

function FixButton({ action, onNav }: ConnectionsCheckProps & { action: ConnectionAction }) {
  const copy = useCopy();
  // The page named by the engine is looked up in the list, so only a page on it can be opened. An
  // unknown one gives undefined.
  const page = action.kind === "nav" && checkNavPages.find((id) => id === action.page);
  // Ends up falsy when the page isn't on the list or no onNav was passed, and then no button is
  // drawn, rather than one that does nothing.
  const perform =
    action.kind === "copy"
      ? () => copy(action.text, "Command copied. Paste it into a terminal.")
      : page && onNav && (() => onNav(page));
  if (!perform) return null;
  return (
    <GlassButton isSmall onClick={perform}>
      {action.label || (action.kind === "copy" ? "Copy" : "Open")}
    </GlassButton>
  );
}
