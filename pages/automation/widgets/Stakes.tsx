/*
 * Puts an engine's stakes under the current settings into one paragraph. No space precedes
 * `paperSentence`, which brings its own or is empty.
 */
import { describeStakes } from "#model/agents/goLive/describeStakes";
import type { EngineName } from "#model/engine/idleReason";
import { useConfig } from "#ui/shell/store/useConfig";
import { paperSentence } from "./paperSentence";

/** For the question before an engine starts. */
export function Stakes({ engine }: { engine: EngineName }) {
  const config = useConfig();
  return (
    <p className="tavrek-dialog-text">
      {describeStakes(engine, config)}.{paperSentence(config)}
    </p>
  );
}
