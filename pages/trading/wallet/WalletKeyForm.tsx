/*
 * Lets the user save, replace, test or delete the trading wallet. On submit the key is read
 * straight from its input, planWalletSave turns it and the deposit wallet into a request or a
 * refusal, and the plan goes to useWalletActions, after a question if running engines would switch
 * wallets. The key stays out of React state and its field is emptied once the plan is handed over.
 * The deposit wallet is state laid over the saved address. While an action is busy or the engine
 * is down, the buttons that need the engine are disabled.
 */
import { type FormEvent, type Ref, useRef, useState } from "react";
import { armedEngines } from "#model/agents/goLive/armedEngines";
import type { CredentialStatus } from "#model/engine/credentials";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { useConfirm } from "#ui/kit/dialogs/useConfirm";
import { FormField } from "#ui/kit/fields/FormField";
import { useTypedOver } from "#ui/kit/fields/useTypedOver";
import { NoticeBox } from "#ui/kit/NoticeBox";
import { Pill } from "#ui/kit/Pill";
import { QuietButton } from "#ui/kit/QuietButton";
import { Section } from "#ui/kit/Section";
import { useToast } from "#ui/kit/toasts/useToast";
import { PracticeNote } from "#ui/shell/practice/PracticeNote";
import { useConfig, useIsPaper } from "#ui/shell/store/useConfig";
import { planWalletSave } from "./planWalletSave";
import { SavedWallet } from "./SavedWallet";
import { useWalletActions } from "./useWalletActions";

export interface WalletKeyFormProps {
  /**
   * Null until the engine has told its status; the header then shows neither "connected" nor
   * "empty".
   */
  wallet: CredentialStatus | null;
  /** Only the engine can keep a key. */
  isEngineRunning: boolean;
  /**
   * Passed on to useWalletActions. WalletPage gives a function that reads credentials, account and
   * backend again.
   */
  onSaved: () => Promise<void>;
}

/**
 * Body of the delete question outside paper mode: deleting the key closes no position and cancels
 * no order.
 */
const liveDeletionText = "Nothing sells your positions any more. Resting orders can still fill.";
/**
 * Shows the expected length, 0x and 64 places, with a letter that isn't a hex digit.
 */
const EXAMPLE_KEY = `0x${"x".repeat(64)}`;

/**
 * Asked when a key is saved and something is switched on in Live. A change of the deposit wallet
 * alone brings it up too, since the test looks at hasKey and willTrade and not at what the plan
 * holds.
 */
const replacementQuestion = {
  title: "Trade with another wallet?",
  body: "What is switched on trades with the new wallet at once. Nothing sells the old one's positions.",
  confirmLabel: "Change the wallet",
  danger: true,
};

