/*
 * Runs the benchmarks one after another, prints their figures as a table and sets a failing exit
 * code if a figure misses its limit. An argument on the command line narrows the run to modules
 * whose path contains it.
 */
import type { BenchResult } from "./benchResult";

type Bench = () => Promise<BenchResult | BenchResult[]>;

/** Every function of this folder whose name begins with "bench". */
const modules = import.meta.glob<Record<string, unknown>>(["./*.ts", "!./main.ts"]);
const [, , wanted = ""] = process.argv;

const results: BenchResult[] = [];
for (const [path, load] of Object.entries(modules)) {
  if (!path.includes(wanted)) continue;
  for (const [name, bench] of Object.entries(await load())) {
    // A benchmark may return one result or several; wrapping and flattening makes a list of both.
    if (name.startsWith("bench")) results.push(...[await (bench as Bench)()].flat());
  }
}
console.table(results.map(describeResult));
if (!results.every(holds)) process.exitCode = 1;

function describeResult(result: BenchResult) {
  const { name, value, limit, mustBe, unit = "" } = result;
  // Number undoes the exponent form of toPrecision: 1234.5 becomes 1.23e+3 and is shown as 1230.
  return {
    figure: name,
    value: `${Number(value.toPrecision(3))} ${unit}`.trim(),
    limit: `${mustBe} ${limit}`,
    holds: holds(result),
  };
}

function holds({ value, limit, mustBe }: BenchResult): boolean {
  // A value equal to its limit passes, so "below" with a limit of 0 is met by 0.
  return mustBe === "below" ? value <= limit : value >= limit;
}
