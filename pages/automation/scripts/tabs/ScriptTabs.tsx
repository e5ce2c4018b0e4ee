/*
 * Lays out the tabs under the editor and shows the view of the open one. The open tab, the
 * findings and the state of the replay belong to `selected`: they are read from it, and clicks go
 * back through its methods. The shadow orders are loaded here and not in their view, because their
 * tab shows a count even while it is closed. The backtest controls appear only with their own tab,
 * and ask first when a run would put edits live.
 */
import { Play, Sparkles } from "lucide-react";
import type { ReactNode, Ref } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { ScriptApiDocs } from "#model/engine/scripts";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { Choices } from "#ui/kit/fields/Choices";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { useConfig } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { CodeBlock } from "../CodeBlock";
import { useIsEdited } from "../scriptDrafts";
import { scriptBacktestDays } from "../scriptLabels";
import { type ScriptTab, type SelectedScript, useShownAudit } from "../useSelectedScript";
import { ScriptApiReference } from "./ScriptApiReference";
import { ScriptBacktestResult } from "./ScriptBacktestResult";
import { ScriptRiskAudit } from "./ScriptRiskAudit";
import { ShadowOrderLedger, useShadowOrders } from "./ShadowOrderLedger";
import "./scriptTabs.css";

interface ScriptTabsProps {
  ref: Ref<HTMLElement>;
  selected: SelectedScript;
  log: string[] | undefined;
  docs: EngineData<ScriptApiDocs>;
  onOpenContextPack: () => void;
}

const putLiveQuestion: ConfirmQuestion = {
  title: "Put the changes live, and run the backtest?",
  body: "The backtest saves them first. This script is ARMED, so it trades by them before the result is there.",
  confirmLabel: "Save and run",
  danger: true,
};

/**
 * The id is the number of days itself, so that a choice can be handed on as it is; 7 gets the
 * label "7d".
 */
const rangeChoices = scriptBacktestDays.map((days) => ({ id: days, label: `${days}d` }));

/** The views of the selected script, under its editor. */
export function ScriptTabs({ ref, selected, log, docs, onOpenContextPack }: ScriptTabsProps) {
  const { script, findings, tab } = selected;
  const { backtest } = findings;
  const { audit, coversDraft } = useShownAudit(selected);
  // Two different questions about the same editor: whether it differs from the saved code, for the
  // Risk tab, and below whether it differs from the replayed code, for the Backtest tab. Saving
  // settles the first but can leave the second open.
  const isEdited = useIsEdited(script);
  const isBacktestStale = useIsEdited(script, backtest?.code);
  // Called whichever tab is open, as a hook must be. The second argument only decides whether the
  // orders are read again at intervals.
  const shadowOrders = useShadowOrders(script.id, tab === "shadow");

  // All views are described on each render, but only the open one is mounted. What a view keeps in
  // its own state, such as the unfolded examples, is therefore lost when another tab opens. A
  // count of 0 or none leaves the label bare: 3 gives "Shadow (3)", 0 gives "Shadow".
  const tabs: { id: ScriptTab; label: string; count?: number | null; view: ReactNode }[] = [
    {
      id: "shadow",
      label: "Shadow",
      count: shadowOrders.last?.length,
      view: <ShadowOrderLedger orders={shadowOrders} isInShadow={script.dryRun} />,
    },
    {
      id: "backtest",
      label: "Backtest",
      view: (
        <ScriptBacktestResult
          backtest={backtest}
          isRunning={selected.isReplaying}
          isStale={isBacktestStale}
        />
      ),
    },
    {
      id: "risk",
      label: "Risk",
      count: audit?.critical,
      view: <ScriptRiskAudit audit={audit} isStale={isEdited} coversDraft={coversDraft} />,
    },
    { id: "log", label: "Script log", count: log?.length, view: <ScriptLog key={script.id} lines={log} /> },
    { id: "docs", label: "API Reference", view: <ScriptApiReference docs={docs} /> },
  ];
  const openTab = tabs.find(({ id }) => id === tab);
  const open = (id: ScriptTab) => {
    selected.openTab(id);
    // While there are no docs yet, each click on their tab asks for them again, which also serves
    // as a retry after a failure.
    if (id === "docs" && !docs.last) docs.reload();
  };

  return (
    <section ref={ref} className="tavrek-card script-tabs">
      <header>
        <TabStrip>
          {tabs.map(({ id, label, count }) => (
            <TabButton key={id} active={id === tab} onClick={() => open(id)}>
              {count ? `${label} (${count})` : label}
            </TabButton>
          ))}
        </TabStrip>
        <button type="button" className="tavrek-tab" aria-haspopup="dialog" onClick={onOpenContextPack}>
          <Sparkles className="tavrek-icon tavrek-icon-sm is-wide-only" aria-hidden />
          AI Context Pack
        </button>
        {tab === "backtest" && <BacktestControls selected={selected} />}
      </header>
      <div role="tabpanel" aria-label={openTab?.label}>
        {openTab?.view}
      </div>
    </section>
  );
}

function BacktestControls({ selected }: { selected: SelectedScript }) {
  const { script, isReplaying } = selected;
  const isEdited = useIsEdited(script);
  // Real orders take both: an account in live mode and the master switch for scripts.
  const isTradingLive = useConfig((config) => isAccountLive(config) && config.scriptsLiveEnabled);
  const [confirm, question] = useConfirm();
  const run = async () => {
    // The question comes last in the condition, so that it opens only for edits to an armed script
    // while real orders are on. In shadow, or without edits, the run starts at once. A refusal
    // returns before `backtest()`, so the edits are neither saved nor replayed.
    if (isEdited && !script.dryRun && isTradingLive && !(await confirm(putLiveQuestion))) return;
    await selected.backtest();
  };
  return (
    <div className="script-backtest-controls">
      <Choices<number>
        choices={rangeChoices}
        chosen={selected.backtestDays}
        isSmall
        onChoose={selected.chooseDays}
      />
      <GlassButton
        isSmall
        icon={isReplaying ? undefined : Play}
        isBusy={isReplaying}
        disabled={selected.isBusy}
        onClick={run}
      >
        {isReplaying ? "Replaying…" : "Run backtest"}
      </GlassButton>
      {question}
    </div>
  );
}

/**
 * Mounted under the script's id as its key, so another script gets a fresh log view instead of the
 * one in use. No log and an empty one show the same note.
 */
function ScriptLog({ lines }: { lines?: string[] }) {
  if (!lines?.length) {
    return (
      <p className="script-tab-note">
        No log lines yet — call <code className="tavrek-num">log("…")</code> in your script; lines appear here
        while it runs live.
      </p>
    );
  }
  return (
    <CodeBlock label="Log lines" size="large" followsEnd>
      {lines.join("\n")}
    </CodeBlock>
  );
}
