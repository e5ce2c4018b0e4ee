import { joinClasses } from "#ui/glass/joinClasses";
import { useCurrentAccount } from "../store/useCurrentAccount";
import { listAccountWarnings } from "./listAccountWarnings";

export function AccountWarnings() {
  const warnings = listAccountWarnings(useCurrentAccount());
  if (warnings.length === 0) return null;
  return (
    <div className="tavrek-account-warnings">
      {warnings.map(({ label, title, tone }) => (
        <span key={label} className={joinClasses("tavrek-pill", `is-${tone}`)} title={title}>
          {label}
        </span>
      ))}
    </div>
  );
}
