/*
 * Runs small Python scripts in the real interpreter and compares what they print, or the error
 * that stops them. The tables go through `run`, which turns both outcomes into text; the tests
 * after them use `RunningScript` directly, to see how it asks hooks, gives others a turn and keeps
 * output. Each script gets an interpreter of its own, so the order of the tests doesn't matter.
 */
import { expect, test } from "vitest";
import { RunningScript } from "./runningScript";

/** What a script prints, or why it can't go on */
function run(code: string, timeoutSec = 10): string {
  try {
    // The constructor already runs the code outside the hooks, and throws if there is no hook to
    // ask, hence the empty `decide`. It is added at the end, so the line numbers in errors stay
    // those of `code`. The fixed clock is what the rows with times rely on.
    return new RunningScript(`${code}\ndef decide(ctx): pass\n`, timeoutSec, Date.UTC(2026, 0, 5, 10))
      .takeLines()
      .join("\n");
  } catch (error) {
    // An error becomes text, so a row that fails shows its reason in place of the output.
    return String(error);
  }
}

// The output has to match as a whole. `takeLines` leaves out blank lines, which is why a bare
// `print()` adds nothing to the expected text.
test.each<[code: string, printed: string]>([
  [
    "from collections import deque\nq = deque(maxlen=2)\nfor x in range(5): q.append(x)\nlog(list(q), q.maxlen)\nq.clear()\nlog(len(q))",
    "[3, 4] 2\n0",
  ],
  ["from collections import deque\nq = deque([1])\nq.append(2)\nlog(list(q))", "[1, 2]"],
  ["from statistics import mean, median, pstdev, stdev\nd = [2, 4, 9]\nlog(mean(d), median(d))", "5.0 4.0"],
  ["log(round(statistics.stdev([2, 4, 9]), 3), round(statistics.pstdev([2, 4, 9]), 3))", "3.606 2.944"],
  ["log(round(statistics.NormalDist(1, 2).cdf(3), 4), statistics.NormalDist().cdf(0))", "0.8413 0.5"],
  ["try:\n    statistics.mean([])\nexcept statistics.StatisticsError: log('none')", "none"],
  [
    "from __future__ import annotations\nfrom typing import Dict, Optional\nCtx = Dict[str, Optional[float]]\ndef f(c: Ctx) -> Optional[dict]: return c\nlog(f(1))",
    "1",
  ],
  ["log(0.07, f'{8.2}', json.dumps([64.1]), 0.1 + 0.2)", "0.07 8.2 [64.1] 0.30000000000000004"],
  ["log(5., [1., 2.], 'from 5.', 3.*2)", "5.0 [1.0, 2.0] from 5. 6.0"],
  ["log(datetime.datetime.now(), math.floor(2.5), json.loads('[1]'))", "2026-01-05 10:00:00 2 [1]"],
  ["d = {'b': 1, **{'z': 2}, 'a': {  # first\n    'y': 3}}\nlog(d)", "{'b': 1, 'z': 2, 'a': {'y': 3}}"],
  [
    "d = {'a': {'b': 1}}\nlog(f'{d}', d == dict(a=dict(b=1)) == d.copy(), type(d) is dict)",
    "{'a': {'b': 1}} True True",
  ],
  [
    "log({key: 1 for key in 'side price'.split()}, dict(z=1, a=2))",
    "{'side': 1, 'price': 1} {'z': 1, 'a': 2}",
  ],
  ['log(json.loads(\'{"z": 1, "a": {"y": 2, "b": 3}}\'))', "{'z': 1, 'a': {'y': 2, 'b': 3}}"],
  ["log(sorted([(1, 'b'), (0, 'a'), (1, 'a')], key=lambda row: -row[0]))", "[(1, 'b'), (1, 'a'), (0, 'a')]"],
  [
    "from collections import defaultdict\nd = defaultdict(int)\nd['b'] += 2\nlog(d, dict(d, x=1), {**d, 'a': 0, **d})",
    "{'b': 2} {'b': 2, 'x': 1} {'b': 2, 'a': 0}",
  ],
  [
    "from collections import Counter\nc = Counter('banana')\nc.update({'b': 4})\nlog(c.most_common(2), c['x'], len(c))",
    "[('b', 5), ('a', 3)] 0 3",
  ],
  ["import time\nlog(datetime.datetime.now().strftime('%d %b'), time.strftime('%H:%M'))", "05 Jan 10:00"],
  [
    "late = datetime.datetime(2026, 1, 5, 23, 59, 59, 700000)\nlog(f'{late:%d %H:%M:%S} {late.date():%d %b}')",
    "05 23:59:59 05 Jan",
  ],
  [
    "import time\nfrom datetime import UTC, datetime\nlog(time.gmtime().tm_hour, time.monotonic() > 0, datetime.today() == datetime.utcfromtimestamp(time.time()), datetime.now(UTC))",
    "10 True True 2026-01-05 10:00:00+00:00",
  ],
  [
    "now = datetime.datetime.now()\nlog(f'{now:%d %b} {0.5:.0%}', f\"{now:%H:%M} {now.strftime('%H:%M')} {'a:b'!r:>6}\")",
    "05 Jan 50% 10:00 10:00  'a:b'",
  ],
  [
    "a = 2\nlog(f'{{{a}}}' \"{}\" f\"{', '.join(f'{x}:{x * a:0{a}d}' for x in [1, 2])}\", f'{a = }')",
    "{2}{}1:02, 2:04 a = 2",
  ],
  ["w = 9\nlog(f'{64123.55:>{w}}|{95.0:<5}|{64123.55:>9.3}|{\"a\"!r:>4}')", " 64123.55|95.0 | 6.41e+04| 'a'"],
  ["import random\nlog(0 <= random.random() < 1)", "True"],
  ["print('ü', end='')\nprint('€')\nprint()", "ü€"],
  ["import sys\nprint(1, 2, sep='-', flush=True)\nlog(3, flush=True, file=sys.stderr)", "1-2\n3"],
])("runs %s", (code, printed) => {
  expect(run(code)).toBe(printed);
});

