import { Plus, Sparkles, Upload } from "lucide-react";
import { useRef, useState } from "react";
import { flushSync } from "react-dom";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { ContextPackDialog } from "./ContextPackDialog";
import { ScriptCard } from "./ScriptCard";
import { ScriptList } from "./ScriptList";
import { ScriptRails } from "./ScriptRails";
import { chosenFile } from "./scriptRules";
import { ScriptTabs } from "./tabs/ScriptTabs";
import { useScriptChanges } from "./useScriptChanges";
import { useScriptEditing } from "./useScriptEditing";
import { type ScriptTab, useScripts } from "./useScripts";
import "./scripts.css";

/** Where strategies are written in Python, backtested, run in shadow and armed. */
export function ScriptsPage({ title }: PageProps) {
  const scripts = useScripts();
  const { list, script, selection, note } = scripts;
  const changes = useScriptChanges(scripts);
  const actions = { ...changes, ...useScriptEditing(scripts, changes) };
  const selected = script && { script, selection, actions };
  const docs = useEngineData(["scriptDocs"], () => tavrek.scripts.docs());
  const toast = useToast();
  const { run } = useAction();
  const [isPackOpen, setIsPackOpen] = useState(false);
  const tabs = useRef<HTMLElement>(null);

  const importScript = async () => {
    const file = chosenFile(await tavrek.scripts.importFile(), "Import failed");
    if (file && (await actions.create(file.data ?? "")))
      toast.success("Imported. Review it, then validate and backtest before arming.");
  };
  const openTab = (tab: ScriptTab) => {
    flushSync(() => script && note(script.id, { tab }));
    // The tabs lie below the editor, often out of sight.
    tabs.current?.scrollIntoView({ block: "nearest" });
  };
  const openContextPack = () => setIsPackOpen(true);

  return (
    <PageFrame
      title={title}
      subtitle="Write (or AI-generate) your own strategies, backtest them on your recorded data, then let them trade under hard safety rails. Scripts run independently — no other engine has to be switched on."
      problem={list.last && list.error}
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
            disabled={actions.busyKey === "create"}
            {...ignoreRepeats}
            onClick={() => actions.create(scriptTemplate)}
          >
            New script
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        {/* The API reference quotes the rails. */}
        <ScriptRails scripts={scripts.scripts} onChanged={docs.invalidate} />
        <div className="scripts-workbench">
          <ScriptList
            scripts={scripts.scripts}
            selectedId={script?.id}
            problem={list.error}
            onSelect={scripts.select}
          />
          {selected ? (
            <ScriptCard
              key={selected.script.id}
              {...selected}
              ctxFields={docs.last?.fields}
              onOpenTab={openTab}
            />
          ) : (
            <EmptyState title="Select or create a script" />
          )}
        </div>
        {selected && (
          <ScriptTabs
            ref={tabs}
            {...selected}
            docs={docs}
            onOpenTab={openTab}
            onOpenContextPack={openContextPack}
          />
        )}
      </div>
      <ContextPackDialog actions={actions} isOpen={isPackOpen} onClose={() => setIsPackOpen(false)} />
    </PageFrame>
  );
}
