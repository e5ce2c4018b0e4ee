import { type FormEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { ignoreRepeats } from "../ignoreRepeats";
import { FieldRow } from "./FormField";

export interface SecretFormProps {
  /** The accessible name of the field. */
  label: string;
  placeholder: string;
  submitLabel: string;
  isSaving: boolean;
  disabled?: boolean;
  takesFocus?: boolean;
  /** Gets the trimmed secret, and the function that empties the field once it is saved. */
  onSave: (secret: string, clear: () => void) => unknown;
  /** Further buttons of the row. */
  children?: ReactNode;
}

/** Takes a key or a token. The input is uncontrolled, so that the secret never enters React state or the DOM's attributes. */
export function SecretForm({
  label,
  placeholder,
  submitLabel,
  isSaving,
  disabled,
  takesFocus,
  onSave,
  children,
}: SecretFormProps) {
  const input = useRef<HTMLInputElement>(null);
  const [isBlank, setIsBlank] = useState(true);
  const canSave = !isBlank && !isSaving && !disabled;
  useEffect(() => {
    if (takesFocus) input.current?.focus();
  }, [takesFocus]);

  const submit = (event: FormEvent) => {
    event.preventDefault();
    const field = input.current;
    if (!field || !canSave) return;
    const saved = field.value;
    onSave(saved.trim(), () => {
      // Another one may have been pasted meanwhile.
      if (field.value !== saved) return;
      field.value = "";
      setIsBlank(true);
    });
  };

  return (
    <form onSubmit={submit} {...ignoreRepeats}>
      <FieldRow>
        <input
          ref={input}
          type="password"
          className="tavrek-input tavrek-num"
          aria-label={label}
          placeholder={placeholder}
          autoComplete="off"
          spellCheck={false}
          onChange={({ target }) => setIsBlank(target.value.trim() === "")}
        />
        <GlassButton type="submit" disabled={!canSave} isBusy={isSaving}>
          {submitLabel}
        </GlassButton>
        {children}
      </FieldRow>
    </form>
  );
}
