/*
 * Lays out the glass buttons as a grid with one row per variant and one column per state, then two
 * share buttons below. The head row comes from the list of states, but each row writes out its own
 * cells, so the two must keep the same order and number. Hover, focus and pressed are held still
 * by classes on the wrapper; disabled and busy are real props.
 */
import { Fragment } from "react";
import type { GlassButtonVariant } from "#ui/glass/buttonTints";
import { GlassButton } from "#ui/glass/GlassButton";
import { ShareButton } from "#ui/kit/share/ShareButton";
import { Sample } from "./Sample";

/**
 * The busy text stands in the last cell of its row only, so "Sell all" reads "Selling…" there. The
 * variant is also the React key and the hint that opens the row, so it must not occur twice.
 */
const variants: { variant: GlassButtonVariant; text: string; busyText: string }[] = [
  { variant: "default", text: "Re-check", busyText: "Checking…" },
  { variant: "primary", text: "Confirm", busyText: "Sending…" },
  { variant: "danger", text: "Sell all", busyText: "Selling…" },
  { variant: "active", text: "Watching", busyText: "Saving…" },
  { variant: "gold", text: "Collect", busyText: "Paying…" },
];

/**
 * Six heads for four cells made from wrapper classes (the empty class is Rest), one disabled and
 * one busy. An empty span before them fills the corner above the variant names.
 */
const states = ["Rest", "Hover", "Focus", "Pressed", "Disabled", "Busy"];

export function ButtonSamples() {
  return (
    <Sample title="Buttons">
      <div className="kit-buttons">
        <span />
        {states.map((state) => (
          <span key={state} className="tavrek-label">
            {state}
          </span>
        ))}
        {variants.map(({ variant, text, busyText }) => (
          <Fragment key={variant}>
            <span className="tavrek-hint">{variant}</span>
            {["", "is-hover", "is-focus", "is-pressed"].map((state) => (
              <GlassButton key={state} variant={variant} isSmall wrapClassName={state}>
                {text}
              </GlassButton>
            ))}
            <GlassButton variant={variant} isSmall disabled>
              {text}
            </GlassButton>
            <GlassButton variant={variant} isSmall disabled isBusy>
              {busyText}
            </GlassButton>
          </Fragment>
        ))}
      </div>
      <div className="kit-row">
        <ShareButton text="Hello" />
        <ShareButton text="Hello" size="xs" />
      </div>
    </Sample>
  );
}
