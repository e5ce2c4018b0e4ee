import { joinClasses } from "#ui/glass/joinClasses";
import "./stepDots.css";

export interface StepDotsProps {
  count: number;
  /** The step that is shown, from 0. */
  current: number;
}

/** How far a wizard has come. */
export function StepDots({ count, current }: StepDotsProps) {
  const steps = [...Array(count).keys()];
  return (
    <div role="img" aria-label={`Step ${current + 1} of ${count}`} className="tavrek-steps">
      {steps.map((step) => (
        <i
          key={step}
          className={joinClasses(step === current && "is-current", step < current && "is-done")}
        />
      ))}
    </div>
  );
}
