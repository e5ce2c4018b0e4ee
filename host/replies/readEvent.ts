import type { EngineEvents } from "#model/engine/events";
import type { EngineEventName } from "#model/engine/protocol";
import { account, signal } from "./replyShapes";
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

/** An event that is `required` is nothing without its data; the others also count by their name alone. */
const eventShapes: { [Name in EngineEventName]: ShapeOf<EngineEvents[Name]> } = {
  "backend:ready": anything,
  "backend:authChanged": record(),
  "remote:configPatch": record({ patch: anything }),
  "mcp:configPatch": record({ patch: anything }),
  "script:configPatch": record({ patch: anything }),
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
  if (!isFilledRecord(data) && shape.whenMissing === "fail") return null;
  const result = conform(isFilledRecord(data) ? data : {}, shape);
  return result instanceof Unreadable ? null : { data: result };
}
