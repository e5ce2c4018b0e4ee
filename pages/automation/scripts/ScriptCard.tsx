/*
 * Shows the selected script from top to bottom: header, engine state with its coins, last error,
 * findings, editor and draft note. The parts share one `selected` object: they read the script
 * from it and call its methods to change it. Code typed in the editor takes another way, into the
 * `scriptDrafts` store, and comes back from there as the editor's value. The editor's module loads
 * on its own, so the rest of the card doesn't wait for it.
 */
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
import { editDraft, editorCode, scriptDrafts, useIsEdited } from "./scriptDrafts";
import { stateLabelOf } from "./scriptLabels";
import type { SelectedScript } from "./useSelectedScript";

/**
 * The second argument names the export to take from the module. The Suspense in `CodeArea` covers
 * the wait, so no other part of the card gives way to the loading note.
 */
const LazyScriptEditor = lazyComponent(() => import("./editor/ScriptEditor"), "ScriptEditor");

const coinOptions = cryptoCoins.map((coin) => ({ id: coin, label: coin }));

interface ScriptCardProps {
  selected: SelectedScript;
  /** For completion */
  ctxFields: readonly CompletionField[] | undefined;
}

/** Key it by the script's id, so that undo never brings in another script's code. */
export function ScriptCard({ selected, ctxFields }: ScriptCardProps) {
  const { lastError } = selected.script;
  const { errors, warnings } = selected.findings;
  return (
    <Card className="script-card">
      <ScriptHeader selected={selected} />
      <ScriptCoinScope selected={selected} />
      <NoticeBox tone="bad">{lastError && `Last error: ${lastError}`}</NoticeBox>
      <Notices tone="bad" lines={errors} />
      <Notices tone="warn" lines={warnings} />
      <CodeArea selected={selected} ctxFields={ctxFields} />
      <DraftNote selected={selected} />
      <ArmDialog selected={selected} />
    </Card>
  );
}

/**
 * Null `assets` mean no restriction: the button then reads "Coins: all" and every chip shows as
 * chosen. With BTC and ETH it reads "Coins: BTC, ETH".
 */
function ScriptCoinScope({ selected }: { selected: SelectedScript }) {
  const { assets, status } = selected.script;
  const [isOpen, setIsOpen] = useState(false);
  // This return has to stay below `useState`, as React needs the same hooks in the same order at
  // each render.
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
            onToggle={(coin) => selected.toggleCoin(coin)}
          />
          <span className="tavrek-hint">This script only. Independent of the 15m Crypto engine.</span>
        </div>
      )}
    </div>
  );
}

function Notices({ tone, lines }: { tone: "bad" | "warn"; lines?: string[] }) {
  // The line itself is the React key, so repeated lines have to go first; the Set does that and
  // keeps their order. Without `lines` the Set is empty and nothing is shown.
  return [...new Set(lines)].map((line) => (
    <NoticeBox key={line} tone={tone}>
      {line}
    </NoticeBox>
  ));
}

function CodeArea({ selected, ctxFields }: ScriptCardProps) {
  const { script, lint } = selected;
  return (
    <div className="script-code-area">
      <Suspense fallback={<LoadingNote text="Loading editor…" />}>
        <LazyScriptEditor
          value={useStore(scriptDrafts, () => editorCode(script))}
          fields={ctxFields}
          onChange={(code) => editDraft(script, code)}
          lintSource={lint}
        />
      </Suspense>
    </div>
  );
}

/** Stands below the editor, so that the first keystroke doesn't move the text. */
function DraftNote({ selected }: { selected: SelectedScript }) {
  const { name, dryRun } = selected.script;
  // Follows the draft, so the note comes with the first difference from the saved code and goes
  // when the draft is saved or discarded. Discarding is barred while a save is awaited.
  const isEdited = useIsEdited(selected.script);
  const [isAsking, setIsAsking] = useState(false);
  if (!isEdited) return null;
  return (
    <div className="script-draft-note">
      <p className={dryRun ? "tavrek-hint" : "tavrek-hint tavrek-warn"}>
        {dryRun
          ? "Unsaved changes. The script uses its saved version until you save or run a backtest."
          : "Unsaved changes to an ARMED script. Save and Run backtest both put them to work."}
      </p>
      <QuietButton disabled={selected.savingCode !== undefined} onClick={() => setIsAsking(true)}>
        Discard changes
      </QuietButton>
      <ConfirmDialog
        open={isAsking}
        title={`Discard the changes to “${name}”?`}
        body="The editor goes back to the saved version. This can't be undone."
        confirmLabel="Discard"
        danger
        onConfirm={() => {
          // The component stays mounted while it renders null, and so keeps this state. Left true,
          // it would bring the question up again at the next edit.
          setIsAsking(false);
          selected.discard();
        }}
        onClose={() => setIsAsking(false)}
      />
    </div>
  );
}
