import { Fragment } from "react";

interface DisplacedSourceProps {
  /** The picture to bend. */
  source: string;
  /** The displacement map to bend it by. */
  map: string;
  /** One scale for all colors, or one each for red, green and blue. */
  scales: readonly number[];
  result: string;
}

/** Each matrix keeps one color channel and alpha. */
const CHANNELS = [
  { name: "red", matrix: "1 0 0 0 0  0 0 0 0 0  0 0 0 0 0  0 0 0 1 0" },
  { name: "green", matrix: "0 0 0 0 0  0 1 0 0 0  0 0 0 0 0  0 0 0 1 0" },
  { name: "blue", matrix: "0 0 0 0 0  0 0 0 0 0  0 0 1 0 0  0 0 0 1 0" },
];

/** Filter primitives that displace an image; three scales split its colors. */
export function DisplacedSource({ source, map, scales, result }: DisplacedSourceProps) {
  const displacement = { in: source, in2: map, xChannelSelector: "R", yChannelSelector: "G" } as const;
  if (scales.length === 1) {
    return <feDisplacementMap {...displacement} scale={scales[0]} result={result} data-lens-box="" />;
  }
  return (
    <>
      {CHANNELS.map(({ name, matrix }, index) => (
        <Fragment key={name}>
          <feDisplacementMap
            {...displacement}
            scale={scales[index]}
            result={`bent-${name}`}
            data-lens-box=""
          />
          <feColorMatrix in={`bent-${name}`} values={matrix} result={name} />
        </Fragment>
      ))}
      <feComposite in="red" in2="green" operator="arithmetic" k2={1} k3={1} result="red-green" />
      <feComposite in="red-green" in2="blue" operator="arithmetic" k2={1} k3={1} result={result} />
    </>
  );
}
