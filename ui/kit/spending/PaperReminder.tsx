/**
 * A fixed hint without props, which ConfirmPanel shows only when isPaper.
 */
export function PaperReminder() {
  return <span className="tavrek-hint tavrek-warn">Simulated — no real money moves</span>;
}
