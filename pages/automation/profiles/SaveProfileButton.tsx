import { Save } from "lucide-react";
import { useState } from "react";
import type { ProfileScope } from "#model/profiles/strategyProfile";
import { tavrek } from "#ui/bridge";
import { GlassButton, type GlassButtonProps } from "#ui/glass/GlassButton";
import { PromptDialog } from "#ui/kit/dialogs/PromptDialog";
import { useAction } from "#ui/kit/useAction";

export interface SaveProfileButtonProps extends Omit<GlassButtonProps, "onClick"> {
  scope: ProfileScope;
  dialogTitle: string;
  dialogText: string;
  /** The toasts for a reply that brings no message of its own. */
  savedText?: string;
  failedText?: string;
}

/** Asks for a name and saves one engine's current settings under it. Further props go to the button. */
export function SaveProfileButton({
  scope,
  dialogTitle,
  dialogText,
  savedText,
  failedText = "Failed to save profile",
  children = "Save as profile",
  ...button
}: SaveProfileButtonProps) {
  const [isAsking, setIsAsking] = useState(false);
  const { isBusy, run } = useAction();

  const save = (name: string) => {
    setIsAsking(false);
    run(() => tavrek.profiles.save(name, undefined, scope), {
      success: ({ message }) => message || savedText || `Saved "${name}"`,
      refusal: failedText,
    });
  };

  return (
    <>
      <GlassButton icon={Save} isBusy={isBusy} {...button} onClick={() => setIsAsking(true)}>
        {children}
      </GlassButton>
      <PromptDialog
        open={isAsking}
        title={dialogTitle}
        label={dialogText}
        placeholder="Profile name"
        onSubmit={save}
        onClose={() => setIsAsking(false)}
      />
    </>
  );
}
