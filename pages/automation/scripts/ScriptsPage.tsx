/*
 * Renders the scripts workbench: a list beside the selected script's card and tabs, with buttons
 * that create or import a script. Creating and importing both go through `create`, which saves the
 * code, drops any draft under the returned id and selects the script together with its validation
 * findings. `useSelection` works out from the current list which script shows, so a deleted script
 * gives way to another without an explicit call. The opened tab, the backtest days and the log
 * lines are held at page level and handed down, so they outlast a change of selection.
 */
import { Plus, Sparkles, Upload } from "lucide-react";
import { type Ref, useEffect, useRef, useState } from "react";
import type { ScriptApiDocs, ScriptRecord } from "#model/engine/scripts";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { useOnChange } from "#ui/kit/useOnChange";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { type EngineData, useEngineData } from "#ui/shell/store/useEngineData";
import { useLostRows } from "#ui/shell/store/useLostRows";
import { ContextPackDialog } from "./ContextPackDialog";
import { ScriptCard } from "./ScriptCard";
import { ScriptList } from "./ScriptList";
import { ScriptRails } from "./ScriptRails";
import { dropDraft } from "./scriptDrafts";
import { chosenFile } from "./scriptRules";
import { ScriptTabs } from "./tabs/ScriptTabs";
import { useScripts } from "./useScripts";
import {
  type ScriptFindings,
  type ScriptTab,
  type SelectedScriptOptions,
  useSelectedScript,
} from "./useSelectedScript";
import "./scripts.css";

/**
 * The limit is per script, not for the page: with 195 lines kept and 10 arriving, the slice drops
 * the oldest 5.
 */
const MAX_LOG_LINES = 200;

