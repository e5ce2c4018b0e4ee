/*
 * Finds the hooks in a script: functions at the top level of its syntax tree, decorated or not,
 * whose name is in `scriptHooks`. `getChildren` looks at direct children, so functions within
 * classes or other functions don't count.
 */
import { lineAt } from "./findSyntaxProblem";
import { parsePython } from "./parsePython";
import { scriptHooks } from "./scriptHooks";

export interface HookDefinition {
  name: string;
  line: number;
  /** Without `state`, which any of them may take as its last one */
  params: string[];
  takesState: boolean;
}

/** The hooks that the code defines by name */
export function listHooks(code: string): HookDefinition[] {
  const read = ({ from, to }: { from: number; to: number }) => code.slice(from, to);
  const { topNode } = parsePython(code);
  const decorated = topNode.getChildren("DecoratedStatement");
  // Plain definitions come before decorated ones, whatever their lines.
  const definitions = [topNode, ...decorated].flatMap((node) => node.getChildren("FunctionDefinition"));
  return definitions.flatMap((node) => {
    const [name = ""] = node.getChildren("VariableName").map(read);
    const names = node.getChild("ParamList")?.getChildren("VariableName").map(read) ?? [];
    // For `(ctx, state)`, `params` becomes `["ctx"]`.
    const takesState = names.at(-1) === "state";
    const params = takesState ? names.slice(0, -1) : names;
    return scriptHooks.some((hook) => hook.name === name)
      ? [{ name, line: lineAt(code, node.from), params, takesState }]
      : [];
  });
}
