/*
 * Follows a hook's Python code without running it, and finds for which prices and minutes it
 * returns what. `follow` takes the statements one by one, `branch` splits the way at an `if`,
 * `evaluate` turns expressions into a `Value`, and `answer` notes what is returned with its reach.
 * They share `names`, the variables as known at this point, so `branch` has to put them back after
 * each body. What can't be read becomes `unclear` rather than a guess, while `other` leaves both
 * ways open.
 */
import type { SyntaxNode } from "@lezer/common";
import { parser } from "@lezer/python";
import { anywhere, both, type Condition, compareFigure, type Limits, meet, not, type Reach } from "./limits";

/** Says nothing of prices and minutes, so the conditions on it are left out. */
const other = Symbol("other");
/** May depend on them, in a way that isn't read here. */
const unclear = Symbol("unclear");

/** A price or the minutes left */
export class Figure {
  constructor(
    readonly name: keyof Limits,
    /** What the code has in place of 1¢ or of a minute */
    readonly scale: number,
  ) {}
}

/**
 * Known values stand for themselves. A `Figure` is a price or time whose amount is open, a
 * `Condition` tells where a test holds and where it doesn't, and a `Map` is a dict by its keys.
 */
type Value =
  string | number | boolean | null | typeof other | typeof unclear | Figure | Condition | Map<string, Value>;

/** What a hook returns, and where its code gets there */
export interface Answer {
  value: Value;
  reach: Reach;
}

/**
 * For swapped sides: `0.4 > ask` is read as `ask < 0.4`. It also serves as the list of comparisons
 * that can limit a figure.
 */
const mirrored: Partial<Record<string, string>> = { "<": ">", "<=": ">=", ">": "<", ">=": "<=" };

/**
 * Operators missing here, such as `//`, are never worked out, even between two numbers.
 */
const arithmetic: Partial<Record<string, (a: number, b: number) => number>> = {
  "+": (a, b) => a + b,
  "-": (a, b) => a - b,
  "*": (a, b) => a * b,
  "/": (a, b) => a / b,
};

/** What comes out of these depends only on what goes in. */
const plainNames = ["abs", "int", "len", "math", "statistics", "datetime"];

/** Code that forks more often isn't followed to its end. */
const MAX_STEPS = 5000;

/**
 * Follows a hook's code to what it returns when called with `fields`, on every way that it may take. Where a condition
 * that is left out picks one of two values within an expression, `choice` does.
 */
