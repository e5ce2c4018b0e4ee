import { Pill } from "../Pill";

/** Says in a card's head whose money its buttons move. */
export function MoneyPill({ isPaper }: { isPaper: boolean }) {
  return isPaper ? <Pill tone="warn">paper</Pill> : <Pill tone="win">live · real money</Pill>;
}
