/*
 * Finds the first syntax error in Python code and words it for the person who wrote it. The parser
 * doesn't stop at errors but marks them in its tree, which is walked in the order of the text
 * until something is found. For a marked error, the message follows from the text around it and
 * from the node that it sits in. Positions are offsets into the code until lineAt turns the one
 * that counts into a line.
 */
import type { SyntaxNode } from "@lezer/common";
import { parsePython } from "./parsePython";

interface PythonProblem {
  /** From 1 */
  line: number;
  message: string;
}

interface Finding {
  at: number;
  message: string;
}

/**
 * The keys double as node names, since the tree names a bracket by its own character.
 */
const closers: Partial<Record<string, string>> = { "(": ")", "[": "]", "{": "}" };

const blockOpeners = /^(If|While|For|With|Try|Match)Statement$|Definition$/;

/** The first thing that keeps the code from being Python, or null. Later errors mostly follow from it. */
export function findSyntaxProblem(code: string): PythonProblem | null {
  const findings: Finding[] = [];
  parsePython(code).iterate({
    enter({ type, name, from, to, node }) {
      // Returning false only skips the children of a node. Its siblings are still visited, so this
      // test has to come first each time.
      if (findings.length > 0) return false;
      if (type.isError) findings.push(explainError(code, node));
      else if (name === "PrintStatement") findings.push({ at: from, message: "print needs brackets" });
      else if (/^(Format)?String$/.test(name) && !isClosed(code.slice(from, to))) {
        findings.push({ at: from, message: "this text in quotes has no end" });
      } else if (node.parent?.name === "Script" && name !== "Comment" && isIndented(code, from)) {
        // Statements at the top level have to start in the first column. Comments may stand
        // anywhere, and a statement after a semicolon has more than blanks before it, so neither
        // is reported.
        findings.push({ at: from, message: "the indentation doesn't fit the lines above" });
      }
      return true;
    },
  });
  const [first] = findings;
  return first ? { line: lineAt(code, first.at), message: first.message } : null;
}

export function lineAt(code: string, position: number): number {
  return code.slice(0, position).split("\n").length;
}

function explainError(code: string, error: SyntaxNode): Finding {
  // An open bracket is looked for first, because it makes sound code after it look wrong. In "x =
  // max(1, 2" followed by a return, the bracket's line is named and not the next one.
  const opener = findUnclosed(error);
  if (opener) return { at: opener.from, message: `"${opener.name}" is never closed` };
  const endOfLast = code.slice(0, error.from).trimEnd().length;
  const gap = /^\s*/.exec(code.slice(endOfLast))?.[0] ?? "";
  const next = /^\S+/.exec(code.slice(endOfLast + gap.length))?.[0];
  const isNextLine = gap.includes("\n") || next === undefined;
  const nextAt = endOfLast + gap.length;
  if (error.parent?.name !== "Body") {
    if (!isNextLine) return { at: nextAt, message: `"${next}" doesn't belong here` };
    const opensBlock = error.parent && blockOpeners.test(error.parent.name);
    return {
      at: endOfLast,
      message: opensBlock ? '":" is missing' : "something is missing at the end of the line",
    };
  }
  if (!isNextLine || error.to > error.from) return { at: nextAt, message: `"${next}" doesn't belong here` };
  // Within a Body, the node before the error tells what is missing: with none there is no colon,
  // and right after the colon there is no block. Both are reported on the header's line, a misfit
  // further down on its own.
  const before = error.prevSibling?.name;
  if (before === undefined) return { at: endOfLast, message: '":" is missing' };
  if (before === ":") return { at: endOfLast, message: "an indented block has to follow" };
  return { at: nextAt, message: "the indentation doesn't fit the lines above" };
}

/** The bracket around the error that has no partner. */
function findUnclosed(error: SyntaxNode): SyntaxNode | null {
  for (let node = error.parent; node; node = node.parent) {
    for (let child = node.firstChild; child; child = child.nextSibling) {
      const closer = closers[child.name];
      if (closer && !node.getChild(closer)) return child;
    }
  }
  return null;
}

function isClosed(literal: string): boolean {
  // Three quotes are tried before one, or a text in triple quotes would be taken for one in single
  // quotes. The opening is then cut off, so that a lone quote doesn't count as its own end.
  const [, quote = ""] = /^[a-z]*("""|'''|"|')/i.exec(literal) ?? [];
  const body = literal.slice(literal.indexOf(quote) + quote.length);
  return body.endsWith(quote);
}

function isIndented(code: string, position: number): boolean {
  const lineStart = code.lastIndexOf("\n", position - 1) + 1;
  return position > lineStart && code.slice(lineStart, position).trim() === "";
}
