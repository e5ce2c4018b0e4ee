/*
 * Asks for a final confirmation before a script is armed, and gathers what speaks for or against
 * it: unsaved edits, the stakes, the shadow record and the risk audit. The selected script object
 * holds both the data and the open state, so the dialog keeps no state of its own and passes
 * confirming and closing back to that object. The warnings inform but do not block; the confirm
 * button is offered in each case.
 */
import type { ScriptAudit, ScriptStats } from "#model/engine/scripts";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { pnlToneClass } from "#ui/kit/figures/figureTones";
import { formatNumber, formatUsd, isPositive } from "#ui/kit/formatters";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Stakes } from "../widgets/Stakes";
import { useIsEdited } from "./scriptDrafts";
import type { SelectedScript } from "./useSelectedScript";

/** The last look before a script may spend real money. */
export function ArmDialog({ selected }: { selected: SelectedScript }) {
  const { name, shadowStats, audit } = selected.script;
  // Drives both the notice and the label of the confirm button, because arming takes the saved
  // code while the editor may show something newer.
  const isEdited = useIsEdited(selected.script, selected.savingCode);
  return (
    <ConfirmDialog
      open={selected.findings.arming !== undefined}
      title={`Arm “${name}” for real orders?`}
      confirmLabel={isEdited ? "Arm the saved version" : "Arm for real orders"}
      danger
      onConfirm={() => selected.arm()}
      onClose={() => selected.cancelArming()}
      note={<Stakes engine="scripts" />}
      body={
        <div className="tavrek-stack">
          {isEdited && (
            <NoticeBox tone="bad">
              <b>The editor's changes are not saved</b>
              <p>
                This arms the saved version, not the code you see. To arm your changes, cancel and save first.
              </p>
            </NoticeBox>
          )}
          <p>
            In shadow mode this script runs against live ticks and records every order it would have placed.
            Arming it means that the next time it fires, it spends <b>real money</b> on your wallet.
          </p>
          <ShadowRecord stats={shadowStats} />
          <div className="tavrek-hint">
            <p>
              Shadow simulates entries only. Exits (sells by <code>manage()</code>, take-profit and stop-loss)
              need a real position, so shadow orders are always held to settlement. A script that depends on
              its exits behaves differently live.
            </p>
            <p>
              <code>supervise()</code> runs only once armed. It can then retune the crypto engine and switch
              engines.
            </p>
          </div>
          {audit?.ok !== true && <AuditWarning audit={audit} />}
        </div>
      }
    />
  );
}

/**
 * Missing stats and a count that is not positive are treated alike: without a simulated order
 * there are no wins, losses or profit to judge by, and a row of zeros could pass for a result.
 */
function ShadowRecord({ stats }: { stats: ScriptStats | null }) {
  if (!stats || !isPositive(stats.n)) {
    return (
      <NoticeBox tone="warn">
        This script has no shadow record yet — nothing has been observed about how it behaves on live data.
        Consider letting it run in shadow first.
      </NoticeBox>
    );
  }
  // The profit is simulated and covers entries held to settlement, so it says nothing about the
  // script's own exits.
  return (
    <NoticeBox>
      Its shadow record so far: {formatNumber(stats.n)} order(s), {formatNumber(stats.wins)}W /{" "}
      {formatNumber(stats.losses)}L, simulated{" "}
      <span className={`tavrek-num ${pnlToneClass(stats.pnlUsd)}`}>{formatUsd(stats.pnlUsd)}</span>.
    </NoticeBox>
  );
}

/**
 * Shown unless an audit exists and is ok. A null audit therefore warns too, with its own heading
 * and without the count of findings, since not having been read is no clearance.
 */
function AuditWarning({ audit }: { audit: ScriptAudit | null }) {
  return (
    <NoticeBox tone="bad">
      <b>{audit ? "The risk audit flagged this script" : "No risk audit has read this script"}</b>
      <p>
        {audit && `${formatNumber(audit.critical)} critical finding(s): ${audit.categories.join(", ")}. `}
        Scripts run as full Python inside the process that holds your decrypted wallet key. Do not arm code
        you have not read — check the Risk tab first.
      </p>
    </NoticeBox>
  );
}
