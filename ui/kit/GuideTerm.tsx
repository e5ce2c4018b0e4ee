import type { ReactNode } from "react";

/** A setting's name as the engine writes it, over what it does. */
export function GuideTerm({ label, hint }: { label: ReactNode; hint: ReactNode }) {
  return (
    <div className="tavrek-term">
      <code>{label}</code>
      <p>{hint}</p>
    </div>
  );
}
