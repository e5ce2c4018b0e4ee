/*
 * Opens sample dialogs and toasts from rows of buttons. The dialogs sit in a table from name to
 * render function; a button stores its name as state, and the entry of that name is rendered with
 * a callback that empties the state again. So one dialog at most is mounted, and closing it
 * unmounts it. The toasts need no state here: their buttons call the toast functions directly.
 */
import { type ReactNode, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ConfirmDialog } from "#ui/kit/dialogs/ConfirmDialog";
import { Modal } from "#ui/kit/dialogs/Modal";
import { ModalShell } from "#ui/kit/dialogs/ModalShell";
import { PromptDialog } from "#ui/kit/dialogs/PromptDialog";
import { useToast } from "#ui/kit/toasts/useToast";
import { Sample } from "./Sample";

/**
 * Takes no arguments, so what a dialog may pass to its callbacks is dropped.
 */
type Close = () => void;

/**
 * The keys are button label, React key and state value in one, and their order is the order of the
 * buttons. A new entry here gets its button by itself. None may be the empty string, which stands
 * for no dialog.
 */
const dialogs: Record<string, (close: Close) => ReactNode> = {
  // Confirming and closing both get the same callback: either one merely takes the dialog away.
  Confirm: (close) => (
    <ConfirmDialog
      open
      title="Switch this profile on?"
      body="It replaces the settings of the main engine."
      onConfirm={close}
      onClose={close}
    />
  ),
  // The same component as the entry above, with the danger look, a body of two paragraphs instead
  // of a string, and its own label on the confirm button.
  Danger: (close) => (
    <ConfirmDialog
      open
      danger
      title="Stop your AI agents trading real money?"
      body={
        <>
          <p>Puts every AI agent back on paper: no more real-money orders from Macro desk, Night shift.</p>
          <p>The app stays Live for you and the engines.</p>
        </>
      }
      confirmLabel="Stop agents"
      onConfirm={close}
      onClose={close}
    />
  ),
  // The submitted name goes nowhere. As closing unmounts the dialog, it starts with "Night shift"
  // again the next time.
  Prompt: (close) => (
    <PromptDialog
      open
      title="Save as profile"
      label="The name it gets in the list."
      initialValue="Night shift"
      onSubmit={close}
      onClose={close}
    />
  ),
  // The prop open is constant here and in the entries above; what really shows or hides them is
  // whether they are rendered.
  Modal: (close) => (
    <Modal open label="A small page" onClose={close}>
      <h2>A small page</h2>
      <p className="tavrek-dialog-text">Escape closes it, a press beside it does not.</p>
    </Modal>
  ),
  // ModalShell gets no open prop at all, so it is shown for as long as it is mounted.
  Shell: (close) => (
    <ModalShell label="A bare dialog" maxWidth={320} onClose={close}>
      <h2>A bare dialog</h2>
      <p className="tavrek-dialog-text">A press beside it closes it, Escape does not.</p>
    </ModalShell>
  ),
};

export function DialogSamples() {
  // KitWindow puts the ToastProvider around the page, which is why the hook can be used this deep
  // in it.
  const toast = useToast();
  // Empty at first: the table has no entry of that name, so the optional call yields undefined and
  // React draws nothing.
  const [shown, setShown] = useState("");
  return (
    <>
      <Sample title="Dialogs">
        <div className="kit-row">
          {Object.keys(dialogs).map((name) => (
            <GlassButton key={name} isSmall onClick={() => setShown(name)}>
              {name}
            </GlassButton>
          ))}
        </div>
        {dialogs[shown]?.(() => setShown(""))}
      </Sample>
      <Sample title="Toasts">
        <div className="kit-row">
          <GlassButton isSmall onClick={() => toast.success('Loaded example "Edge Stack"')}>
            Success
          </GlassButton>
          <GlassButton isSmall onClick={() => toast.error("Not enough USDC in the wallet for that order.")}>
            Error
          </GlassButton>
          <GlassButton
            isSmall
            onClick={() => toast.warn("The app is LIVE: orders now spend the real USDC in your wallet.")}
          >
            Warn
          </GlassButton>
          <GlassButton isSmall onClick={() => toast.push("Restarting engine…", "info", 8000)}>
            Info, 8 s
          </GlassButton>
        </div>
      </Sample>
    </>
  );
}
