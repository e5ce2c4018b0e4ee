/*
 * Draws the controlled text field for the deposit wallet address, with a hint on where to find the
 * address and how the signing scheme is chosen. The parent owns the text: an edit goes out through
 * onChange and comes back as value.
 */
import { FormField } from "#ui/kit/fields/FormField";
import { Pill } from "#ui/kit/Pill";

export interface DepositWalletFieldProps {
  value: string;
  /**
   * Gets the input's text as typed, surrounding spaces included.
   */
  onChange: (text: string) => void;
}

/**
 * Keeps no state of its own, so the typed text shows only once the parent passes it back as value.
 */
export function DepositWalletField({ value, onChange }: DepositWalletFieldProps) {
  return (
    <FormField
      label={
        <>
          Deposit wallet address <Pill tone="warn">needed for Polymarket logins</Pill>
        </>
      }
      hint={
        <>
          <b>This is where your Polymarket balance lives.</b> Copy the Polygon 0x… address from Polymarket’s
          profile or deposit screen (not the Solana one). Without it the bot reads the bare signer wallet and
          shows a $0.00 balance. The signing scheme is detected from the chain automatically: POLY_1271 for
          email and Google accounts, POLY_PROXY or Gnosis Safe for older ones. If orders are ever rejected
          with "signer ≠ api key", press Test to detect it again.
        </>
      }
    >
      <input
        className="tavrek-input tavrek-num"
        value={value}
        placeholder="0x… your Polymarket deposit wallet"
        autoComplete="off"
        spellCheck={false}
        onChange={(event) => onChange(event.target.value)}
      />
    </FormField>
  );
}
