/*
 * Puts a bounded number field under a label. The label goes to `FormField` and the rest to
 * `NumberField`, which reports a clamped number once it is left.
 */
import type { ReactNode } from "react";
import { FormField } from "./FormField";
import { NumberField, type NumberFieldProps } from "./NumberField";

export interface CapFieldProps
  extends Pick<NumberFieldProps, "value" | "onChange" | "prefix" | "min" | "max"> {
  label: ReactNode;
}

/** A limit that the user sets before going live. */
export function CapField({ label, ...field }: CapFieldProps) {
  return (
    <FormField label={label}>
      <NumberField {...field} />
    </FormField>
  );
}
