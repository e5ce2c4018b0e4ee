/*
 * Draws a fixed list of notes on where the key is kept, how it is used and what to do before an
 * uninstall.
 */
import { Card } from "#ui/kit/Card";
import { Section } from "#ui/kit/Section";

/**
 * Takes no props and reads no store. The wbr in the path lets a narrow card break the line before
 * the file name instead of overflowing.
 */
export function SecurityNotes() {
  return (
    <Section title="Security notes">
      <Card>
        <ul className="tavrek-security">
          <li>
            Your key is written to{" "}
            <code>
              %APPDATA%/Tavrek Wendrel/credentials/
              <wbr />
              wallet.mainnet.key
            </code>
            , encrypted at rest with the Windows user keystore (DPAPI).
          </li>
          <li>
            The engine derives Polymarket’s CLOB API credentials from the key and signs every order locally
            (EIP-712). Nothing is sent anywhere but to Polymarket.
          </li>
          <li>
            Use a dedicated trading wallet, funded only with what you intend to trade: anyone with the key
            controls those funds.
          </li>
          <li>Press Delete before you uninstall, so that the key is gone too.</li>
        </ul>
      </Card>
    </Section>
  );
}
