/*
 * Draws the notice that stands in for a crashed page: what still works, the error's text and three
 * ways on. It holds no state of its own. Going home and trying again are left to the caller's
 * callbacks, while Reload loads the whole document anew, which drops everything kept only in
 * memory.
 */
import { TriangleAlert } from "lucide-react";
import { GlassButton } from "#ui/glass/GlassButton";
import { CrashMessage } from "./CrashMessage";
import "./crash.css";

export interface PageCrashScreenProps {
  error: Error;
  homeLabel: string;
  onHome: () => void;
  onRetry: () => void;
}

export function PageCrashScreen({ error, homeLabel, onHome, onRetry }: PageCrashScreenProps) {
  return (
    <div role="alert" className="tavrek-crash">
      <TriangleAlert className="tavrek-icon" aria-hidden />
      <h1>This page crashed</h1>
      <p>
        The rest of the app is still running: the top bar's Pause and every engine's own switch work as
        normal.
      </p>
      <CrashMessage error={error} />
      <div className="tavrek-actions">
        <GlassButton variant="primary" onClick={onHome}>
          Go to {homeLabel}
        </GlassButton>
        <GlassButton onClick={onRetry}>Try again</GlassButton>
        <GlassButton onClick={() => window.location.reload()}>Reload</GlassButton>
      </div>
    </div>
  );
}
