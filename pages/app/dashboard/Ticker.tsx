/** Some tickers are as long as a title, so they are truncated too. */
export function Ticker({ text }: { text: string }) {
  return (
    <span className="tavrek-num tavrek-muted tavrek-ticker is-wide-only" title={text}>
      {text}
    </span>
  );
}
