import { createContext } from "react";
import type { CinemaShot } from "./camera/cameraShot";

/** Where a view draws while a trailer plays. */
export interface TrailerTarget {
  canvas: HTMLCanvasElement;
  w: number;
  h: number;
  /** Null before the first shot. */
  shot: CinemaShot | null;
  /** Raised by one at every shot. */
  shotKey: number;
}

export const TrailerTargetContext = createContext<TrailerTarget | null>(null);