export function readHook(
  code: string,
  hook: string,
  fields: Record<string, Value>,
  choice: number,
): Answer[] {
  // Without a definition of the hook this stays empty.
  const answers: Answer[] = [];
  let names = new Map<string, Value>(plainNames.map((name) => [name, other]));
  let steps = 0;
  const text = (node: SyntaxNode | null | undefined) => (node ? code.slice(node.from, node.to) : "");

  const script = partsOf(parser.parse(code).topNode);
  const isHook = (node: SyntaxNode) =>
    node.name === "FunctionDefinition" && text(node.getChild("VariableName")) === hook;
  // As in Python, the last definition of a name counts.
  const definition = script.findLast(isHook);
  // The statements outside the functions go first, so the hook can use the constants they set. The
  // record is set after them and so hides a variable of the same name.
  script.forEach(step);
  const record = text(definition?.getChild("ParamList")?.getChild("VariableName"));
  names.set(record, new Map(Object.entries(fields)));
  follow(partsOf(definition?.getChild("Body")), anywhere);
  return answers;

  /** Takes every way from these statements to a return. */
  function follow([node, ...rest]: readonly SyntaxNode[], reach: Reach): void {
    steps += 1;
    // Each call past the limit leaves an unclear answer, so the result can't pass for a complete
    // one.
    if (steps > MAX_STEPS) answers.push({ value: null, reach: "unclear" });
    if (!node || reach === "never" || steps > MAX_STEPS) return;
    const parts = partsOf(node);
    // A statement that `step` can't read, such as a loop, doesn't end the way: what follows is
    // still read, but its reach is unclear.
    if (node.name === "IfStatement") branch(parts, rest, reach);
    else if (node.name === "TryStatement") follow([...partsOf(parts[1]), ...rest], reach);
    else if (node.name === "ReturnStatement") answer(parts[1], reach);
    else follow(rest, step(node) ? reach : "unclear");
  }

  function branch(parts: readonly SyntaxNode[], rest: readonly SyntaxNode[], from: Reach): void {
    // What is left for the next test. If following a body added an answer, the part where its test
    // holds isn't taken away for what comes later.
    let reach = from;
    for (const [index, body] of parts.entries()) {
      if (body.name !== "Body") continue;
      // A body stands right after its test or after `else`, which counts as a test that is true.
      const test = parts[index - 1]?.name === "else" ? true : evaluate(parts[index - 1]);
      const { ifTrue, ifFalse } = conditionOf(test);
      // A copy, as the body may assign variables that the other ways must not see.
      const before = { names: new Map(names), answers: answers.length };
      // The statements after the `if` are followed along with each body, since they may depend on
      // what it assigned.
      follow([...partsOf(body), ...rest], meet(reach, ifTrue));
      names = before.names;
      // Past an order there is no need: the code may buy the same there once more.
      if (ifFalse === "never" || answers.length === before.answers) reach = meet(reach, ifFalse);
    }
    follow(rest, reach);
  }

  function answer(node: SyntaxNode | undefined, reach: Reach): void {
    // A bare `return` gives null, as Python's None. Its condition is "never" true, as no order
    // comes from it.
    const value = node ? evaluate(node) : null;
    const answered = meet(reach, conditionOf(value).ifTrue);
    if (answered !== "never") answers.push({ value, reach: answered });
  }

  /** Returns false for a statement that isn't read here. */
  function step(node: SyntaxNode): boolean {
    if (node.name === "AssignStatement") {
      const parts = partsOf(node);
      const equals = parts.findIndex(({ name }) => name === "AssignOp");
      const values = parts.slice(equals + 1).map(evaluate);
      // Commas are parts as well and stand at the same index on both sides, so `a, b = 1, 2` pairs
      // `a` with 1 and `b` with 2. The values are all read before the first change, so a swap
      // works. After `record["x"] = 1`, the whole of `record` is unclear.
      for (const [index, target] of parts.slice(0, equals).entries())
        change(target, target.name === "VariableName" ? values[index] : unclear);
    } else if (/^(Update|Expression)Statement$/.test(node.name)) {
      // Such as "score += 1" and "candidates.append(ask)"
      change(node, unclear);
    }
    // Names that don't start with a capital are tokens, such as the colon that opens a body.
    return /^(Assign|Update|Expression|Pass|Import|Scope)Statement$|^[^A-Z]/.test(node.name);
  }

  function change(target: SyntaxNode, value: Value | undefined): void {
    // The leading word is the variable concerned: `candidates` for `candidates.append(ask)`.
    const [name = ""] = /^\w*/.exec(text(target)) ?? [];
    names.set(name, value === undefined ? unclear : value);
  }

  function evaluate(node: SyntaxNode | null | undefined): Value {
    const parts = partsOf(node);
    const [first, second, third] = parts;
    switch (node?.name) {
      case "Number":
        return Number(text(node));
      case "Boolean":
        return text(node) === "True";
      case "None":
        return null;
      case "String":
        return text(node).slice(1, -1);
      case "FormatString": {
        // Only names that hold a text are filled in: with `side` as "up", `f"buy {side}"` is "buy
        // up". If a brace remains, the text isn't known.
        const filled = text(node).replace(/\{(\w+)\}/g, (field, name) => {
          const value = names.get(name);
          return typeof value === "string" ? value : field;
        });
        return filled.includes("{") ? unclear : filled.slice(2, -1);
      }
      case "VariableName": {
        const value = names.get(text(node));
        return value === undefined ? unclear : value;
      }
      case "NamedExpression":
        if (first) change(first, evaluate(third));
        return evaluate(first);
      case "ParenthesizedExpression":
        return evaluate(second);
      case "DictionaryExpression": {
        // The key stands before its colon and the value after it.
        const colons = [...parts.entries()].filter(([, { name }]) => name === ":");
        return new Map<string, Value>(
          colons.map(([at]) => [String(evaluate(parts[at - 1])), evaluate(parts[at + 1])]),
        );
      }
      case "MemberExpression":
      case "CallExpression":
        return look(parts);
      case "UnaryExpression":
        return text(first) === "not" && second ? negate(second) : blend(parts);
      case "BinaryExpression":
        return combine(parts);
      case "ConditionalExpression": {
        const { ifTrue, ifFalse } = conditionOf(evaluate(third));
        // The test depends on a price or the minutes, so neither value holds everywhere. A known
        // test has `anywhere` on one side, one that is left out has it on both.
        if (ifTrue !== anywhere && ifFalse !== anywhere) return unclear;
        // A known test decides by itself. For one that is left out, a `choice` of 0 takes the
        // first value and any other number the last.
        const isFirst = ifFalse === "never" || (ifTrue !== "never" && choice === 0);
        return evaluate(isFirst ? first : parts.at(-1));
      }
      default:
        // A token has no parts and so becomes `other`, which lets operators and brackets pass
        // through `blend` without effect. The same goes for a node that is absent.
        return blend(parts);
    }
  }

  /** Reads record[key], record.get(key) and calls. */
  function look(parts: readonly SyntaxNode[]): Value {
    const [first, second] = parts;
    // The first part is the opening bracket.
    const [, argument] = partsOf(second);
    // Rounding is passed over: `round(ask, 2)` is still the ask.
    if (/^(float|round)$/.test(text(first))) return evaluate(argument);
    const record = text(first).endsWith(".get") ? first?.firstChild : second?.name === "Subscript" && first;
    const entries = record && evaluate(record);
    if (!(entries instanceof Map)) return blend(parts);
    const key = evaluate(argument);
    // A field that `fields` doesn't list says nothing of prices, so conditions on it are left out.
    if (typeof key === "string") return entries.get(key) ?? other;
    // With a key that isn't known, the result might be any entry, and so a price if there is one
    // among them.
    return isPlain(key) && [...entries.values()].every(isPlain) ? other : unclear;
  }

  /** The parser takes "not a or b" for "not (a or b)". */
  function negate(node: SyntaxNode): Value {
    const [first, operator, last] = partsOf(node);
    // In parentheses the operand would be another kind of node, so `not (a or b)` is negated as a
    // whole here.
    if (node.name !== "BinaryExpression" || !first || !/^(and|or)$/.test(text(operator)))
      return leaveOut(not(conditionOf(evaluate(node))));
    // In `x and not a or b`, Python takes `x and not a` together first. From within the `not`,
    // that can't be put right, so it stays unclear.
    const isWithinAnd = node.parent?.prevSibling?.name === "and" && text(operator) === "or";
    return isWithinAnd ? unclear : join(negate(first), text(operator), evaluate(last));
  }

  function combine(parts: readonly SyntaxNode[]): Value {
    const [first] = parts;
    const left = evaluate(first);
    const right = evaluate(parts.at(-1));
    const operator = parts.slice(1, -1).map(text).join(" ");
    if (/^(and|or)$/.test(operator)) return join(left, operator, right);
    if (/^[-+*/]/.test(operator)) return calculate(left, operator, right);
    // The parser nests a chain to the left, so the first part is itself a comparison, and its last
    // child is the middle value.
    if (first?.name !== "BinaryExpression" || !first.getChild("CompareOp"))
      return compare(left, operator, right);
    // "a < b < c" is "a < b and b < c".
    return join(left, "and", compare(evaluate(first.lastChild), operator, right));
  }

  function blend(parts: readonly SyntaxNode[]): Value {
    // A figure, a condition or a dict among the parts makes the result unclear: `int(ask)` may
    // still depend on the price.
    return parts.map(evaluate).every(isPlain) ? other : unclear;
  }
}