export function WalletKeyForm({ wallet, isEngineRunning, onSaved }: WalletKeyFormProps) {
  const toast = useToast();
  const { isBusy, region, save, test, remove } = useWalletActions(onSaved);
  // The way to the key for submit, which reads and empties the element through it.
  const keyInput = useRef<HTMLInputElement>(null);
  // Starts from the saved address, or empty if there is none. What the user has typed outlasts a
  // status that arrives later, so a slow engine can't replace it before it is saved.
  const [depositWallet, setDepositWallet] = useTypedOver(wallet?.funder ?? "");
  // The dialog element has to stay in the returned tree, or the question would have nowhere to
  // appear.
  const [confirm, confirmDialog] = useConfirm();
  const isPaper = useIsPaper();
  // False in paper mode whatever is armed; in Live one armed engine is enough.
  const willTrade = useConfig((config) => !isPaper && armedEngines(config).length > 0);
  // An unknown status counts as no key, so Test stays disabled and Delete hidden until the engine
  // has answered.
  const hasKey = Boolean(wallet?.hasWalletKey);
  const isLocked = isBusy || !isEngineRunning;

  const submit = async (event: FormEvent) => {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault();
    const input = keyInput.current;
    if (!input) return;
    // Planned before the question, so bad input is refused without asking, and what is typed while
    // the dialog is open doesn't change what is sent.
    const plan = planWalletSave({ key: input.value, depositWallet }, wallet);
    if ("refusal" in plan) return toast.error(plan.refusal);
    // Cancelling returns before the field is emptied, so the pasted key is still there for another
    // try.
    if (hasKey && willTrade && !(await confirm(replacementQuestion))) return;
    // Not awaited, so that the field is emptied without waiting for the engine. The plan holds its
    // own copy of the key as a string, which clearing the input doesn't touch.
    void save(plan);
    // The page never keeps the key, not even for a retry.
    input.value = "";
  };

  const askToDelete = async () => {
    const title = "Delete the saved wallet key from disk?";
    // In paper mode no real positions or orders are at stake, so the title stands alone.
    const body = isPaper ? undefined : liveDeletionText;
    if (await confirm({ title, body, confirmLabel: "Delete", danger: true })) await remove();
  };

  // SavedWallet is guarded by wallet?.hasWalletKey and not by hasKey, because only the direct test
  // tells TypeScript that wallet isn't null there. The warning above the buttons covers a first
  // wallet, and the question in submit covers a replacement, so the user meets one or the other.
  return (
    <Section title="Wallet key">
      <Card
        header={
          <>
            <Pill tone="accent">Polygon</Pill>
            <h3>Trading wallet</h3>
            {isEngineRunning && wallet && (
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
          {willTrade && !hasKey && (
            <NoticeBox tone="warn">What is switched on trades as soon as you connect.</NoticeBox>
          )}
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

interface PrivateKeyFieldProps {
  /** The input is uncontrolled, so that the key never enters React state or the DOM's attributes. */
  ref: Ref<HTMLInputElement>;
  /** A wallet is connected already. */
  isReplacing: boolean;
}

function PrivateKeyField({ ref, isReplacing }: PrivateKeyFieldProps) {
  // Belongs to the field and not to the form: emptying the key after a save leaves it as it was,
  // so a field set to "show" also shows the next key.
  const [isShown, setIsShown] = useState(false);
  return (
    <div className="tavrek-secret">
      <FormField
        label="Wallet private key (0x-hex)"
        hint={
          <>
            <b>Polymarket account (email/Google login):</b> export the key on Polymarket (Settings → Export
            private key) and add the deposit-wallet address below. A deposit wallet is <b>required</b>:
            Polymarket rejects orders signed by a bare wallet address, so the bot cannot trade without one.
          </>
        }
      >
        <input
          ref={ref}
          type={isShown ? "text" : "password"}
          className="tavrek-input tavrek-num"
          placeholder={isReplacing ? "paste a new key to replace the connected wallet" : EXAMPLE_KEY}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="off"
          spellCheck={false}
        />
      </FormField>
      <QuietButton
        aria-label={`${isShown ? "hide" : "show"} the private key`}
        onClick={() => setIsShown(!isShown)}
      >
        {isShown ? "hide" : "show"}
      </QuietButton>
    </div>
  );
}

interface DepositWalletFieldProps {
  /**
   * The form's state, not the saved address; the two differ while an edit is unsaved.
   */
  value: string;
  onChange: (text: string) => void;
}

/**
 * Trims on each edit, so spaces around a pasted address never reach the form's state: " 0xab "
 * arrives as "0xab".
 */
function DepositWalletField({ value, onChange }: DepositWalletFieldProps) {
  return (
    <FormField
      label={
        <>
          Deposit wallet address <Pill tone="warn">needed for Polymarket logins</Pill>
        </>
      }
      hint={
        <>
          <b>This is where your Polymarket balance lives.</b> Copy the Polygon 0x… address from Polymarket’s
          profile or deposit screen (not the Solana one). Without it the bot reads the bare signer wallet and
          shows a $0.00 balance. The signing scheme is detected from the chain automatically: POLY_1271 for
          email and Google accounts, POLY_PROXY or Gnosis Safe for older ones. If orders are ever rejected
          with "signer ≠ api key", press Test to detect it again.
        </>
      }
    >
      <input
        className="tavrek-input tavrek-num"
        value={value}
        placeholder="0x… your Polymarket deposit wallet"
        autoComplete="off"
        spellCheck={false}
        onChange={(event) => onChange(event.target.value.trim())}
      />
    </FormField>
  );
}
