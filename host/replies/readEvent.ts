import type { EngineEvents } from "#model/engine/events";
import type { EngineEventName } from "#model/engine/protocol";
import { account, signal } from "./replyShapes";
import { reportFault } from "./reportFault";
import {
  anything,
  conform,
  isFilledRecord,
  key,
  record,
  required,
  rows,
  type Shape,
  type ShapeOf,
  texts,
  Unreadable,
} from "./shape";

const configPatch = record({ patch: required(anything) });

/** An event that is `required` is nothing without its data; the others also count by their name alone. */
const eventShapes: { [Name in EngineEventName]: ShapeOf<EngineEvents[Name]> } = {
  "backend:ready": anything,
  "backend:authChanged": record(),
  "remote:configPatch": configPatch,
  "mcp:configPatch": configPatch,
  "script:configPatch": configPatch,
  "account:update": required(account),
  "position:new": record({ id: key }),
  "position:update": record({ id: key }),
  "signal:new": record(signal),
  "signal:batch": record({ signals: required(rows(signal)) }),
  "credentials:changed": anything,
  "data:reset": anything,
  "crypto15m:autoOff": record(),
  "script:status": record({ id: key }),
  "script:log": record({ id: key, lines: texts }),
  "mcp:order": required(record()),
  "mcp:toolCall": required(record()),
  "terminal:standing": record(),
};

/** The event's data as host and pages may rely on it; null for an event that is to be dropped. */
export function readEvent(name: EngineEventName, data: unknown): { data: unknown } | null {
  const shape: Shape = eventShapes[name];
  if (shape.kind === "anything") return { data };
  const lostRows: string[] = [];
  const isEmpty = !isFilledRecord(data);
  const result =
    isEmpty && shape.whenMissing === "fail"
      ? new Unreadable("no data")
      : conform(isEmpty ? {} : data, shape, { isRefusal: false, lostRows });
  const problem = result instanceof Unreadable ? result.problem : lostRows[0];
  if (problem) reportFault(`the data of the event ${name} (${problem})`);
  return result instanceof Unreadable ? null : { data: result };
}
