/*
 * Explains the rules of the paper simulation and offers a reset of the account in two steps. The
 * first button sends nothing; it just swaps itself for a question with Keep and Wipe. Wiping calls
 * the engine, closes the question on success, shows the engine's message as a toast and runs the
 * refresh callback when the call settles.
 */
import { type RefObject, useRef, useState } from "react";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { useOpenedPanel } from "#ui/kit/spending/useOpenedPanel";
import { useToast } from "#ui/kit/toasts/useToast";
import { useAction } from "#ui/kit/useAction";
import { runningEngine } from "#ui/shell/store/appStoreValue";
import { useAppSource } from "#ui/shell/store/useApp";
import { useBackendRunning } from "#ui/shell/store/useBackendRunning";

/**
 * The names serve as React keys in the list, so no two rules may share one.
 */
const rules = [
  {
    name: "Fills come out of the real book.",
    text: "You get what was actually resting at your price, at the average that would have been walked: never your limit price, never more size than existed.",
  },
  {
    name: "Real fees.",
    text: "The same fee curve (fee-v2) that the live ticket quotes, from each market’s own fee schedule. An unknown fee stays unknown rather than becoming zero.",
  },
  {
    name: "Resting orders are pessimistic.",
    text: "Your place in the queue can’t be known, so a resting order fills only when the market trades strictly through its price. Real trading would sometimes fill at the touch; erring the other way would invent fills.",
  },
  {
    name: "No market impact.",
    text: "A paper order does not move the real book, so a large order is modelled a little better than reality. The ticket warns when an order takes a meaningful share of the visible depth.",
  },
  {
    name: "Settlement is exact.",
    text: "A resolved market pays 100¢ or 0¢, automatically.",
  },
];

/** How paper trading works, and the button that resets it. */
export function SimulationCard({ onRefresh }: { onRefresh: () => Promise<void> }) {
  const [isAsking, setIsAsking] = useState(false);
  const isEngineRunning = useBackendRunning();
  // This element stays mounted while the button and the question replace each other, so focus has
  // somewhere to return to when the question closes. The tabIndex of -1 lets code focus it without
  // adding a tab stop.
  const corner = useRef<HTMLDivElement>(null);
  const header = (
    <>
      <h3>How this is simulated</h3>
      <div ref={corner} tabIndex={-1}>
        {isAsking ? (
          <WipeQuestion returnFocusTo={corner} onRefresh={onRefresh} onClose={() => setIsAsking(false)} />
        ) : (
          <GlassButton isSmall disabled={!isEngineRunning} onClick={() => setIsAsking(true)}>
            Reset
          </GlassButton>
        )}
      </div>
    </>
  );
  return (
    <Card header={header}>
      <ul className="tavrek-card-body tavrek-simulation">
        {rules.map(({ name, text }) => (
          <li key={name}>
            <b>{name}</b> {text}
          </li>
        ))}
      </ul>
    </Card>
  );
}

interface WipeQuestionProps {
  returnFocusTo: RefObject<HTMLElement | null>;
  onRefresh: () => Promise<void>;
  onClose: () => void;
}

function WipeQuestion({ returnFocusTo, onRefresh, onClose }: WipeQuestionProps) {
  // Closing is handed to the panel hook too, so it is not tied to the Keep button alone.
  const panel = useOpenedPanel<HTMLDivElement>(returnFocusTo, onClose);
  const toast = useToast();
  const app = useAppSource();
  const isEngineRunning = useBackendRunning();
  const { isBusy, run } = useAction();
  // A failed reset does not reach onSuccess, so the question stays open for another try.
  const wipe = () =>
    run(() => tavrek.terminal.paperReset(), {
      onSuccess: ({ message }) => {
        onClose();
        // The snapshot is read when the reply arrives, not when the button was pressed. If no
        // engine is running by then, the message is shown as an error although the call itself
        // succeeded.
        toast.push(message, runningEngine(app.getSnapshot()) === null ? "error" : "success");
      },
      onSettled: onRefresh,
    });
  // Keep is not disabled while a wipe is under way, and it does nothing but close the question.
  return (
    <div ref={panel} tabIndex={-1} className="tavrek-actions">
      <GlassButton isSmall onClick={onClose}>
        Keep
      </GlassButton>
      <GlassButton
        variant="danger"
        isSmall
        disabled={isBusy || !isEngineRunning}
        onClick={wipe}
        {...ignoreRepeats}
      >
        Wipe paper account
      </GlassButton>
    </div>
  );
}
