/** Says in a card's head whose money its buttons move. */
export function MoneyPill({ isPaper }: { isPaper: boolean }) {
  return isPaper ? (
    <span className="tavrek-pill is-warn">paper</span>
  ) : (
    <span className="tavrek-pill is-win">live · real money</span>
  );
}
