/*
 * Shows a dot while the editor's text for a script differs from its saved code.
 */
import type { ScriptRecord } from "#model/engine/scripts";
import { useIsEdited } from "./scriptDrafts";

export function UnsavedMark({ script }: { script: ScriptRecord }) {
  if (!useIsEdited(script)) return null;
  return (
    <span className="tavrek-warn" title="Unsaved changes">
      {" •"}
    </span>
  );
}
