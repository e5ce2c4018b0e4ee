/*
 * Draws the card of one tour step as a modal dialog: group, progress, text and the buttons to move
 * or leave. It keeps no state; each button calls back to the owner, which decides what comes next
 * and passes a new step, number and place.
 */
import { X } from "lucide-react";
import { type RefObject, useId } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { IconButton } from "#ui/kit/IconButton";
import { QuietButton } from "#ui/kit/QuietButton";
import type { PageId } from "../pages/pageIds";
import type { PopoverPlace } from "./placeTourPopover";
import type { TourStep } from "./tourSteps";

export interface TourCardProps {
  /**
   * An ordinary prop that ends up on the panel. The owner focuses the card through it, which works
   * on a plain panel because of `tabIndex={-1}`.
   */
  ref: RefObject<HTMLDivElement | null>;
  step: TourStep;
  /** From 1 to `count`. */
  number: number;
  /**
   * The progress bar fills by `number / count`: step 2 of 3 gives about 67%, and the last step
   * 100%. On that step the main button reads "Done" but still calls `onNext`, so ending the tour
   * there is up to the owner.
   */
  count: number;
  /** Invisible without one. */
  place?: PopoverPlace;
  /**
   * Called only from "Go there", which exists only for steps that name a page.
   */
  onOpenPage: (page: PageId) => void;
  onBack: () => void;
  onNext: () => void;
  onClose: () => void;
}

export function TourCard({
  ref,
  step: { group, title, body, page },
  number,
  count,
  place,
  onOpenPage,
  onBack,
  onNext,
  onClose,
}: TourCardProps) {
  // Generated ids tie the title and the text to the dialog for screen readers, without clashing
  // with other ids in the document.
  const titleId = useId();
  const bodyId = useId();
  // Without a place the card is transparent but still laid out, so it has a size and can hold the
  // focus before its position is known.
  return (
    <GlassPanel
      ref={ref}
      preset="card"
      role="dialog"
      aria-modal="true"
      aria-labelledby={titleId}
      aria-describedby={bodyId}
      tabIndex={-1}
      data-side={place?.side}
      className="tavrek-tour-card tavrek-floating"
      style={place ? { top: place.top, left: place.left } : { opacity: 0 }}
    >
      <header>
        <span className="tavrek-label tavrek-accent">{group}</span>
        <span className="tavrek-num">
          {number} / {count}
        </span>
        <IconButton icon={X} label="Close tour" isSmall onClick={onClose} />
      </header>
      <div className="tavrek-pricebar">
        <i style={{ width: `${(number / count) * 100}%` }} />
      </div>
      <h2 id={titleId}>{title}</h2>
      <p id={bodyId}>{body}</p>
      {page && (
        <GlassButton isSmall onClick={() => onOpenPage(page)}>
          Go there
        </GlassButton>
      )}
      <footer>
        <QuietButton onClick={onClose}>Skip tour</QuietButton>
        {number > 1 && (
          <GlassButton isSmall onClick={onBack}>
            Back
          </GlassButton>
        )}
        <GlassButton variant="primary" isSmall onClick={onNext}>
          {number === count ? "Done" : "Next"}
        </GlassButton>
      </footer>
      <p className="tavrek-hint">Arrow keys to move · Esc to close</p>
    </GlassPanel>
  );
}
