interface LitSourceProps {
  source: string;
  /** The displacement map whose blue channel holds the light; 0.5 is none. */
  map: string;
  specular: number;
  /** For light backgrounds: the highlight darkens instead. */
  isDark?: boolean;
  result: string;
}

const NEUTRAL = 128 / 255;

/** Adds the light of the rim to a picture. */
export function LitSource({ source, map, specular, isDark = false, result }: LitSourceProps) {
  if (isDark) {
    const shade = `0 0 ${-specular} 0 ${1 + NEUTRAL * specular}`;
    return (
      <>
        <feColorMatrix in={map} values={`${shade}  ${shade}  ${shade}  0 0 0 0 1`} result="shade" />
        <feBlend in="shade" in2={source} mode="multiply" result={result} />
      </>
    );
  }
  const light = `0 0 0 0 1  0 0 0 0 1  0 0 0 0 1  0 0 1 0 ${-NEUTRAL}`;
  return (
    <>
      <feColorMatrix in={map} values={light} result="light" />
      <feComposite in="light" in2={source} operator="arithmetic" k2={specular} k3={1} result={result} />
    </>
  );
}
