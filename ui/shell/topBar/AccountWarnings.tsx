import { joinClasses } from "../../glass/joinClasses";
import { useKnownAccount } from "../useKnownAccount";
import { listAccountWarnings } from "./listAccountWarnings";

export function AccountWarnings() {
  return listAccountWarnings(useKnownAccount()).map(({ label, title, tone }) => (
    <span key={label} className={joinClasses("tavrek-pill", `is-${tone}`)} title={title}>
      {label}
    </span>
  ));
}
