import { Pill } from "#ui/kit/Pill";
import { useCurrentAccount } from "../store/useCurrentAccount";
import { listAccountWarnings } from "./listAccountWarnings";

export function AccountWarnings() {
  const warnings = listAccountWarnings(useCurrentAccount());
  if (warnings.length === 0) return null;
  return (
    <div className="tavrek-account-warnings">
      {warnings.map(({ label, title, tone }) => (
        <Pill key={label} tone={tone} title={title}>
          {label}
        </Pill>
      ))}
    </div>
  );
}
