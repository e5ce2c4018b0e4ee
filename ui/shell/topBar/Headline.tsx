/*
 * Puts the trading headline beside the backend's status. A running backend reads "online" and gets
 * the wide-only class; other statuses appear by name in the warning style.
 */
import { useApp } from "../store/useApp";
import { type TradingSummary, tradingHeadline } from "./tradingSummary";

export function Headline({ trading }: { trading: TradingSummary }) {
  const status = useApp(({ backend }) => backend.status);
  const isRunning = status === "running";
  return (
    <div className="tavrek-headline">
      {tradingHeadline(trading)}{" "}
      <small className={isRunning ? "is-wide-only" : "tavrek-warn"}>
        · Backend {isRunning ? "online" : status}
      </small>
    </div>
  );
}
