/*
 * Lists the scripts with their state, mode, marks and results, and reports a click through
 * `onSelect`. The selection belongs to the parent: it comes in as `selectedId`, and each row gets
 * just its own yes or no. Unread scripts (null) and an empty list are told apart, so that a failed
 * reading isn't taken for having no scripts.
 */
import { ShieldAlert } from "lucide-react";
import type { ScriptRecord } from "#model/engine/scripts";
import { Card } from "#ui/kit/Card";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, formatPnlUsd } from "#ui/kit/formatters";
import { EmptyList } from "#ui/shell/records/EmptyList";
import { stateLabelOf } from "./scriptLabels";
import { UnsavedMark } from "./UnsavedMark";

interface ScriptListProps {
  /** Null until they have been read */
  scripts: readonly ScriptRecord[] | null;
  selectedId: string | undefined;
  /** Why the engine could not list them the last time. */
  problem: string | null;
  onSelect: (id: string) => void;
}

interface ScriptListItemProps {
  script: ScriptRecord;
  isSelected: boolean;
  onSelect: () => void;
}

/**
 * Null shows `EmptyList` with the problem, and an empty array the hint on how to begin. The `ul`
 * stands in both cases, without rows.
 */
export function ScriptList({ scripts, selectedId, problem, onSelect }: ScriptListProps) {
  return (
    <Card className="scripts-list">
      {scripts === null && <EmptyList error={problem} />}
      {scripts?.length === 0 && (
        <p className="tavrek-muted">
          No scripts yet. Create one, or open the AI Context Pack, paste it into ChatGPT/Claude/any AI,
          describe a strategy, and paste the result back.
        </p>
      )}
      <ul aria-label="Scripts">
        {scripts?.map((script) => (
          <ScriptListItem
            key={script.id}
            script={script}
            isSelected={script.id === selectedId}
            onSelect={() => onSelect(script.id)}
          />
        ))}
      </ul>
    </Card>
  );
}

function ScriptListItem({ script, isSelected, onSelect }: ScriptListItemProps) {
  const { name, audit, lastError, dryRun } = script;
  const state = stateLabelOf(script.status);
  // The figures follow the mode, so simulated results don't pass for real ones: arming a script
  // switches its row from `shadowStats` to `stats`. When the chosen one is null, the row has no
  // line of results.
  const stats = dryRun ? script.shadowStats : script.stats;
  return (
    <li ref={isSelected ? scrollIntoView : undefined}>
      <button type="button" className="scripts-list-item" aria-current={isSelected} onClick={onSelect}>
        <span>
          <b title={name}>{name}</b>
          <UnsavedMark script={script} />
          {audit?.ok === false && (
            <ShieldAlert
              role="img"
              className="tavrek-icon tavrek-icon-sm tavrek-loss"
              aria-label={`${formatNumber(audit.critical)} critical risk finding(s)`}
            />
          )}
          {lastError && (
            <span role="img" className="tavrek-dot is-loss" aria-label="Has an error" title={lastError} />
          )}
        </span>
        <span className="tavrek-hint">
          <span className={state.tone}>{state.label}</span>·
          {dryRun ? <span>shadow</span> : <span className="tavrek-loss">LIVE</span>}
        </span>
        {stats && (
          <span className="tavrek-hint tavrek-num">
            <span>
              {formatNumber(stats.wins)}W/{formatNumber(stats.losses)}L
            </span>
            <span className={pnlToneClass(stats.pnlUsd)}>{formatPnlUsd(stats.pnlUsd)}</span>
          </span>
        )}
      </button>
    </li>
  );
}

/** A new script joins the end of the list, which may be out of sight. */
function scrollIntoView(item: HTMLElement | null): void {
  // React runs this when a row becomes the selected one. As the function is the same at each
  // render, later renders don't scroll again and the user can move the list freely. "nearest"
  // leaves a row alone that is in view already.
  item?.scrollIntoView({ block: "nearest" });
}
