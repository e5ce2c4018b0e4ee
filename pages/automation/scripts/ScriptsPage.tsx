import { Plus, Sparkles, Upload } from "lucide-react";
import { useEffect, useState } from "react";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { GlassButton } from "#ui/glass/GlassButton";
import { EmptyState } from "#ui/kit/EmptyState";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PageFrame } from "#ui/kit/PageFrame";
import { pollWhileVisible } from "#ui/kit/polling/pollWhileVisible";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAnchor } from "#ui/shell/pages/pageAnchors";
import type { PageProps } from "#ui/shell/pages/pageEntry";
import { EngineDownBanner } from "#ui/shell/services/EngineDownBanner";
import { useEngineRunning } from "#ui/shell/store/useEngineRunning";
import { useStore } from "#ui/state/store";
import { ContextPackDialog } from "./ContextPackDialog";
import { ScriptCard } from "./ScriptCard";
import { ScriptList } from "./ScriptList";
import { ScriptRails } from "./ScriptRails";
import { ScriptsStore } from "./ScriptsStore";
import { selectedScript } from "./scriptsState";
import { ScriptTabs } from "./tabs/ScriptTabs";
import "./scripts.css";

const STARTING_POLL_MS = 2000;

/** Where strategies are written in Python, backtested, run in shadow and armed. */
export function ScriptsPage({ title }: PageProps) {
  const store = useScriptsStore();
  const script = useStore(store, selectedScript);
  const listProblem = useStore(store, (state) => state.listProblem);
  const [isPackOpen, setIsPackOpen] = useState(false);
  const openContextPack = () => setIsPackOpen(true);

  return (
    <PageFrame
      title={title}
      subtitle="Write (or AI-generate) your own strategies, backtest them on your recorded data, then let them trade under hard safety rails. Scripts run independently — no other engine has to be switched on."
      problem={listProblem}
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
        <ScriptRails onChanged={() => store.reloadAfterRailChange()} />
        <div className="scripts-workbench">
          <ScriptList store={store} />
          {script ? (
            <ScriptCard key={script.id} store={store} script={script} />
          ) : (
            <EmptyState title="Select or create a script" />
          )}
        </div>
        {script && <ScriptTabs store={store} script={script} onOpenContextPack={openContextPack} />}
      </div>
      <ContextPackDialog store={store} isOpen={isPackOpen} onClose={() => setIsPackOpen(false)} />
    </PageFrame>
  );
}

function useScriptsStore(): ScriptsStore {
  const toast = useToast();
  const scriptId = useAnchor("scripts");
  const [store] = useState(() => new ScriptsStore(toast, scriptId));
  const isEngineRunning = useEngineRunning();
  const isAnyStarting = useStore(store, ({ scripts }) =>
    scripts?.some(({ status }) => status?.state === "starting"),
  );

  useEffect(() => store.connect(), [store]);
  useEffect(() => store.setEngineRunning(isEngineRunning), [store, isEngineRunning]);
  // No push says that a script has finished starting.
  useEffect(() => {
    if (isAnyStarting) return pollWhileVisible(() => store.reloadScripts(), STARTING_POLL_MS);
  }, [store, isAnyStarting]);
  return store;
}
