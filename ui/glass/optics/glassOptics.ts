/** How a glass surface bends, blurs and lights the picture behind it. */
export interface GlassOptics {
  /** Edge of the square displacement map in pixels; even. */
  mapSize?: number;
  /** Points outside the rounded rectangle stay where they are. */
  clipToShape?: boolean;
  /** The displacement fades in across the bevel instead of covering the whole lens. */
  softEdge?: boolean;
  /** Displacement as a fraction of the surface's mean side. */
  strength?: number;
  /** Replaces `strength` on one axis. */
  scaleX?: number;
  scaleY?: number;
  /** Width of the bevel as a fraction of the smaller half-size. */
  depth?: number;
  /** Sag of a curved bevel as a fraction of the smaller half-size; 0 is a straight ramp. */
  curvature?: number;
  /** 0 to 1: turns the displacement toward the normal of the nearest straight edge. */
  splay?: number;
  /** How much further red is displaced than blue. */
  dispersion?: number;
  /** Strength of a ridge of extra displacement just inside the rim. */
  bend?: number;
  /** Width of that ridge as a fraction of the smaller half-size. */
  bendWidth?: number;
  /** Blur in px. */
  frost?: number;
  /** Saturation of the backdrop; 1 leaves it as it is. */
  saturate?: number;
  /** A veil over the glass: white above 0, black below, with this opacity. */
  brightness?: number;
  /** Gain of the light on the rim. */
  specular?: number;
  /** Where that light comes from, in degrees. */
  sheenAngle?: number;
  /** The sheen darkens instead of brightening, for light backgrounds. */
  sheenDark?: boolean;
  sheen?: number;
  /** In px. */
  sheenWidth?: number;
  sheenFalloff?: number;
  glow?: number;
  /** Reach of the glow as a fraction of the smaller half-size. */
  glowSpread?: number;
  glowFalloff?: number;
  /** Lists of box shadows on the two layers that follow a lens. */
  edgeShadow?: string;
  edgeInsetShadow?: string;
  restEdgeShadow?: string;
  restEdgeInsetShadow?: string;
}

type DefaultedOptic = Exclude<
  keyof GlassOptics,
  | "scaleX"
  | "scaleY"
  | "saturate"
  | "edgeShadow"
  | "edgeInsetShadow"
  | "restEdgeShadow"
  | "restEdgeInsetShadow"
>;

/** Optics whose defaults are filled in. */
export type ResolvedOptics = GlassOptics & Required<Pick<GlassOptics, DefaultedOptic>>;

export const lensDefaults: ResolvedOptics = {
  mapSize: 512,
  clipToShape: true,
  softEdge: true,
  strength: 0.06,
  depth: 0.65,
  curvature: 0.6,
  splay: 0,
  dispersion: 0.5,
  bend: 0,
  bendWidth: 0.16,
  frost: 0.5,
  brightness: 0.1,
  specular: 1,
  sheenAngle: 45,
  sheenDark: false,
  sheen: 0.3,
  sheenWidth: 3,
  sheenFalloff: 1.5,
  glow: 0.12,
  glowSpread: 1,
  glowFalloff: 0.5,
};
