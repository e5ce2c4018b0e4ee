import type { AutomationMethods } from "../../model/engine/automation";
import type { MethodTable } from "./methodTable";

export const automationMethods: Partial<MethodTable<keyof AutomationMethods>> = {};
