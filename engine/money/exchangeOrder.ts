import type { ContractSide } from "../../model/engine/terminalMarkets";
import type {
  OrderAction,
  OrderOrigin,
  OrderType,
  TerminalOrderStatus,
} from "../../model/engine/terminalOrders";
import type { AccountName } from "./ledger";

export interface ExchangeRequest {
  account: AccountName;
  origin: OrderOrigin;
  conditionId: string;
  side: ContractSide;
  action: OrderAction;
  /** Limit, in cents of `side`. */
  priceCents: number;
  size: number;
  orderType: OrderType;
  /** The standing instruction that placed it. */
  standingId?: string | null;
}

export interface ExchangeOrder extends Required<ExchangeRequest> {
  id: string;
  createdAt: number;
  updatedAt: number;
  status: TerminalOrderStatus;
  /** It rests on the book, whole or in part. */
  isWorking: boolean;
  filledSize: number;
  avgFillCents: number | null;
  /** Of all fills, before the fee. */
  amountUsd: number;
  feeUsd: number;
  /** Why nothing happened, in words for the user. */
  error: string | null;
}

export type OrderDraft = Omit<ExchangeOrder, "id">;

/** Contracts; what is held can always be sold whole. */
export const SMALLEST_ORDER = 5;

/** An order that nothing has happened to yet. */
export function draftOrder(request: ExchangeRequest, at: number): OrderDraft {
  return {
    standingId: null,
    ...request,
    createdAt: at,
    updatedAt: at,
    status: "resting",
    isWorking: false,
    filledSize: 0,
    avgFillCents: null,
    amountUsd: 0,
    feeUsd: 0,
    error: null,
  };
}
