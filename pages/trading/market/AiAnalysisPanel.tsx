/*
 * Shows the card from which a user has an AI read a market, and works out what stands in the way.
 * The body is an introduction while there is no analysis, the reason and any remedy when one
 * failed, or else the reading itself. The blocking reason is worked out once and goes to both the
 * card and the introduction. Nothing here sends a request: that is left to the caller's onRun.
 */
import { Sparkles } from "lucide-react";
import { isLocalProvider, providerHasKey } from "#model/ai/aiProviders";
import type { AiAnalysis, AiStatus } from "#model/engine/ai";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { AnalysisReading } from "./AnalysisReading";
import { OnDemandCard } from "./OnDemandCard";
import "./marketPanels.css";

export interface AiAnalysisPanelProps {
  analysis: AiAnalysis | null;
  status: AiStatus | null;
  /** Why there is no newer status. */
  statusProblem?: string | null;
  isBusy: boolean;
  /** Why nobody can be asked now, whatever the status says. */
  blockedBy?: string | null;
  onRun: () => void;
}

/** An AI's reading of how the market will be decided: a direction and its reasons, never a price. */
export function AiAnalysisPanel({ analysis, status, isBusy, onRun, ...panel }: AiAnalysisPanelProps) {
  // The caller's reason hides whatever the status says; null or undefined lets the status decide.
  const blockedBy = panel.blockedBy ?? whyAnalysisIsBlocked(status, panel.statusProblem);
  return (
    <OnDemandCard
      icon={Sparkles}
      title="AI analysis"
      action={analysis ? "Re-run" : "Read this market"}
      isBusy={isBusy}
      blockedBy={blockedBy}
      onRun={onRun}
    >
      {!analysis && <Introduction provider={status?.provider || "anthropic"} blockedBy={blockedBy} />}
      {analysis?.ok === false && (
        <NoticeBox tone="warn">
          {analysis.reason}
          {analysis.fix && <p>{analysis.fix}</p>}
        </NoticeBox>
      )}
      {analysis?.ok && <AnalysisReading analysis={analysis} />}
    </OnDemandCard>
  );
}

function Introduction({ provider, blockedBy }: { provider: string; blockedBy: string | null }) {
  return (
    <>
      <p className="tavrek-hint">
        Sends <b>this market’s question, rules text and quote</b> to {provider} and asks it to read the
        resolution criteria adversarially: what the market turns on, the traps in the wording, what would move
        it, and what it does not know.
      </p>
      <p className="tavrek-hint">
        It never sends your wallet, your positions or your orders. It is billed to your own {provider}{" "}
        account, runs only when you ask and polls nothing.
      </p>
      <p className="tavrek-hint">
        It will not give you a probability or a fair value, only a direction and its reasoning.
      </p>
      <NoticeBox tone="warn">{blockedBy}</NoticeBox>
    </>
  );
}

/** What keeps the AI provider from being asked, as a sentence for the user; null when nothing does. */
export function whyAnalysisIsBlocked(status: AiStatus | null, statusProblem?: string | null): string | null {
  // Nothing else can be judged without a status, so this gives the reason for its absence, or says
  // that it is still awaited.
  if (!status) return statusProblem ?? "Checking…";
  const { offline, enabled, capabilities, keys } = status;
  const provider = status.provider || "anthropic";
  const capability = capabilities?.[provider];
  // What the status reports about the provider wins, even a false; the general rule steps in only
  // when nothing is reported.
  const isLocal = capability?.local ?? isLocalProvider(provider);
  const key = keys?.[provider];
  // A key entry that states needsKey decides, otherwise a cloud provider needs a key and a local
  // one doesn't. Thus { present: false, needsKey: false } blocks nothing.
  const needsKey = (typeof key === "object" ? key.needsKey : undefined) ?? !isLocal;

  // The order of these checks sets which reason is given when several hold: offline, switched off
  // and without a key reports offline mode. A local provider passes this one.
  if (offline && !isLocal) return "Offline mode is on, so nothing is sent to a cloud provider.";
  if (!enabled) return "AI analysis is off. Turn it on in Settings → AI analysis.";
  if (needsKey && !providerHasKey(status, provider)) {
    return `No ${capability?.label ?? provider} API key is stored. Add one in Settings → AI analysis.`;
  }
  return null;
}