function join(left: Value, operator: string, right: Value): Value {
  const [a, b] = [conditionOf(left), conditionOf(right)];
  // For "or" it uses that `a or b` fails just where both fail.
  if (operator === "and") return leaveOut(both(a, b));
  // "ask or 0" is the ask.
  return left instanceof Figure ? left : leaveOut(not(both(not(a), not(b))));
}

function compare(left: Value, operator: string, right: Value): Value {
  if (left instanceof Figure) {
    // A figure counts as present: `ask is None` is false and `ask is not None` is true.
    if (right === null) return /not|!=/.test(operator);
    if (typeof right !== "number" || !mirrored[operator]) return unclear;
    // The bound is brought to cents or minutes: with a scale of 0.01, `ask < 0.4` compares with
    // 40. Rounding to four places removes errors of floating point: 0.3 / 0.1 is
    // 2.9999999999999996 and becomes 3.
    return compareFigure(left.name, operator, Math.round((right / left.scale) * 1e4) / 1e4);
  }
  if (right instanceof Figure) return compare(right, mirrored[operator] ?? operator, left);
  if (!isPlain(left) || !isPlain(right)) return unclear;
  if (left === other || right === other) return other;
  if (/^(==|is)$/.test(operator)) return left === right;
  // Of two known values only equality is decided; for other operators both ways stay open.
  return /^(!=|is not)$/.test(operator) ? left !== right : other;
}

