import { Play, Sparkles } from "lucide-react";
import { type ReactNode, useRef } from "react";
import { isAccountLive } from "#model/config/accountMode";
import type { ScriptApiDocs } from "#model/engine/scripts";
import { GlassButton } from "#ui/glass/GlassButton";
import { type ConfirmQuestion, useConfirm } from "#ui/kit/dialogs/useConfirm";
import { Choices } from "#ui/kit/fields/Choices";
import { TabButton } from "#ui/kit/TabButton";
import { TabStrip } from "#ui/kit/TabStrip";
import { useOnChange } from "#ui/kit/useOnChange";
import { useConfig } from "#ui/shell/store/useConfig";
import type { EngineData } from "#ui/shell/store/useEngineData";
import { useStore } from "#ui/state/store";
import { CodeBlock } from "../CodeBlock";
import type { SelectedScriptProps } from "../ScriptsStore";
import { scriptBacktestDays } from "../scriptLabels";
import {
  editorCode,
  hasDraft,
  isBusy,
  isDraftScanned,
  isPending,
  type ScriptTab,
  savedCode,
  shownAudit,
} from "../scriptsState";
import { ScriptApiReference } from "./ScriptApiReference";
import { ScriptBacktestResult } from "./ScriptBacktestResult";
import { ScriptRiskAudit } from "./ScriptRiskAudit";
import { ShadowOrderLedger, useShadowOrders } from "./ShadowOrderLedger";
import "./scriptTabs.css";

interface ScriptTabsProps extends SelectedScriptProps {
  docs: EngineData<ScriptApiDocs>;
  onOpenContextPack: () => void;
}

const putLiveQuestion: ConfirmQuestion = {
  title: "Put the changes live, and run the backtest?",
  body: "The backtest saves them first. This script is ARMED, so it trades by them before the result is there.",
  confirmLabel: "Save and run",
  danger: true,
};

const rangeChoices = scriptBacktestDays.map((days) => ({ id: days, label: `${days}d` }));

/** The views of the selected script, under its editor. */
export function ScriptTabs({ store, script, docs, onOpenContextPack }: ScriptTabsProps) {
  const tab = useStore(store, (state) => state.tab);
  const audit = useStore(store, shownAudit);
  const coversDraft = useStore(store, isDraftScanned);
  const backtest = useStore(store, ({ selection }) => selection?.backtest ?? null);
  const isBacktestStale = useStore(store, (state) => editorCode(state, script.id) !== backtest?.code);
  const isAuditStale = useStore(
    store,
    (state) => editorCode(state, script.id) !== savedCode(state, script.id),
  );
  const isReplaying = useStore(store, ({ selection }) => selection?.isReplaying ?? false);
  const log = useStore(store, ({ logs }) => logs[script.id]);
  const shadowOrders = useShadowOrders(script.id, tab === "shadow");
  const tabRequests = useStore(store, (state) => state.tabRequests);
  const card = useRef<HTMLElement>(null);
  // The tabs lie below the editor, often out of sight when a button above opens one.
  useOnChange(tabRequests, () => card.current?.scrollIntoView({ block: "nearest" }));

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
      view: <ScriptBacktestResult backtest={backtest} isRunning={isReplaying} isStale={isBacktestStale} />,
    },
    {
      id: "risk",
      label: "Risk",
      count: audit?.critical,
      view: <ScriptRiskAudit audit={audit} isStale={isAuditStale} coversDraft={coversDraft} />,
    },
    { id: "log", label: "Script log", count: log?.length, view: <ScriptLog key={script.id} lines={log} /> },
    { id: "docs", label: "API Reference", view: <ScriptApiReference docs={docs} /> },
  ];
  const openTab = tabs.find(({ id }) => id === tab);
  const open = (id: ScriptTab) => {
    store.openTab(id);
    if (id === "docs" && !docs.last) docs.reload();
  };

  return (
    <section ref={card} className="tavrek-card script-tabs">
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
        {tab === "backtest" && <BacktestControls store={store} script={script} />}
      </header>
      <div role="tabpanel" aria-label={openTab?.label}>
        {openTab?.view}
      </div>
    </section>
  );
}

function BacktestControls({ store, script }: SelectedScriptProps) {
  const days = useStore(store, (state) => state.backtestDays);
  const isBlocked = useStore(store, isBusy);
  const isRunning = useStore(store, (state) => isPending(state, "backtest"));
  const isChanged = useStore(store, (state) => hasDraft(state, script.id));
  const isTradingLive = useConfig((config) => isAccountLive(config) && config.scriptsLiveEnabled);
  const [confirm, question] = useConfirm();
  const run = async () => {
    if (isChanged && !script.dryRun && isTradingLive && !(await confirm(putLiveQuestion))) return;
    await store.runScriptBacktest(script.id);
  };
  return (
    <div className="script-backtest-controls">
      <Choices<number>
        choices={rangeChoices}
        chosen={days}
        isSmall
        onChoose={(chosen) => store.setBacktestDays(chosen)}
      />
      <GlassButton
        isSmall
        icon={isRunning ? undefined : Play}
        isBusy={isRunning}
        disabled={isBlocked}
        onClick={run}
      >
        {isRunning ? "Replaying…" : "Run backtest"}
      </GlassButton>
      {question}
    </div>
  );
}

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