// Here a part of the error is enough. Where a line is named, it counts from the start of the
// script's own code.
test.each<[code: string, reason: string]>([
  ["x = 1\nimport enum", "line 2: ImportError"],
  ["x = 1\nmatch x:\n    case 1: pass", "line 2: the engine's Python doesn't know this syntax"],
  ["def f(): return f()\nf()", "line 1: RuntimeError"],
  ["x = 'a' * 10 ** 8", "needs more memory"],
  ["x = []\nwhile True: x.append(bytearray(10 ** 5))", "needs more memory"],
  ["import re\nre.search('a{2}', 'aa')", "line 2: ValueError: this engine's re"],
  ["raise SystemExit", "line 1: SystemExit"],
  ["open('/etc/passwd')", "line 1: OSError"],
  ["import os\nos.listdir('/')", "line 2: OSError"],
  ["import js\njs.process", "can't reach JavaScript"],
  ["import jsffi\njsffi.create_proxy(1)", "can't reach JavaScript"],
])("stops at %s", (code, reason) => {
  expect(run(code)).toContain(reason);
});

// A busy loop, a long sleep, and a script that writes zeros over 16 MiB of the interpreter's own
// memory from address 0: whatever state they leave, the time limit has to end them.
test.each([
  "while True: pass",
  "import time\ntime.sleep(60)",
  "import uctypes\nuctypes.bytearray_at(0, 2 ** 24)[:] = bytes(2 ** 24)",
])("ends %s", (code) => {
  // The message names the script's limit of 0.2 s, though `#watch` lets the work run 100 ms
  // longer.
  expect(run(code, 0.2)).toContain("took longer than 0.2 s");
});

test("a question is asked once the last answer was acted on; slow calls leave others a turn; scripts share nothing", () => {
  // The loop makes each call slow, and `seen` remembers the calls between questions. Only each
  // 40th call answers, with the argument that it got and the number of calls so far.
  const code = `
seen = []
def decide(answered):
    for i in range(40000): pass
    seen.append(answered)
    return [answered, len(seen)] if len(seen) % 40 == 0 else None
`;
  const ask = (count: number) => {
    const answers: unknown[] = [];
    // `describe` sends the number of answers acted on so far. Nothing runs until the steps are
    // taken from the generator.
    const steps = new RunningScript(code, 10).askAll(
      "decide",
      () => Array.from({ length: count }),
      () => [answers.length],
      (_, answer) => answers.push(answer),
    );
    // Spreading the generator runs it to its end and counts its pauses.
    return { turns: [...steps].length, answers };
  };
  const { turns, answers } = ask(120);
  // The 80th call already gets 1, so the answer of the 40th was acted on before it was asked.
  expect(answers).toEqual([
    [0, 40],
    [1, 80],
    [2, 120],
  ]);
  expect(turns).toBeGreaterThan(3);
  // A new script counts from the start again. If `seen` were shared, the count would be 160 here.
  expect(ask(40).answers).toEqual([[0, 40]]);
});

test("of endless output the end is kept", () => {
  // That makes about 289,000 characters. Past 200,000 the buffer is cut to its last 100,000, so
  // this covers the cut as well as the limit on lines.
  const script = new RunningScript("def decide(ctx):\n    for i in range(50000): log(i)\n", 10);
  script.ask("decide", "[0]");
  expect(script.takeLines().slice(-2)).toEqual(["49998", "49999"]);
});
