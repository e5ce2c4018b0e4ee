/*
 * Shows what the scan of a script's source has found: the verdict, a hint about which text it
 * covers, and the list of findings. Without an audit there is only a prompt to make one. The
 * closing text on the limits of such a scan stands below good verdicts as well as bad ones.
 */
import { ShieldAlert, ShieldCheck } from "lucide-react";
import type { ScriptAudit, ScriptFinding } from "#model/engine/scripts";
import { severityClasses } from "../scriptLabels";

interface ScriptRiskAuditProps {
  audit: ScriptAudit | null;
  /** The editor's text differs from the saved code. */
  isStale: boolean;
  /** The audit is about the unsaved text. */
  coversDraft: boolean;
}

/**
 * `coversDraft` matters only while `isStale` is true, where it chooses between the two hints. When
 * the editor matches the saved code, neither is shown.
 */
export function ScriptRiskAudit({ audit, isStale, coversDraft }: ScriptRiskAuditProps) {
  if (!audit) return <p className="script-tab-note">Save or validate the script to scan it.</p>;
  // Icon and colour follow `ok` alone. The findings are listed by their number, so a good verdict
  // may still have some below it.
  const Icon = audit.ok ? ShieldCheck : ShieldAlert;
  return (
    <>
      <div className={`script-verdict ${audit.ok ? "tavrek-win" : "tavrek-loss"}`}>
        <Icon className="tavrek-icon" aria-hidden />
        <div>
          <p>{audit.summary}</p>
          {isStale && (
            <p className="tavrek-hint tavrek-warn">
              {coversDraft
                ? "This scan covers your unsaved changes. The saved script, which is the one that runs, may differ."
                : "The editor differs from the saved script — this scan covers what is saved. Save or Validate to rescan."}
            </p>
          )}
        </div>
      </div>
      {audit.findings.length > 0 && (
        <ul
          className="script-findings"
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
          tabIndex={0}
          aria-label="Findings"
        >
          {audit.findings.map((finding, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: findings have no identity, and two may be alike
            <Finding key={index} {...finding} />
          ))}
        </ul>
      )}
      <p className="tavrek-hint script-prose">
        Scripts run as full Python in the same process that holds your decrypted wallet key. This scan reads
        the source and reports what it recognises: it is a smoke detector, not a lock. It cannot see through
        obfuscated code, which is why obfuscation is itself reported as critical. Read anything you did not
        write yourself, above all code that an AI generated or someone sent you. The money rails at the top of
        the page still apply to every script and cannot be raised from inside one.
      </p>
    </>
  );
}

function Finding({ severity, line, category, message }: ScriptFinding) {
  // A severity that the table does not know gets the tone of `info`, so that the finding still
  // shows.
  return (
    <li className={`tavrek-notice is-${severityClasses[severity] ?? severityClasses.info}`}>
      <div>
        <b className="tavrek-label">
          {[severity, line && `line ${line}`, category].filter(Boolean).join(" · ")}
        </b>
        <p>{message}</p>
      </div>
    </li>
  );
}
