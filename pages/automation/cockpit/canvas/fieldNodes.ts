import type { CryptoSeries } from "#model/engine/crypto";
import { asText } from "#model/values/asText";
import { centerOf, hudColors, type Point, type Size } from "./hudCanvas";

export type FieldKind = "asset" | "whale" | "mom";

export interface FieldNode extends Point {
  kind: FieldKind;
  label: string;
  /** Absent for the scanners, and for the placeholders that stand in until there is a snapshot. */
  a?: CryptoSeries;
  /** Its angle on the ellipse, in radians */
  ang: number;
}

export const kindColors: Record<FieldKind, string> = {
  asset: hudColors.primary,
  whale: hudColors.warn,
  mom: hudColors.lightSky,
};

const MAX_ASSET_NODES = 7;

/** The assets and the two scanners on an ellipse, clockwise from the top. */
export function layOutNodes(assets: CryptoSeries[], size: Size): FieldNode[] {
  const shown =
    assets.length > 0 ? assets.slice(0, MAX_ASSET_NODES) : Array.from<undefined>({ length: MAX_ASSET_NODES });
  const nodes: Pick<FieldNode, "kind" | "label" | "a">[] = [
    ...shown.map((a) => ({ kind: "asset" as const, label: asText(a?.asset) || "·", a })),
    { kind: "whale", label: "WHALE" },
    { kind: "mom", label: "MOMENTUM" },
  ];
  const center = centerOf(size);
  const span = Math.min(size.width, size.height);
  return nodes.map((node, index) => {
    const ang = -Math.PI / 2 + (2 * Math.PI * index) / nodes.length;
    return {
      ...node,
      ang,
      x: center.x + Math.cos(ang) * 0.34 * span,
      y: center.y + Math.sin(ang) * 0.31 * span,
    };
  });
}
