import { type FormEvent, type ReactNode, useEffect, useRef, useState } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { FieldRow } from "#ui/kit/fields/FormField";
import { ignoreRepeats } from "#ui/kit/spending/ignoreRepeats";

export interface ApiKeyFormProps {
  providerName: string;
  placeholder: string;
  submitLabel: string;
  isSaving: boolean;
  disabled: boolean;
  takesFocus?: boolean;
  /** Gets the trimmed key, and the function that empties the field once the key is saved. */
  onSave: (key: string, clear: () => void) => unknown;
  /** Further buttons of the row. */
  children?: ReactNode;
}

/** The input is uncontrolled, so that the key never enters React state or the DOM's attributes. */
export function ApiKeyForm({
  providerName,
  placeholder,
  submitLabel,
  isSaving,
  disabled,
  takesFocus,
  onSave,
  children,
}: ApiKeyFormProps) {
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
    onSave(field.value.trim(), () => {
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
          aria-label={`${providerName} API key`}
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
