import { type ReactNode, useId } from "react";
import { joinClasses } from "#ui/glass/joinClasses";
import "./fields.css";

export interface FormFieldProps {
  label: ReactNode;
  /** Shown while there is no error. */
  hint?: ReactNode;
  error?: ReactNode;
  /** For buttons and for several controls: a press on the label must not press the first of them. */
  isGroup?: boolean;
  tooltip?: string;
  className?: string;
  children?: ReactNode;
}

/** A control with its label above and its hint or error below. */
export function FormField({ label, hint, error, isGroup, tooltip, className, children }: FormFieldProps) {
  const nameId = useId();
  const attributes = { className: joinClasses("tavrek-knob", className), title: tooltip };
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
    <div role="group" aria-labelledby={nameId} {...attributes}>
      {content}
    </div>
  ) : (
    // biome-ignore lint/a11y/noLabelWithoutControl: its child is the control
    <label {...attributes}>{content}</label>
  );
}

/**
 * The field of a setting, which is stored at once and so has no error to show.
 *
 * @alias
 */
export const SettingField: (props: Omit<FormFieldProps, "error">) => ReactNode = FormField;

export { SettingField as LabeledControl };

/** Controls side by side, as the two bounds of a range with "to" between them. */
export function FieldRow({ children }: { children?: ReactNode }) {
  return <div className="tavrek-field-row">{children}</div>;
}
