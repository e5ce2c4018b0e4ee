/*
 * Draws the field for a wallet's private key, with a button that shows or masks it. The input is
 * uncontrolled: the key lives in the DOM element, and the parent reads or clears it through the
 * ref. Only the choice to show or mask is React state.
 */
import { type Ref, useState } from "react";
import { FormField } from "#ui/kit/fields/FormField";
import { QuietButton } from "#ui/kit/QuietButton";

export interface PrivateKeyFieldProps {
  /** The key stays in the element: what a component keeps can be seen elsewhere. */
  ref: Ref<HTMLInputElement>;
  /** A wallet is connected already. */
  isReplacing: boolean;
}

/**
 * As long as a real key, 0x and 64 places, but x is no hex digit, so it can't pass for one.
 */
const EXAMPLE_KEY = `0x${"x".repeat(64)}`;

export function PrivateKeyField({ ref, isReplacing }: PrivateKeyFieldProps) {
  // Starts masked. Toggling changes only the type of the same input, so the text in it stays.
  const [isShown, setIsShown] = useState(false);
  return (
    <div className="tavrek-secret">
      <FormField
        label="Wallet private key (0x-hex)"
        hint={
          <>
            <b>Polymarket account (email/Google login):</b> export the key on Polymarket (Settings → Export
            private key) and add the deposit-wallet address below. A deposit wallet is <b>required</b>:
            Polymarket rejects orders signed by a bare wallet address, so the bot cannot trade without one.
          </>
        }
      >
        <input
          ref={ref}
          type={isShown ? "text" : "password"}
          className="tavrek-input tavrek-num"
          placeholder={isReplacing ? "paste a new key to replace the connected wallet" : EXAMPLE_KEY}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="off"
          spellCheck={false}
        />
      </FormField>
      <QuietButton
        aria-label={`${isShown ? "hide" : "show"} the private key`}
        onClick={() => setIsShown(!isShown)}
      >
        {isShown ? "hide" : "show"}
      </QuietButton>
    </div>
  );
}
