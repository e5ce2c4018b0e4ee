interface MapSourceProps {
  href?: string;
  width?: number;
  height?: number;
  axisMatrix?: string;
}

/** One transparent pixel. */
const NO_IMAGE = "data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";

/**
 * The displacement map as "map" and, with an axis matrix, as "scaled-map". Where its image is missing it
 * reads neutral grey, which leaves the picture as it is.
 */
export function MapSource({ href = NO_IMAGE, width, height, axisMatrix }: MapSourceProps) {
  return (
    <>
      <feFlood floodColor="rgb(128, 128, 128)" result="neutral" />
      <feImage
        href={href}
        x={width && 0}
        y={height && 0}
        width={width}
        height={height}
        preserveAspectRatio="none"
        result="image"
        data-lens-box=""
        data-lens-image="map"
      />
      <feComposite in="image" in2="neutral" operator="over" result="map" />
      {axisMatrix && <feColorMatrix in="map" values={axisMatrix} result="scaled-map" />}
    </>
  );
}