/** Where strategies are written in Python, backtested, run in shadow and armed. */
export function ScriptsPage({ title }: PageProps) {
  const scripts = useScripts();
  const { list } = scripts;
  const lostRows = useLostRows("scriptsList");
  // The findings belong to one script only: they come back empty as soon as the script shown is
  // not the one they were stored for.
  const { script, firstFindings, select } = useSelection(scripts.all);
  const docs = useEngineData(["scriptDocs"], () => tavrek.scripts.docs());
  const logs = useLogs();
  const toast = useToast();
  // Shared by the New script button and the context pack dialog, so a creation started in either
  // one makes both show as busy.
  const creation = useAction();
  // Importing a file runs under its own action, so it leaves `creation.isBusy` alone.
  const { run } = useAction();
  const [isPackOpen, setIsPackOpen] = useState(false);
  const openContextPack = () => setIsPackOpen(true);
  const [opened, setOpened] = useState<{ tab: ScriptTab }>({ tab: "backtest" });
  // Builds a new object on every call, so asking for the tab that is already open still changes
  // the state. A bare string would be equal to the old one and React would skip the update.
  const openTab = (tab: ScriptTab) => setOpened({ tab });
  const [backtestDays, chooseDays] = useState(30);
  // Empty while no script is selected, since the tabs are not rendered then; hence the optional
  // call when scrolling.
  const tabs = useRef<HTMLElement>(null);
  // They lie below the editor, often out of sight when a button above opens one.
  useOnChange(opened, () => tabs.current?.scrollIntoView({ block: "nearest" }));

  // Rejects when saving fails, and then neither drops a draft nor moves the selection. Validation
  // errors are no failure: the script exists by then and is selected with them.
  const create = async (code: string) => {
    const { script, errors, warnings } = await scripts.change(tavrek.scripts.save({ code }));
    // The id may have been a deleted script's.
    dropDraft(script.id);
    select(script.id, { errors, warnings });
    if (errors.length > 0) toast.warn("Imported with validation errors — fix before enabling.");
  };
  const importScript = async () => {
    // Without a file there is nothing to create, so the import ends here with no success toast.
    const file = chosenFile(await tavrek.scripts.importFile(), "Import failed");
    if (!file) return;
    // Awaited so that a failed save skips the toast below. A file without data is saved as empty
    // code, and one with validation errors gets both the warning and the toast.
    await create(file.data ?? "");
    toast.success("Imported. Review it, then validate and backtest before arming.");
  };

  return (
    <PageFrame
      title={title}
      subtitle="Write (or AI-generate) your own strategies, backtest them on your recorded data, then let them trade under hard safety rails. Scripts run independently — no other engine has to be switched on."
      problem={(list.last && list.error) ?? lostRows}
      asOf={list.asOf}
      actions={
        <>
          <GlassButton icon={Sparkles} onClick={openContextPack}>
            AI Context Pack
          </GlassButton>
          <GlassButton icon={Upload} {...ignoreRepeats} onClick={() => run(importScript)}>
            Import
          </GlassButton>
          <GlassButton
            variant="primary"
            icon={Plus}
            disabled={creation.isBusy}
            {...ignoreRepeats}
            onClick={() => creation.run(() => create(scriptTemplate))}
          >
            New script
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        {/* The API reference quotes the rails. */}
        <ScriptRails scripts={scripts.all} onChanged={docs.invalidate} />
        <div className="scripts-workbench">
          <ScriptList scripts={scripts.all} selectedId={script?.id} problem={list.error} onSelect={select} />
          {script ? (
            <SelectedScript
              listed={script}
              scripts={scripts}
              firstFindings={firstFindings}
              tab={opened.tab}
              openTab={openTab}
              backtestDays={backtestDays}
              chooseDays={chooseDays}
              tabs={tabs}
              log={logs[script.id]}
              docs={docs}
              onOpenContextPack={openContextPack}
            />
          ) : (
            <EmptyState title="Select or create a script" />
          )}
        </div>
      </div>
      <ContextPackDialog
        isImporting={creation.isBusy}
        onImport={(code) => creation.run(() => create(code), { onSuccess: () => openTab("backtest") })}
        isOpen={isPackOpen}
        onClose={() => setIsPackOpen(false)}
      />
    </PageFrame>
  );
}

interface SelectedScriptProps extends SelectedScriptOptions {
  listed: ScriptRecord;
  tabs: Ref<HTMLElement>;
  log: string[] | undefined;
  docs: EngineData<ScriptApiDocs>;
  onOpenContextPack: () => void;
}

/**
 * Only the card is keyed by the id: another script remounts it with fresh local state, while this
 * component, its hook and the tabs stay mounted and receive the new `listed`.
 */
function SelectedScript({ listed, tabs, log, docs, onOpenContextPack, ...options }: SelectedScriptProps) {
  const selected = useSelectedScript(listed, options);
  return (
    <>
      <ScriptCard key={listed.id} selected={selected} ctxFields={docs.last?.fields} />
      <ScriptTabs
        ref={tabs}
        selected={selected}
        log={log}
        docs={docs}
        onOpenContextPack={onOpenContextPack}
      />
    </>
  );
}

/** The wanted script if it is listed, else the one that was shown last, or the first. */
function useSelection(scripts: readonly ScriptRecord[] | null) {
  const anchor = useAnchor("scripts");
  // The anchor is read on the first render only. Its script need not be listed yet: the wish
  // stays, and is met once a list contains that id.
  const [wanted, setWanted] = useState<{ id?: string; findings: ScriptFindings }>({
    id: anchor,
    findings: { isToArm: true },
  });
  // Remembers what was last on screen, so that a wanted id that is not listed yet does not throw
  // the user back to the first script.
  const [shownId, setShownId] = useState<string>();
  const find = (wantedId?: string) => scripts?.find(({ id }) => id === wantedId);
  const script = find(wanted.id) ?? find(shownId) ?? scripts?.[0];
  // Setting state while rendering makes React render again at once; the check ends that, because
  // the ids agree on the next pass. Say `b` is wanted and shown, then vanishes: `a` shows, and as
  // `shownId` still equals the wanted `b`, the wish is cleared. When the user picks `c` instead,
  // the wanted id already differs from `shownId`, so it stays.
  if (script && script.id !== shownId) {
    setShownId(script.id);
    // It is gone, and another one may get its id.
    if (shownId === wanted.id) setWanted({ findings: {} });
  }
  return {
    script,
    firstFindings: script?.id === wanted.id ? wanted.findings : {},
    // Choosing a script without findings replaces the earlier ones too, so the request to arm does
    // not come back when the user returns to the anchored script.
    select: (id: string, findings: ScriptFindings = {}) => setWanted({ id, findings }),
  };
}

/** The newest lines that each script has logged since the page was opened. */
function useLogs(): Record<string, string[]> {
  // The subscription is made once, so lines are added through the updater function; reading `logs`
  // directly would see the empty record of the first render. What `onLog` returns serves as the
  // clean-up on leaving the page.
  const [logs, setLogs] = useState<Record<string, string[]>>({});
  useEffect(
    () =>
      tavrek.scripts.onLog(({ id, lines }) =>
        setLogs((all) => ({ ...all, [id]: [...(all[id] ?? []), ...lines].slice(-MAX_LOG_LINES) })),
      ),
    [],
  );
  return logs;
}
