import { Plus, Sparkles, Upload } from "lucide-react";
import { useEffect, useState } from "react";
import { findIdleReason } from "#model/engine/idleReason";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { useToast } from "#ui/kit/toasts/useToast";
import { useOnChange } from "#ui/kit/useOnChange";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";
import { useConfig } from "#ui/shell/store/useConfig";
import { useEngineData } from "#ui/shell/store/useEngineData";
import { useStore } from "#ui/state/store";
import { ContextPackDialog } from "./ContextPackDialog";
import { ScriptCard } from "./ScriptCard";
import { ScriptList } from "./ScriptList";
import { ScriptRails } from "./ScriptRails";
import { scriptsStore as store } from "./ScriptsStore";
import { selectedScript, withPending } from "./scriptsState";
import { ScriptTabs } from "./tabs/ScriptTabs";
import "./scripts.css";

const STARTING_POLL_MS = 2000;
const POLL_MS = 12_000;

/** Where strategies are written in Python, backtested, run in shadow and armed. */
export function ScriptsPage({ title }: PageProps) {
  const list = useScripts();
  const docs = useEngineData(["scriptDocs"], () => tavrek.scripts.docs());
  const selected = useStore(store, selectedScript);
  const pending = useStore(store, (state) => state.pending);
  const script = selected && withPending(selected, pending);
  const [isPackOpen, setIsPackOpen] = useState(false);
  const openContextPack = () => setIsPackOpen(true);
  // The API reference quotes the rails.
  const reloadAfterRailChange = () => void docs.invalidate();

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
          <GlassButton icon={Upload} {...ignoreRepeats} onClick={() => store.importScript()}>
            Import
          </GlassButton>
          <GlassButton
            variant="primary"
            icon={Plus}
            {...ignoreRepeats}
            onClick={() => store.createScript(scriptTemplate)}
          >
            New script
          </GlassButton>
        </>
      }
    >
      <div className="tavrek-stack">
        <EngineDownBanner />
        <ScriptRails store={store} onChanged={reloadAfterRailChange} />
        <div className="scripts-workbench">
          <ScriptList store={store} problem={list.error} />
          {script ? (
            <ScriptCard key={script.id} store={store} script={script} ctxFields={docs.last?.fields} />
          ) : (
            <EmptyState title="Select or create a script" />
          )}
        </div>
        {script && (
          <ScriptTabs store={store} script={script} docs={docs} onOpenContextPack={openContextPack} />
        )}
      </div>
      <ContextPackDialog store={store} isOpen={isPackOpen} onClose={() => setIsPackOpen(false)} />
    </PageFrame>
  );
}

function useScripts() {
  const toast = useToast();
  const scriptId = useAnchor("scripts");
  const isEngineRunning = useBackendRunning();
  // No push says that a script has finished starting.
  const isAnyStarting = useStore(store, ({ scripts }) =>
    scripts?.some(({ status }) => status?.state === "starting"),
  );
  const list = useEngineData(["scripts"], () => store.readScripts(), {
    everyMs: isAnyStarting ? STARTING_POLL_MS : POLL_MS,
  });

  const { last, invalidate } = list;
  useEffect(() => store.open(toast, invalidate, scriptId), [toast, invalidate, scriptId]);
  useEffect(() => store.showScripts(last), [last]);
  // Paper, the master switch and the limits change what the scripts do, also when they are changed elsewhere.
  const conditions = useConfig((config) =>
    [config.accountMode, config.scriptsLiveEnabled, findIdleReason("scripts", config, null)].join(),
  );
  useOnChange(conditions, invalidate);
  useEffect(() => {
    if (!isEngineRunning) return store.showEngineDown();
  }, [isEngineRunning]);
  return list;
}
