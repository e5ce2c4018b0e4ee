import type { AxisRange, AxisTick } from "./plotParts";

const DAY_MIN = 1440;
const LONGEST_STEP_MIN = 3650 * DAY_MIN;
const STEPS_MIN = [
  ...[1, 2, 5, 10, 15, 30, 60, 120, 180, 240, 360, 720],
  ...[1, 2, 4, 7, 14, 30, 60, 90, 180, 365].map((days) => days * DAY_MIN),
];
const MAX_TICKS = 6;
/** From this length on, a time of day alone says too little. */
const DATED_FROM_SEC = 1.5 * DAY_MIN * 60;
/** The part of the axis that half a label takes. */
const TIME_MARGIN = 0.03;
const DATE_MARGIN = 0.08;

const timeFormat = new Intl.DateTimeFormat(undefined, {
  hour: "2-digit",
  minute: "2-digit",
  hourCycle: "h23",
});
const dateFormat = new Intl.DateTimeFormat(undefined, { month: "short", day: "numeric" });

/** Ticks at round local times; those of a long range say the day too. The range is in seconds. */
export function pickTimeTicks([fromSec, toSec]: AxisRange): AxisTick[] {
  const spanSec = toSec - fromSec;
  const isDated = spanSec >= DATED_FROM_SEC;
  const marginSec = spanSec * (isDated ? DATE_MARGIN : TIME_MARGIN);
  const stepMin = STEPS_MIN.find((step) => spanSec / (step * 60) <= MAX_TICKS) ?? LONGEST_STEP_MIN;
  return listRoundTimes(fromSec, toSec - marginSec, stepMin)
    .filter((time) => time.getTime() / 1000 >= fromSec + marginSec)
    .map((time) => ({
      at: time.getTime() / 1000,
      label: isDated ? `${dateFormat.format(time)} ${timeFormat.format(time)}` : timeFormat.format(time),
    }));
}

/** From the midnight before the range on. Steps follow the calendar, so they stay round in summer time. */
function listRoundTimes(fromSec: number, toSec: number, stepMin: number): Date[] {
  const start = new Date(fromSec * 1000);
  const timeAt = (step: number) =>
    new Date(start.getFullYear(), start.getMonth(), start.getDate(), 0, step * stepMin);
  const times: Date[] = [];
  for (let time = timeAt(0); time.getTime() <= toSec * 1000; time = timeAt(times.length)) times.push(time);
  return times;
}
