/*
 * Closes the wizard by showing whether Autopilot is really on and what it is doing. It polls the
 * engine's status, and combines it with the app store's view of the engine to choose between a
 * confirmation and the reason for a hold-up. A run can be started from here; its outcome is shown
 * at once and the status is fetched again, so the latest run follows without waiting for the next
 * poll.
 */
import { useState } from "react";
import type { AutopilotRun, AutopilotRunStatus, AutopilotStatus } from "#model/engine/autopilot";
import { NOT_TAKEN_TEXT } from "#model/texts/notTakenText";
import { FieldRow } from "#ui/kit/fields/FormField";
import { formatShortDateTime, formatTime } from "#ui/kit/formatters";
import { Pill, type PillTone } from "#ui/kit/Pill";
import { formatCount } from "#ui/kit/shortFormatters";
import { WizardNotice } from "#ui/kit/wizard/WizardNotice";
import { useAutopilotStatus } from "#ui/shell/ai/useAutopilotStatus";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useApp } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { RunNowButton, type RunNowResult } from "../RunNowButton";
import { QuickStartStep, type StepNavigation } from "./QuickStartStep";

/**
 * Short enough to follow a run step by step while the user watches.
 */
const STATUS_PERIOD_MS = 3_000;

/**
 * Only the exceptions are listed; LatestRun shows a status without an entry in the "win" tone.
 */
const statusTones: Partial<Record<AutopilotRunStatus, PillTone>> = { error: "loss", running: "accent" };

/**
 * Picked by whether there is a hindrance. In the hindered case the settings are already saved, so
 * the text must not suggest that they were lost.
 */
const headings = {
  running: {
    title: "Autopilot is on",
    subtitle: "It runs on paper, on its schedule, inside its budget.",
  },
  hindered: {
    title: "Autopilot is not on yet",
    subtitle: "Its settings are saved. It runs on paper once the engine has them.",
  },
};

export function RunningStep({ navigation }: { navigation: StepNavigation }) {
  const { current: status, reload } = useAutopilotStatus({ everyMs: STATUS_PERIOD_MS });
  const [result, setResult] = useState<RunNowResult | null>(null);
  // The first entry is taken as the latest run, which relies on the engine listing the newest
  // first.
  const latestRun = status?.runs?.[0];
  const hindrance = useHindrance();

  // The message comes from the button's own request; the reload brings in the run that it may have
  // started. Sending again clears the old message first, through onSend.
  const showResult = (result: RunNowResult) => {
    setResult(result);
    reload();
  };
  // A hindrance replaces the confirmation and disables the run button, since a run would not
  // follow the saved settings. A blocked reason is milder: the confirmation stays and the warning
  // joins it.
  return (
    <QuickStartStep
      {...navigation}
      {...(hindrance ? headings.hindered : headings.running)}
      nextLabel="Done"
      action={
        <RunNowButton
          isRunning={status?.running}
          disabled={hindrance !== null}
          onSend={() => setResult(null)}
          onResult={showResult}
        />
      }
    >
      <PracticeNote>No AI is called.</PracticeNote>
      {hindrance ? (
        <WizardNotice tone="error">{hindrance}</WizardNotice>
      ) : (
        <>
          <WizardNotice tone="ok" title="Switched on, paper mode.">
            {describeProgress(status)}
          </WizardNotice>
          {status?.blockedReason && (
            <WizardNotice tone="warn">Next run will not start: {status.blockedReason}</WizardNotice>
          )}
        </>
      )}
      {result && (
        <WizardNotice tone={result.outcome === "started" ? "info" : "warn"}>{result.message}</WizardNotice>
      )}
      {latestRun && <LatestRun run={latestRun} />}
    </QuickStartStep>
  );
}

/** Why the engine does not follow the saved settings; null when it does. Until then its agents may still be live. */
function useHindrance(): string | null {
  const isEngineRunning = useBackendRunning();
  const hasSettings = useApp(({ backend }) => !backend.configError);
  // A stopped engine is named first, because a config error says nothing useful until the engine
  // runs.
  if (!isEngineRunning) return "The trading engine is not running. Start it from the top bar.";
  return hasSettings ? null : NOT_TAKEN_TEXT;
}

/**
 * A run in progress wins over the schedule. Before the first status arrives, or without a next run
 * time, the text just invites a run by hand.
 */
function describeProgress(status: AutopilotStatus | null): string {
  if (status?.running) return `Running now: step ${status.step ?? 0}.`;
  return status?.nextRunAt
    ? `First scheduled run around ${formatTime(status.nextRunAt)}. Or run it now and watch.`
    : "Run it now to see what it does.";
}

/**
 * Shows one line of text for the run: its error if there is one, else its summary. While both are
 * empty it reads "Working…".
 */
function LatestRun({ run }: { run: AutopilotRun }) {
  return (
    <section aria-label="Latest run" className="tavrek-box tavrek-latest-run">
      <FieldRow>
        <Pill caps tone={statusTones[run.status] ?? "win"}>
          {run.status}
        </Pill>
        <span className="tavrek-hint">
          {formatShortDateTime(run.startedAt)} · {formatCount(run.steps, "tool call")}
        </span>
      </FieldRow>
      <p>{run.error || run.summary || "Working…"}</p>
    </section>
  );
}
