import { ChevronDown } from "lucide-react";
import { Suspense, useState } from "react";
import { cryptoCoins } from "#model/config/cryptoCoins";
import { Card } from "#ui/kit/Card";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { Chips } from "#ui/kit/fields/Chips";
import { LoadingNote } from "#ui/kit/LoadingNote";
import { lazyComponent } from "#ui/kit/lazyComponent";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { QuietButton } from "#ui/kit/QuietButton";
import { useStore } from "#ui/state/store";
import { ArmDialog } from "./ArmDialog";
import type { CompletionField } from "./editor/scriptCompletions";
import { ScriptHeader } from "./ScriptHeader";
import type { SelectedScriptProps } from "./ScriptsStore";
import { stateLabelOf } from "./scriptLabels";
import { editorCode, hasDraft, isPending } from "./scriptsState";

const LazyScriptEditor = lazyComponent(() => import("./editor/ScriptEditor"), "ScriptEditor");

const coinOptions = cryptoCoins.map((coin) => ({ id: coin, label: coin }));

interface ScriptCardProps extends SelectedScriptProps {
  /** For completion */
  ctxFields: readonly CompletionField[] | undefined;
}

/** The selected script. Key it by the script's id, so that undo never brings in another script's code. */
export function ScriptCard({ store, script, ctxFields }: ScriptCardProps) {
  const errors = useStore(store, ({ selection }) => selection?.errors);
  const warnings = useStore(store, ({ selection }) => selection?.warnings);
  return (
    <Card className="script-card">
      <ScriptHeader store={store} script={script} />
      <ScriptCoinScope store={store} script={script} />
      <NoticeBox tone="bad">{script.lastError && `Last error: ${script.lastError}`}</NoticeBox>
      <Notices tone="bad" lines={errors} />
      <Notices tone="warn" lines={warnings} />
      <CodeArea store={store} script={script} ctxFields={ctxFields} />
      <DraftNote store={store} script={script} />
      <ArmDialog store={store} script={script} />
    </Card>
  );
}

function ScriptCoinScope({ store, script }: SelectedScriptProps) {
  const { id, assets, status } = script;
  const [isOpen, setIsOpen] = useState(false);
  if (!status) return null;
  const { label, tone } = stateLabelOf(status);
  return (
    <div className="tavrek-box script-status" data-state={status.state}>
      <div>
        <b className={`tavrek-label ${tone}`}>{label}</b>
        <p>{status.detail}</p>
        <QuietButton
          aria-expanded={isOpen}
          title="Which coins this script's decide() hook is offered. This is the script's own setting — the 15m Crypto tab's asset checkboxes do not affect it."
          onClick={() => setIsOpen(!isOpen)}
        >
          Coins: {assets?.join(", ") ?? "all"}
          <ChevronDown className="tavrek-icon tavrek-icon-sm" aria-hidden />
        </QuietButton>
      </div>
      {isOpen && (
        <div>
          <Chips<string>
            options={coinOptions}
            chosen={assets ?? cryptoCoins}
            isSmall
            onToggle={(coin) => store.toggleCoin(id, coin)}
          />
          <span className="tavrek-hint">This script only. Independent of the 15m Crypto engine.</span>
        </div>
      )}
    </div>
  );
}

function Notices({ tone, lines }: { tone: "bad" | "warn"; lines?: string[] }) {
  return [...new Set(lines)].map((line) => (
    <NoticeBox key={line} tone={tone}>
      {line}
    </NoticeBox>
  ));
}

function CodeArea({ store, script: { id }, ctxFields }: ScriptCardProps) {
  const code = useStore(store, (state) => editorCode(state, id));
  return (
    <div className="script-code-area">
      <Suspense fallback={<LoadingNote text="Loading editor…" />}>
        <LazyScriptEditor
          value={code}
          fields={ctxFields}
          onChange={(text) => store.edit(id, text)}
          lintSource={(text) => store.lintScript(id, text)}
        />
      </Suspense>
    </div>
  );
}

/** Stands below the editor, so that the first keystroke doesn't move the text. */
function DraftNote({ store, script: { id, name, dryRun } }: SelectedScriptProps) {
  const isChanged = useStore(store, (state) => hasDraft(state, id));
  const isSaving = useStore(store, (state) => isPending(state, "save"));
  const [isAsking, setIsAsking] = useState(false);
  if (!isChanged) return null;
  return (
    <div className="script-draft-note">
      <p className={dryRun ? "tavrek-hint" : "tavrek-hint tavrek-warn"}>
        {dryRun
          ? "Unsaved changes. The script uses its saved version until you save or run a backtest."
          : "Unsaved changes to an ARMED script. Save and Run backtest both put them live."}
      </p>
      <QuietButton disabled={isSaving} onClick={() => setIsAsking(true)}>
        Discard changes
      </QuietButton>
      <ConfirmDialog
        open={isAsking}
        title={`Discard the changes to “${name}”?`}
        body="The editor goes back to the saved version. This can't be undone."
        confirmLabel="Discard"
        danger
        onConfirm={() => {
          setIsAsking(false);
          store.discardDraft(id);
        }}
        onClose={() => setIsAsking(false)}
      />
    </div>
  );
}
