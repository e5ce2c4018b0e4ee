import { createDateFormat } from "../formatters";
import type { AxisRange, AxisTick } from "./plotData";

const DAY_MIN = 1440;
const LONGEST_STEP_MIN = 3650 * DAY_MIN;
const STEPS_MIN = [
  ...[1, 2, 5, 10, 15, 30, 60, 120, 180, 240, 360, 720],
  ...[1, 2, 4, 7, 14, 30, 60, 90, 180, 365].map((days) => days * DAY_MIN),
];
/** From this length on, a time of day alone says too little. */
const DATED_FROM_SEC = 1.5 * DAY_MIN * 60;
/**
 * How many labels a narrow chart has room for, and the part of its width that half of one takes. The fraction keeps those
 * of a day in place while its newest price makes it longer.
 */
const timeRoom = { most: 6.1, margin: 0.03 };
const dateRoom = { most: 4.1, margin: 0.08 };

const timeFormat = createDateFormat({
  hour: "2-digit",
  minute: "2-digit",
  hourCycle: "h23",
});
const dateFormat = createDateFormat({ month: "short", day: "numeric" });

/** Ticks at round local times; those of a long range say the day too. The range is in seconds. */
export function pickTimeTicks([fromSec, toSec]: AxisRange): AxisTick[] {
  const spanSec = toSec - fromSec;
  const isDated = spanSec >= DATED_FROM_SEC;
  const { most, margin } = isDated ? dateRoom : timeRoom;
  const marginSec = spanSec * margin;
  const stepMin = STEPS_MIN.find((step) => spanSec / (step * 60) <= most) ?? LONGEST_STEP_MIN;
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
  // The hour that summer time skips begins with the next one.
  return times.filter((time, index) => time.getTime() !== times[index - 1]?.getTime());
}
