/*
 * Draws a card with the error's text where a 3D scene failed. It can't bring the scene back by
 * itself: the button only calls `onRetry`, so clearing the failure is up to the caller.
 */
import { GlassButton } from "#ui/glass/GlassButton";
import { CrashMessage } from "./CrashMessage";
import "./crash.css";

export interface SceneCrashCardProps {
  error: Error;
  onRetry: () => void;
}

/** Takes the place of a 3D view that failed. */
export function SceneCrashCard({ error, onRetry }: SceneCrashCardProps) {
  return (
    <div role="alert" className="tavrek-crash tavrek-card is-scene">
      <h2>3D view unavailable</h2>
      <p>
        This scene couldn't start (often WebGL is off or the GPU driver refused it). Everything below still
        works.
      </p>
      <CrashMessage error={error} />
      <GlassButton onClick={onRetry}>Try again</GlassButton>
    </div>
  );
}
