import { type ReactNode, useId } from "react";

export interface FormFieldProps {
  label: ReactNode;
  /** Shown while there is no error. */
  hint?: ReactNode;
  error?: ReactNode;
  /** For buttons and for several controls: a press on the label must not press the first of them. */
  isGroup?: boolean;
  children?: ReactNode;
}

/** A control with its name above and what there is to say about it below. */
export function FormField({ label, hint, error, isGroup, children }: FormFieldProps) {
  const nameId = useId();
  const content = (
    <>
      <span id={nameId} className="tavrek-knob-name">
        {label}
      </span>
      {children}
      {error ? (
        <span role="alert" className="tavrek-hint tavrek-loss">
          {error}
        </span>
      ) : (
        hint && <span className="tavrek-hint">{hint}</span>
      )}
    </>
  );
  return isGroup ? (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset brings a layout of its own
    <div role="group" aria-labelledby={nameId} className="tavrek-knob">
      {content}
    </div>
  ) : (
    // biome-ignore lint/a11y/noLabelWithoutControl: its child is the control
    <label className="tavrek-knob">{content}</label>
  );
}
