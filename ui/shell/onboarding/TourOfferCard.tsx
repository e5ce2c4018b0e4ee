/*
 * Draws the small card that offers the guided tour and moves the focus to its Start button, so
 * that Enter or Space starts the tour. The card doesn't hide itself: both buttons only call back,
 * and the parent has to remove it.
 */
import { Compass } from "lucide-react";
import { useEffect, useRef } from "react";
import { GlassButton } from "#ui/glass/GlassButton";
import { GlassPanel } from "#ui/glass/GlassPanel";
import { focusPageIfLost } from "#ui/kit/focusPageIfLost";
import "./tourOfferCard.css";

export interface TourOfferCardProps {
  onStart: () => void;
  onDismiss: () => void;
}

export function TourOfferCard({ onStart, onDismiss }: TourOfferCardProps) {
  const start = useRef<HTMLButtonElement>(null);
  // Without dependencies the focus is taken once, on mounting, and later renders don't pull it
  // back from wherever the user went. The returned function is the cleanup, run when the card is
  // removed.
  useEffect(() => {
    start.current?.focus();
    return focusPageIfLost;
  }, []);
  return (
    <GlassPanel preset="card" className="tavrek-tour-offer tavrek-floating">
      <Compass className="tavrek-icon" aria-hidden />
      <b>Take a 1-minute tour of the app?</b>
      <p className="tavrek-hint">
        It points at each tab and says what it is for. You can start it later from the compass button at the
        top of the sidebar.
      </p>
      <div className="tavrek-actions">
        <GlassButton isSmall onClick={onDismiss}>
          Not now
        </GlassButton>
        <GlassButton ref={start} variant="primary" isSmall onClick={onStart}>
          Start
        </GlassButton>
      </div>
    </GlassPanel>
  );
}
