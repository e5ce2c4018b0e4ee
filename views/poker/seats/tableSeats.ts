import { seatLabel } from "#model/agents/seats/seatRecord";
import { formatCents } from "#ui/kit/formatters";
import type { MemberId } from "../cast/tableMembers";
import type { ForecastCall, Forecaster, ForecasterRoster } from "./forecasterRoster";

export type SeatMode = "personas" | "agents";

/** A forecaster, and the figure that stands in for it. */
export interface TableSeat {
  member: MemberId;
  forecaster: Forecaster;
  /** Without the emoji. */
  label: string;
}

export const MIN_FORECASTERS = 2;

/** From beside the dealer outwards. */
const SEAT_FILL_ORDER: readonly MemberId[] = ["greed", "fomo", "panic", "quant", "doubt", "risk"];

/** Seats those who have forecast most recently. */
export function assignSeats(roster: ForecasterRoster): TableSeat[] {
  const candidates = [...roster.values()]
    .filter(({ total, calls }) => total > 0 || calls.size > 0)
    .sort((a, b) => b.lastAt - a.lastAt || b.total - a.total)
    .slice(0, SEAT_FILL_ORDER.length);
  return candidates.map((forecaster, rank) => {
    const { label, seatId } = forecaster.who;
    const hasNamesake = candidates.some((other) => other !== forecaster && other.who.label === label);
    return {
      member: SEAT_FILL_ORDER[rank] as MemberId,
      forecaster,
      label: hasNamesake ? `${label} (${seatId.split("|").at(-1) || "?"})` : label,
    };
  });
}

export function seatMode(choice: SeatMode | null, forecasters: number): SeatMode {
  return forecasters < MIN_FORECASTERS ? "personas" : (choice ?? "agents");
}

export function seatCall(seat: TableSeat | undefined, ticker: string | null): ForecastCall | null {
  return (ticker !== null && seat?.forecaster.calls.get(ticker)) || null;
}

export function seatFair(seat: TableSeat | undefined, ticker: string | null): number | null {
  return seatCall(seat, ticker)?.fair ?? null;
}

/** True when the forecaster finds YES cheap, false when NO; null when it has no opinion against the price. */
export function seatLean(seat: TableSeat | undefined, ticker: string | null): boolean | null {
  const call = seatCall(seat, ticker);
  return !call || call.mid === null || call.fair === call.mid ? null : call.fair > call.mid;
}

export function plateText(seat: TableSeat, ticker: string | null): string {
  return `${seatLabel({ ...seat.forecaster.who, label: seat.label })} · ${formatCents(seatFair(seat, ticker))}`;
}

/** What a forecaster says of its call. */
export function callFactsLine(seat: TableSeat, ticker: string): string | null {
  const call = seatCall(seat, ticker);
  if (!call) return null;
  const { motto } = seat.forecaster.who;
  const facts = [`fair ${formatCents(call.fair)}`];
  if (call.mid !== null) facts.push(`mid was ${formatCents(call.mid)}`);
  if (motto) facts.push(`“${motto}”`);
  return facts.join(" · ");
}

/** The markets that were called last, oldest first. */
export function recentTickers(seats: readonly TableSeat[], count = 3): string[] {
  const newestFirst = seats
    .flatMap(({ forecaster }) => [...forecaster.calls])
    .sort(([, a], [, b]) => b.at - a.at);
  return [...new Set(newestFirst.map(([ticker]) => ticker))].slice(0, count).reverse();
}
