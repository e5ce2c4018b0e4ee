import { GlassButton } from "#ui/glass/GlassButton";
import { useEngineRestart } from "../services/useEngineRestart";

/** Notes all over the application send the user here while the engine is down. */
export function StartEngineButton() {
  const { isDown, isRestarting, restart } = useEngineRestart();
  if (!isDown) return null;
  return (
    <GlassButton isSmall disabled={isRestarting} onClick={restart}>
      Start engine
    </GlassButton>
  );
}
