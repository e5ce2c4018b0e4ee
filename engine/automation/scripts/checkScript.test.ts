/*
 * Pins down what the script check and the audit say about Python code: the wording and line of
 * syntax errors, the warnings, and the severity of risky calls. The first tests go through
 * checkScript with the default config, the last table calls auditScript directly. Scripts that the
 * engine itself offers are checked too, so an edit to one of them can fail here.
 */
import { expect, test } from "vitest";
import { defaultConfig } from "#model/config/appConfig";
import { scriptTemplate } from "#model/scripts/scriptTemplate";
import { auditScript } from "./auditScript";
import { checkScript } from "./checkScript";
import { exampleScripts } from "./describeApi";
import { edgePresets } from "./edgePresets";

const check = (code: string) => checkScript({ config: defaultConfig, now: Date.now }, code);
const inHook = (lines: string) => `def decide(ctx):\n${lines.replace(/^/gm, "    ")}\n`;

test.each<[what: string, code: string, error: string]>([
  ["a colon after def", "def decide(ctx)\n    return None\n", 'line 1: ":" is missing'],
  ["a colon after if", inHook("if ctx\n    return None"), 'line 2: ":" is missing'],
  ["an open bracket", inHook("x = max(1, 2\nreturn x"), 'line 2: "(" is never closed'],
  ["a bracket too many", inHook("return 1)"), 'line 2: ")" doesn\'t belong here'],
  ["an open quote", inHook('x = "up\nreturn x'), "line 2: this text in quotes has no end"],
  ["a missing block", "def decide(ctx):\nreturn None\n", "line 1: an indented block has to follow"],
  ["a line too far right", inHook("x = 1\n    y = 2"), "line 3: the indentation doesn't fit the lines above"],
  [
    "a line between two depths",
    inHook("if ctx:\n    x = 1\n  y = 2"),
    "line 4: the indentation doesn't fit the lines above",
  ],
  ["an unfinished sum", inHook("x = 1 +\nreturn x"), "line 2: something is missing at the end of the line"],
  ["a misspelt word", inHook("retrun None"), 'line 2: "None" doesn\'t belong here'],
  ["prose", "Here is your script: it buys late.\n", 'line 1: "script:" doesn\'t belong here'],
  ["no hook", "def decides(ctx):\n    return None\n", "decide(ctx) is missing"],
  ["only a listening hook", "def on_start(state):\n    pass\n", "decide(ctx) is missing"],
  ["a hook without its parameter", "x = 1\ndef decide():\n    return None\n", "line 2: write decide(ctx)"],
])("finds %s", (_, code, error) => {
  const { ok, errors } = check(code);
  // The list must hold exactly one error, so a follow-up error from the same mistake fails the
  // test. The text itself need only contain the expected part.
  expect({ ok, errors }).toEqual({ ok: false, errors: [expect.stringContaining(error)] });
});

test("code that would take minutes to check is refused, and read only once", () => {
  const tangled = ") ]".repeat(300_000);
  const errors = ["the code is too long or too tangled to be checked"];
  expect(check(tangled)).toMatchObject({ ok: false, errors, audit: null });
  // The clock starts after a first check of the same 900,000 characters, so the limit of 100 ms
  // holds for the repeat alone.
  const startedAt = performance.now();
  check(tangled);
  expect(performance.now() - startedAt).toBeLessThan(100);
  // Balanced, but nested 100,000 deep: this has to come back as a failed check, not as an
  // exception.
  expect(check(`x = ${"[".repeat(100_000)}${"]".repeat(100_000)}`).ok).toBe(false);
});

test("warns of keys that no hook gets and of code that blocks", () => {
  const code = inHook('time.sleep(1)\nreturn ctx["upAks"] or ctx.get("upAsk") or ctx["portfolio"]');
  expect(check(code).warnings).toEqual([
    'line 3: ctx has no "upAks"',
    expect.stringMatching(/^line 2: .*hold a hook up/),
  ]);
});

test("what the engine offers to copy is sound and harmless", () => {
  for (const { code } of [{ code: scriptTemplate }, ...exampleScripts, ...edgePresets]) {
    // An empty array matches only an empty one here, so even a finding of severity info fails a
    // script.
    expect(check(code)).toMatchObject({
      ok: true,
      errors: [],
      warnings: [],
      audit: { findings: [] },
    });
  }
  for (const { code } of edgePresets) {
    expect(code).toMatch(/^BANKROLL_USD = [\d.]+$/m);
    expect(code).toMatch(/^RISK = "medium"$/m);
  }
});

// A null severity means no finding at all. Python folds full-width letters in names to plain ones,
// so that spelling of eval has to be found as well. A full-width quote inside a text must not
// count as a real one, or the import behind it would be missed.
test.each<[code: string, severity: string | null, category?: string]>([
  ["import math", null],
  ["import json, urllib.request", "critical", "network"],
  ["from requests import get", "critical", "network"],
  ["import subprocess as s", "critical", "process"],
  ["os.system('ls')", "critical", "process"],
  ["key = os.environ['X']", "critical", "credentials"],
  ["x = 'private_key'", "critical", "credentials"],
  ["# never store a private key", null],
  ["import \\\n  subprocess", "critical", "process"],
  ["exec(text)", "critical", "dynamic execution"],
  ["run = ｅｖａｌ", "critical", "dynamic execution"],
  ['mark = "＂"; import subprocess', "critical", "process"],
  ["__builtins__['ev' + 'al']", "critical", "obfuscation"],
  ["import base64", "critical", "obfuscation"],
  ["().__class__.__bases__", "critical", "obfuscation"],
  ["().__class__.__base__.__subclasses__()", "critical", "obfuscation"],
  ["pattern = '{0.__class__}'", "critical", "obfuscation"],
  ["(x for x in y).gi_frame.f_back", "critical", "obfuscation"],
  ["open('notes.txt')", "warning", "files"],
  ["import numpy as np", "info", "packages"],
])("audits %s as %s", (code, severity, category) => {
  const { ok, findings, critical } = auditScript(`x = 1\n${code}\n`);
  expect(findings[0] ?? null).toEqual(severity && expect.objectContaining({ severity, category, line: 2 }));
  // Only critical findings turn ok to false. The row with __subclasses__ has three telling names
  // in one expression and still counts as one finding.
  expect({ ok, critical }).toEqual(
    severity === "critical" ? { ok: false, critical: 1 } : { ok: true, critical: 0 },
  );
});