/** Prices and minutes only change their unit; with another figure in it, the result is no price any more. */
function calculate(left: Value, operator: string, right: Value): Value {
  if (operator === "+" && typeof left === "string" && typeof right === "string") return left + right;
  const work = arithmetic[operator];
  // With a scale of 0.01, `ask * 100` gets a scale of 1. `ask - 0.01` isn't followed and ends as
  // unclear.
  if (work && typeof right === "number") {
    if (typeof left === "number") return work(left, right);
    if (left instanceof Figure && /[*/]/.test(operator))
      return new Figure(left.name, work(left.scale, right));
  }
  const isMixed = operator !== "+" && (left === other || right === other);
  return isMixed || (isPlain(left) && isPlain(right)) ? other : unclear;
}

function isPlain(value: Value): boolean {
  // null comes first, as its `typeof` is "object", too.
  return value === null || (typeof value !== "object" && value !== unclear);
}

function conditionOf(value: Value): Condition {
  // The two symbols have to be sorted out first: JavaScript takes them as true, so they would pass
  // for known values below.
  if (value === unclear) return { ifTrue: "unclear", ifFalse: "unclear" };
  if (value === other) return { ifTrue: anywhere, ifFalse: anywhere };
  if (typeof value === "object" && value && "ifTrue" in value) return value;
  return value ? { ifTrue: anywhere, ifFalse: "never" } : { ifTrue: "never", ifFalse: anywhere };
}

function leaveOut(condition: Condition): Value {
  // A condition that is open both ways says nothing. As `other` it counts as plain again, so what
  // is built on it doesn't become unclear.
  return condition.ifTrue === anywhere && condition.ifFalse === anywhere ? other : condition;
}

/**
 * Comments are left out because the callers find parts by their position, such as a test right
 * before its body. An absent node has no parts.
 */
function partsOf(node: SyntaxNode | null | undefined): SyntaxNode[] {
  const parts: SyntaxNode[] = [];
  for (let part = node?.firstChild; part; part = part.nextSibling)
    if (part.name !== "Comment") parts.push(part);
  return parts;
}
