import { type FormEvent, useEffect, useRef, useState } from "react";
import type { CredentialStatus } from "#model/engine/credentials";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { Pill } from "#ui/kit/Pill";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { DepositWalletField } from "./DepositWalletField";
import { PrivateKeyField } from "./PrivateKeyField";
import { planWalletSave } from "./planWalletSave";
import { SavedWallet } from "./SavedWallet";
import { useWalletActions } from "./useWalletActions";

export interface WalletKeyFormProps {
  wallet: CredentialStatus | null;
  /** Only the engine can keep a key. */
  isEngineRunning: boolean;
  onSaved: () => Promise<void>;
}

export function WalletKeyForm({ wallet, isEngineRunning, onSaved }: WalletKeyFormProps) {
  const toast = useToast();
  const { isBusy, region, save, test, remove } = useWalletActions(onSaved);
  const keyInput = useRef<HTMLInputElement>(null);
  const [depositWallet, setDepositWallet] = useState("");
  const [confirm, confirmDialog] = useConfirm();
  const hasKey = Boolean(wallet?.hasWalletKey);
  const isLocked = isBusy || !isEngineRunning;

  const savedDepositWallet = wallet?.funder ?? "";
  useEffect(() => setDepositWallet(savedDepositWallet), [savedDepositWallet]);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    const input = keyInput.current;
    if (!input) return;
    const plan = planWalletSave({ key: input.value, depositWallet }, wallet);
    if ("refusal" in plan) return toast.error(plan.refusal);
    void save(plan);
    // The host has it now, and nothing here keeps it: not even for another try.
    input.value = "";
  };

  const askToDelete = async () => {
    const title = "Delete the saved wallet key from disk?";
    if (await confirm({ title, confirmLabel: "Delete", danger: true })) await remove();
  };

  return (
    <Section title="Wallet key">
      <Card
        header={
          <>
            <Pill tone="accent">Polygon</Pill>
            <h3>Trading wallet</h3>
            {isEngineRunning && (
              <Pill tone={hasKey ? "win" : "neutral"}>{hasKey ? "connected" : "empty"}</Pill>
            )}
          </>
        }
      >
        <form className="tavrek-card-body tavrek-wallet-form" onSubmit={submit}>
          {wallet?.hasWalletKey && <SavedWallet wallet={wallet} region={region} />}
          <PracticeNote>Don't paste a real key.</PracticeNote>
          <PrivateKeyField ref={keyInput} isReplacing={hasKey} />
          <DepositWalletField value={depositWallet} onChange={setDepositWallet} />
          <div className="tavrek-actions">
            <GlassButton type="submit" variant="primary" disabled={isLocked} isBusy={isBusy}>
              Save & connect
            </GlassButton>
            <GlassButton disabled={isLocked || !hasKey} onClick={test}>
              Test
            </GlassButton>
            {hasKey && (
              <GlassButton variant="danger" disabled={isLocked} onClick={askToDelete}>
                Delete
              </GlassButton>
            )}
          </div>
        </form>
      </Card>
      {confirmDialog}
    </Section>
  );
}
