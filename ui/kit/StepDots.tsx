import { joinClasses } from "#ui/glass/joinClasses";
import "./stepDots.css";

export interface StepDotsProps {
  count: number;
  /** The step that is shown, from 0. */
  current: number;
  label?: string;
}

/** How far a wizard has come. */
export function StepDots({ count, current, label = `Step ${current + 1} of ${count}` }: StepDotsProps) {
  const steps = [...Array(count).keys()];
  return (
    <div role="img" aria-label={label} className="tavrek-steps">
      {steps.map((step) => (
        <i
          key={step}
          className={joinClasses(step === current && "is-current", step < current && "is-done")}
        />
      ))}
    </div>
  );
}
