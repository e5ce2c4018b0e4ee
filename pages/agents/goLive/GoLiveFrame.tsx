import { X } from "lucide-react";
import { type ReactNode, useEffect, useLayoutEffect, useRef } from "react";
import type { GoLiveStep } from "#model/agents/goLive/goLiveStep";
import { IconButton } from "#ui/kit/IconButton";
import { discardRepeatedInput, ignoreRepeats } from "#ui/kit/ignoreRepeats";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import "./agentsGoLive.css";

export interface GoLiveFrameProps {
  subtitle?: string;
  footer: ReactNode;
  onClose: () => void;
  children: ReactNode;
}

/** One phase of the panel: a body that scrolls between the title and the buttons. */
export function GoLiveFrame({ subtitle, footer, onClose, children }: GoLiveFrameProps) {
  const body = useRef<HTMLDivElement>(null);
  // The button that led here is gone, and the focus with it.
  useEffect(() => body.current?.focus(), []);
  useLayoutEffect(discardRepeatedInput, []);
  return (
    <div className="tavrek-dialog-frame">
      <header className="tavrek-dialog-head">
        <div>
          <h2>Go live</h2>
          {subtitle && <p className="tavrek-hint">{subtitle}</p>}
        </div>
        <IconButton icon={X} label="Close" onClick={onClose} />
      </header>
      <div ref={body} tabIndex={-1} className="tavrek-agents-golive-body">
        <PracticeNote />
        {children}
      </div>
      <footer {...ignoreRepeats}>{footer}</footer>
    </div>
  );
}

/** Says in a footer why its last button is off. */
export function BlockingSteps({ steps }: { steps: GoLiveStep[] }) {
  const titles = steps.filter(({ state }) => state === "block").map(({ title }) => title);
  if (titles.length === 0) return null;
  return (
    <p className="tavrek-hint">
      {titles.join(", ")} still {titles.length === 1 ? "needs" : "need"} you.
    </p>
  );
}
