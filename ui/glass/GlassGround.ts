import { createContext } from "react";

/**
 * Whether something lies behind that live glass would change. On a page nothing does, and a page has many
 * buttons, each of which would work out a filter for nothing.
 */
export const GlassGround = createContext(true);
