/*
 * Checks the text of a Python script for risky abilities without running it. The code is parsed
 * into a tree, and each import, call, name and string becomes a short line of text, which is
 * tested against a list of patterns. Matches turn into findings with a line number, and a single
 * critical one is enough to make the audit fail. The patterns depend on the exact form of those
 * lines, so the two must change together.
 */
import type { ScriptAudit, ScriptFinding, ScriptFindingSeverity } from "#model/engine/scripts";
import { lineAt } from "./findSyntaxProblem";
import { parsePython } from "./parsePython";

/**
 * The first match wins, so the stricter patterns stand first in the list.
 */
type Concern = [pattern: RegExp, severity: ScriptFindingSeverity, category: string, message: string];

/** Tested against what the code imports ("import x"), calls ("call x.y"), names ("name x.y") and quotes ("text …"). */
const concerns: Concern[] = [
  [
    /^import (socket|ssl|requests|urllib\w*|http|aiohttp|httpx|websockets?|ftplib|smtplib|paramiko)\b/,
    "critical",
    "network",
    "Can talk to the internet, so it could send away what it reads.",
  ],
  [
    /^import (subprocess|multiprocessing|ctypes|cffi|pty)\b|^call os\.(system|popen|exec\w*|spawn\w*|fork)$/,
    "critical",
    "process",
    "Can start other programs.",
  ],
  [
    /^(call|name) os\.(environ|getenv)\b|^import (keyring|getpass)\b/,
    "critical",
    "credentials",
    "Reads the environment, where keys and passwords can lie.",
  ],
  [
    /^text .*(private.?key|mnemonic|seed.?phrase|passphrase|api.?secret)/i,
    "critical",
    "credentials",
    "Names a wallet key or another secret.",
  ],
  [
    /^(call|name) (eval|exec|compile|__import__)$|^import (importlib|runpy|marshal|pickle|code)\b/,
    "critical",
    "dynamic execution",
    "Runs code that can't be read here.",
  ],
  [
    /^import (base64|binascii|codecs|zlib|bz2|lzma)\b|^call bytes\.fromhex$/,
    "critical",
    "obfuscation",
    "Unpacks hidden text. A strategy has no reason to hide anything.",
  ],
  [
    /^(call|name|text) .*(__(globals|builtins|subclasses|code|class|bases?|mro)__|\b(gi|tb|f)_(frame|back|globals)\b)/,
    "critical",
    "obfuscation",
    "Reaches into the interpreter itself.",
  ],
  [
    /^call open$|^import (pathlib|shutil|tempfile|glob|sqlite3|io)\b/,
    "warning",
    "files",
    "Reads or writes files.",
  ],
  [/^import (os|sys)\b/, "warning", "system", "Has access to the operating system."],
  [
    /^call (getattr|setattr|globals|locals|vars)$/,
    "warning",
    "reflection",
    "Reaches names that the text doesn't show.",
  ],
  [
    /^import (threading|asyncio|concurrent)\b/,
    "warning",
    "background work",
    "Keeps working after a hook has returned.",
  ],
  [
    /^call time\.sleep$/,
    "warning",
    "blocking",
    "Holds up the engine; a hook that takes too long ends the script.",
  ],
  [
    /^import (numpy|pandas|scipy|sklearn|torch)\b/,
    "info",
    "packages",
    "Needs a package that may not be installed.",
  ],
];

/**
 * `at` is an offset into the code as written, from which the line number is worked out.
 */
interface Mention {
  at: number;
  text: string;
}

/** Lists what the code reaches beyond the figures that the engine hands it. */
export function auditScript(code: string): ScriptAudit {
  const findings = listMentions(code).flatMap(({ at, text }): ScriptFinding[] => {
    // Gives at most one finding per mention: `call os.system` is reported as "process" and not
    // tested any further.
    const concern = concerns.find(([pattern]) => pattern.test(text));
    return concern
      ? [{ severity: concern[1], line: lineAt(code, at), category: concern[2], message: concern[3] }]
      : [];
  });
  const critical = findings.filter(({ severity }) => severity === "critical");
  // Once something is critical, the summary and categories leave out the milder findings, while
  // `findings` keeps them all. A script that imports `requests` and calls `open` has the category
  // "network" alone, but two findings.
  const listed = critical.length > 0 ? critical : findings;
  const categories = [...new Set(listed.map(({ category }) => category))];
  // All three texts are built in advance; "other" makes sense only with findings, and is picked
  // only then.
  const summaries = {
    critical: `Read this code before you trust it: ${categories.join(", ")}.`,
    other: `Nothing critical. Worth a look: ${categories.join(", ")}.`,
    none: "Nothing found to warn of.",
  };
  return {
    ok: critical.length === 0,
    summary: summaries[critical.length > 0 ? "critical" : findings.length > 0 ? "other" : "none"],
    critical: critical.length,
    categories,
    findings,
  };
}

/**
 * Walks the tree from the top; nested parts get mentions of their own, so a call inside another
 * call's arguments is seen too.
 */
function listMentions(code: string): Mention[] {
  const mentions: Mention[] = [];
  // Python takes letters of another width or style for the plain ones, but no quotation marks.
  const read = ({ from, to }: { from: number; to: number }) => code.slice(from, to).normalize("NFKC");
  parsePython(code).iterate({
    enter({ name, from, node }) {
      const mention = (text: string) => mentions.push({ at: from, text });
      const source = read(node);
      // One statement can import several modules, and each gets its own mention. A backslash that
      // continues the line becomes a blank, or it would stick to the module's name.
      if (name === "ImportStatement")
        for (const module of listModules(source.replaceAll("\\", " "))) mention(`import ${module}`);
      if (name === "CallExpression") {
        // The first child is what is being called, without its arguments: `os.system("ls")`
        // becomes `call os.system`.
        const callee = node.firstChild;
        if (callee) mention(`call ${read(callee)}`);
      }
      // Only the longest form of a dotted name is mentioned: `os.environ.copy` gives one line, not
      // one more for `os.environ` and `os`. What a call calls has its line from the step above.
      const isPartOfName = node.parent?.name === "MemberExpression" || node.parent?.name === "CallExpression";
      if (["MemberExpression", "VariableName"].includes(name) && !isPartOfName) mention(`name ${source}`);
      if (name === "String" || name === "FormatString") mention(`text ${source}`);
    },
  });
  return mentions;
}

/**
 * `from a.b import c` gives `a.b`, and `import os.path as p, sys` gives `os.path` and `sys`.
 * Submodules keep their dots, as the import patterns match the first part up to a word boundary.
 */
function listModules(statement: string): string[] {
  const [, source] = /^from\s+([\w.]+)/.exec(statement) ?? [];
  if (source) return [source];
  return statement
    .replace(/^import\s+/, "")
    .split(",")
    .map((part) => part.trim().split(/\s/)[0] ?? "");
}
