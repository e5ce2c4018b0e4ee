/*
 * Renders two cards that write the same two configuration fields, crypto15mUseRules and
 * crypto15mRules. The upper card lists example rule sets and stores one on a click; the lower card
 * is the editor, which gets the names of those fields as keys. The cards share no state here, so
 * the configuration passed in from above is the link between them.
 */
import { memo } from "react";
import type { AppConfig } from "#model/config/appConfig";
import { GlassButton } from "#ui/glass/GlassButton";
import { Card } from "#ui/kit/Card";
import { changeConfig } from "#ui/kit/config/changeConfig";
import { RuleConditionsEditor } from "#ui/kit/rules/RuleConditionsEditor";
import { useAction } from "#ui/kit/useAction";
import { cryptoRuleFields, cryptoRuleSetExamples, type RuleSetExample } from "./cryptoRules";
import "./settings.css";

/**
 * Memo compares props by reference, so the card renders again when the parent passes a new config
 * object; a change made inside the same object would not show.
 */
export const CryptoRuleTemplates = memo(function CryptoRuleTemplates({ config }: { config: AppConfig }) {
  return (
    <>
      <Card header="Example strategies — learning templates">
        <div className="tavrek-card-body tavrek-stack">
          <p className="tavrek-muted">
            One-click rule-sets that show how to wire the underlying MACD/RSI signals into an entry. These are{" "}
            <b className="tavrek-warn">illustrations, not proven edges</b> — nothing here is backtested. Load
            one, watch it on the cards, then run the 15m backtest (
            <code className="tavrek-num">python backtest.py</code>) before trusting it with money.
          </p>
          {cryptoRuleSetExamples.map((example) => (
            <ExampleRow key={example.id} {...example} />
          ))}
        </div>
      </Card>
      <RuleConditionsEditor
        config={config}
        fields={cryptoRuleFields}
        useRulesKey="crypto15mUseRules"
        rulesKey="crypto15mRules"
        label="Custom entry rules (advanced)"
        description="Compose your own entry from any signal — every condition must pass (AND). Replaces the favorite/threshold gate; the side bought still follows Direction mode."
        tip={
          <>
            Tip: <code className="tavrek-num">Hour of day</code> gates by UTC time (e.g. ≥13 and &lt;21 for
            the US session); <code className="tavrek-num">Peer agreement</code> ≥ 0.6 trades only when the
            other coins lean the same way (momentum), <code className="tavrek-num">≤ 0.3</code> only when this
            one diverges; <code className="tavrek-num">MACD histogram</code> &gt; 0 = bullish underlying
            momentum, <code className="tavrek-num">RSI</code> flags overbought/oversold.
          </>
        }
      />
    </>
  );
});

/**
 * Loading hands over the example's whole rule list, not an addition to the present one, and sets
 * the switch in the same patch, so the rules are not stored with the switch left off.
 */
function ExampleRow({ name, blurb, rules }: RuleSetExample) {
  // Each row calls useAction for itself; isBusy disables its button while the change runs.
  const { isBusy, run } = useAction();
  return (
    <div className="tavrek-box crypto-example">
      <div>
        <b>{name}</b>
        <p className="tavrek-hint">{blurb}</p>
      </div>
      <GlassButton
        isSmall
        title={`Load “${name}”`}
        disabled={isBusy}
        onClick={() => run(() => changeConfig({ crypto15mUseRules: true, crypto15mRules: rules }))}
      >
        {isBusy ? "Loading…" : "Load"}
      </GlassButton>
    </div>
  );
}
