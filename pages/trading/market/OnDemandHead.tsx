import { type LucideIcon, RefreshCw } from "lucide-react";
import { joinClasses } from "../../../ui/glass/joinClasses";

export interface OnDemandHeadProps {
  icon: LucideIcon;
  title: string;
  /** What the button does. */
  action: string;
  isBusy: boolean;
  /** Why the button can't be used now. */
  blockedBy?: string | null;
  onRun: () => void;
}

/** Heads a panel that asks its question only when the user wants it. */
export function OnDemandHead({ icon: Icon, title, action, isBusy, blockedBy, onRun }: OnDemandHeadProps) {
  return (
    <>
      <Icon className="tavrek-icon" aria-hidden />
      <h3>{title}</h3>
      <button
        type="button"
        className="tavrek-btn tavrek-btn-sm"
        disabled={isBusy || Boolean(blockedBy)}
        title={blockedBy ?? undefined}
        onClick={onRun}
      >
        <RefreshCw className={joinClasses("tavrek-icon tavrek-icon-sm", isBusy && "is-busy")} aria-hidden />
        {action}
      </button>
    </>
  );
}
