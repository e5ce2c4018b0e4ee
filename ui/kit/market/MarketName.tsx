import "./marketName.css";

/** Such as "Bitcoin Up or Down - December 27, 10:45PM-11:00PM ET", from the day on. */
const MOMENT_AT_END = /^(.+ -.*?) (\d.*)$/;

/** A market's name, cut where it lacks room. Day and time stay: they alone tell the markets of a series apart. */
export function MarketName({ name }: { name: string }) {
  const [, series, moment] = MOMENT_AT_END.exec(name) ?? [];
  if (!series) return name;
  return (
    <span className="tavrek-market-name">
      <span>{series}</span> <span>{moment}</span>
    </span>
  );
}
