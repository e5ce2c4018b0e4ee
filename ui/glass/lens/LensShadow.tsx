import { joinClasses } from "../joinClasses";

interface LensShadowProps {
  /** Lists of box shadows. */
  outer?: string;
  inner?: string;
  /** Shows while the lens lies still, not while it is lifted. */
  isAtRest?: boolean;
}

/** A layer that follows the lens and casts its shadows. */
export function LensShadow({ outer, inner, isAtRest }: LensShadowProps) {
  if (!outer && !inner) return null;
  // A comma within brackets belongs to a colour.
  const insets = inner?.split(/,(?![^(]*\))/).map((shadow) => `inset ${shadow.trim()}`) ?? [];
  const boxShadow = [outer, ...insets].filter(Boolean).join(", ");
  return (
    <span
      className={joinClasses("glass-lens-layer glass-lens-shadow", isAtRest && "is-at-rest")}
      style={{ boxShadow }}
    />
  );
}
