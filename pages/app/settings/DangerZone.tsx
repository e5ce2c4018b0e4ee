import { Trash2 } from "lucide-react";
import { type KeyboardEvent, useState } from "react";
import type { DeletedRows } from "#model/engine/ledger";
import { tavrek } from "#ui/bridge";
import { GlassButton } from "#ui/glass/GlassButton";
import { ActionRow } from "#ui/kit/ActionRow";
import { Card } from "#ui/kit/Card";
import { ModalShell } from "#ui/kit/dialogs/ModalShell";
import { FormField } from "#ui/kit/fields/FormField";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { type Deletion, useDeletion } from "../ledger/useDeletion";
import "./settings.css";

const CONFIRM_WORD = "RESET";

const fullReset: Deletion = {
  summary: "The full reset was on its way.",
  request: () => tavrek.app.factoryReset(),
  success: ({ data, message }) => describeWipe(data) || message || "Local data cleared (nothing to delete)",
  refusal: "Reset failed",
};

/** Wipes the account's trading records. Nothing is fetched afterwards: the engine announces the wipe to all pages. */
export function DangerZone() {
  const { isBusy, run } = useDeletion(fullReset);
  const [isOpen, setIsOpen] = useState(false);

  const reset = () => {
    setIsOpen(false);
    void run();
  };

  return (
    <Section title="Danger zone">
      <Card className="tavrek-danger-zone">
        <ActionRow
          title="Full reset"
          text="Wipes the trading history, P&L snapshots, bot runs and signals stored on this machine. Your wallet, profiles and settings survive, and live Polymarket positions are imported again on the next reconcile cycle. Use it to clear inconsistent state from old builds before live testing."
        >
          <GlassButton
            variant="danger"
            icon={isBusy ? undefined : Trash2}
            isBusy={isBusy}
            disabled={isBusy}
            onClick={() => setIsOpen(true)}
          >
            Full reset
          </GlassButton>
        </ActionRow>
      </Card>
      {isOpen && <ResetDialog onConfirm={reset} onClose={() => setIsOpen(false)} />}
    </Section>
  );
}

function ResetDialog({ onConfirm, onClose }: { onConfirm: () => void; onClose: () => void }) {
  const toast = useToast();
  const [typed, setTyped] = useState("");
  const isConfirmed = typed.trim() === CONFIRM_WORD;

  const confirm = () => (isConfirmed ? onConfirm() : toast.error("Type RESET (uppercase) to confirm."));
  const handleKey = (event: KeyboardEvent) => {
    const action = { Enter: confirm, Escape: onClose }[event.key];
    if (!action || event.nativeEvent.isComposing) return;
    event.preventDefault();
    if (!event.repeat) action();
  };

  return (
    <ModalShell label="Confirm full reset" maxWidth={448} onClose={onClose}>
      <h2>Confirm full reset</h2>
      <div className="tavrek-dialog-text tavrek-reset-text">
        <p>This will permanently delete:</p>
        <ul>
          <li>all bot positions and trade history</li>
          <li>all bot runs (session P&L)</li>
          <li>all P&L snapshots</li>
          <li>all whale and momentum signals</li>
        </ul>
        <p>
          Your wallet, profiles, and settings are <b>kept</b>. Live Polymarket positions will be re-imported
          on the next reconcile cycle. Daily loss limits start again from zero.
        </p>
      </div>
      <FormField
        label={
          <>
            Type <b className="tavrek-loss">{CONFIRM_WORD}</b> to confirm
          </>
        }
      >
        <input
          // biome-ignore lint/a11y/noAutofocus: the dialog's only field
          autoFocus
          className="tavrek-input tavrek-num"
          placeholder={CONFIRM_WORD}
          spellCheck={false}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
          onKeyDown={handleKey}
        />
      </FormField>
      <div className="tavrek-actions">
        <GlassButton onClick={onClose}>Cancel</GlassButton>
        <GlassButton variant="danger" disabled={!isConfirmed} onClick={confirm}>
          Wipe everything
        </GlassButton>
      </div>
    </ModalShell>
  );
}

/** Names that begin with an underscore are the engine's bookkeeping, not tables. */
function describeWipe(reply: DeletedRows | undefined): string | null {
  const tables = Object.entries(reply?.deleted ?? {})
    .filter(([name, count]) => !name.startsWith("_") && Number(count) > 0)
    .map(([name, count]) => `${name}: ${count}`);
  return tables.length > 0 ? `Wiped — ${tables.join(", ")}` : null;
}
