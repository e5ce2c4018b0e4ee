import { parser } from "@lezer/python";
import { rememberLast } from "../../world/rememberLast";

/** The parser knows `.5`, but not `5.`, so it reads one as the other. */
export const parsePython = rememberLast((code: string) =>
  parser.parse(code.replace(/(?<![\w.])(\d+)\.(?![\w.])/g, ".$1")),
);
