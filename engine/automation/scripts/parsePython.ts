import { parser } from "@lezer/python";
import { rememberLast } from "../../world/rememberLast";

export const parsePython = rememberLast((code: string) => parser.parse(code));
