/*
 * Holds what each persona and the dealer can say, and picks one line at random. A line that quotes
 * facts is written with the `line` tag, which yields null as soon as one fact is missing;
 * `pickLine` drops those nulls before it draws. So a list may shrink with the hand, and may end up
 * empty, in which case the fallback is spoken. The small helpers at the top turn each fact into
 * text or null, which is what the tag relies on.
 */
import { formatUsdShort } from "../../kit/hud/hudFormatters";
import { type Rng, randomPick } from "../../kit/random";
import { featurePriceText, type HandFeatures } from "./handFeatures";
import type { SpeakerId } from "./tableMembers";

/** Null stands for a line whose fact is missing. */
type Line = string | null;

export interface PersonaLines {
  /** For taking the trade. */
  pro(hand: HandFeatures): Line[];
  /**
   * For leaving the trade. An entry may be null, so go through `pickLine` instead of reading the
   * list directly.
   */
  con(hand: HandFeatures): Line[];
  /** The amount has no sign: "$12.00", or "$12.00 (paper)". */
  win(amount: Line): Line[];
  /**
   * Takes the amount in the same form as `win`; a null amount removes the lines that quote it.
   */
  loss(amount: Line): Line[];
  /**
   * These lines quote nothing, so they are plain strings and need no hand.
   */
  payday: readonly string[];
  /** After the bot has decided the other way. */
  sore: readonly string[];
}

const price = featurePriceText;
/**
 * One decimal, so an edge of 10 reads "10.0". Null passes through as null rather than as the text
 * "null".
 */
const edge = ({ edge }: HandFeatures) => edge?.toFixed(1) ?? null;
const confidence = ({ conf }: HandFeatures) => (conf === null ? null : `${Math.round(conf)}%`);
const category = ({ cat }: HandFeatures) => cat?.toLowerCase() ?? null;
/**
 * Only a null size is missing here; `features` has already turned a size of 0 into null.
 */
const whaleSize = ({ whaleUsd }: HandFeatures) => (whaleUsd === null ? null : formatUsdShort(whaleUsd));
/**
 * Needs both numbers: 17 open with a cap of 20 gives "17/20", while without a cap there is no text
 * and its lines vanish.
 */
const slots = ({ open, cap }: HandFeatures) => (open === null || cap === null ? null : `${open}/${cap}`);

/** A vote may be turned to the bot's side, so a line that quotes a figure must hold whatever that figure is. */
export const PERSONA_LINES: Record<SpeakerId, PersonaLines> = {
  greed: {
    // The first line and the one with the side and the label need no optional fact, so GREED has
    // at least two to choose from.
    pro: (hand) => [
      "ALL IN.",
      line`${price(hand)}? I'LL TAKE THE SHELF.`,
      line`BRING A TRUCK: ${hand.dir} ON ${hand.subj}!`,
      line`${whaleSize(hand)}? NOBODY OUTSPENDS ME.`,
      line`EDGE ${edge(hand)}, WHATEVER. I SMELL A YACHT.`,
    ],
    // The only entry needs a price. GREED's own rule refuses only above 92¢, so a refusal by that
    // rule has one.
    con: (hand) => [line`${price(hand)}? I DON'T BEND DOWN FOR PENNIES.`],
    win: (amount) => [
      line`+${amount}. MINE. ALL MINE.`,
      line`+${amount}? A NICE APPETIZER.`,
      "SHOULD HAVE BET THE HAT.",
    ],
    loss: (amount) => [line`${amount} IS A LOAN. I COLLECT.`, "DOUBLE OR NOTHING."],
    payday: ["I'M BUYING THE BUILDING!", "MORE! IS THERE MORE?"],
    sore: ["THAT WAS MY SECOND YACHT.", "WHO HIRED THIS BOT?"],
  },
  panic: {
    pro: (hand) => [line`${price(hand)} is basically safe… right? right?`, "fine, but I'm not watching."],
    con: (hand) => [
      "can we sell before we buy?",
      line`${price(hand)}?! it could go to ZERO!`,
      line`${category(hand)}?! anything can happen in ${category(hand)}!`,
      line`I had a nightmare about ${hand.subj}!`,
      line`${confidence(hand)} sure? so was the Titanic!`,
    ],
    win: (amount) => [line`${amount}! quick, hide it!`, "we won? that's how they get you."],
    loss: (amount) => [line`${amount} gone! I KNEW it!`, "I'll be under the table."],
    payday: ["now we have MORE to lose!", "the taxes! think of the taxes!"],
    sore: ["nobody ever listens to me!", "I need my paper bag."],
  },
  quant: {
    // No entry is free of figures: without an edge and a confidence the whole list is null, and
    // the caller's fallback speaks.
    pro: (hand) => [
      line`edge ${edge(hand)}. feelings not required.`,
      line`confidence ${confidence(hand)}. I checked twice.`,
      line`edge ${edge(hand)} at ${confidence(hand)}. hypothesis: buy.`,
    ],
    // The first entry can't be null: when the edge is missing, the tag returns null and `??` puts
    // "edge unknown. pass." in its place.
    con: (hand) => [
      line`edge ${edge(hand)}. show me the error bars.` ?? "edge unknown. pass.",
      line`${confidence(hand)} is a mood, not a model.`,
      "sample size: one. pass.",
    ],
    win: (amount) => [line`${amount}. within one sigma.`, "as forecast. hold the applause."],
    loss: (amount) => ["variance. log it.", line`${amount}. filed under outliers.`],
    payday: ["joy detected. p < 0.01.", "I need a bigger y-axis."],
    sore: ["the math will remember this.", "dissent noted in appendix C."],
  },
  fomo: {
    // The whale line needs the size, not just the whale flag, so a position that came from a whale
    // but has no amount leaves it out.
    pro: (hand) => [
      "EVERYONE'S IN BUT US!",
      line`A WHALE DROPPED ${whaleSize(hand)}! THEY KNOW SOMETHING!`,
      line`${price(hand)} AND IT'S LEAVING WITHOUT US!`,
      line`MY WHOLE FEED IS ${hand.subj}!`,
    ],
    con: (hand) => ["NOBODY'S POSTING ABOUT IT.", line`${category(hand)}? SO FIVE MINUTES AGO.`],
    win: (amount) => [line`${amount}! SCREENSHOT IT!`, "WE WERE EARLY FOR ONCE!"],
    loss: (amount) => [line`${amount}? DELETING MY POST.`, "OK BUT THE NEXT ONE, THOUGH!"],
    payday: ["I'M GOING LIVE! SAY HI!", "IS THERE A BIGGER PARTY?"],
    sore: ["I'LL THINK ABOUT THIS AT 3 AM.", "UNFOLLOWING THE BOT."],
  },
  doubt: {
    pro: (hand) => [line`edge ${edge(hand)}. fine. I've been wrong before.`, "can't find the catch. yet."],
    con: (hand) => [
      "and who's selling it to us?",
      line`${price(hand)}, and nobody asks why?`,
      line`${hand.subj}? sure. allegedly.`,
      line`${confidence(hand)} confident. says who?`,
    ],
    win: (amount) => [line`${amount}. probably a clerical error.`, "luck, wearing a tie."],
    loss: (amount) => [line`${amount}. imagine my surprise.`, "I'd say I told you so. I did."],
    payday: ["let's see if it clears.", "are these chips even real?"],
    sore: ["hm. bold.", "I'll draft the post-mortem."],
  },
  risk: {
    // Without a cap or an open count only the second line is left.
    pro: (hand) => [line`${slots(hand)} OPEN. I'M COUNTING.`, "PLAY ON. I'M WATCHING YOU."],
    con: (hand) => [
      "TWEEEET! ORDER!",
      line`${slots(hand)} OPEN. THIS ONE STAYS ON THE BENCH!`,
      line`${price(hand)} TO WIN A DOLLAR? YELLOW CARD.`,
      "OFFSIDE! HANDS OFF THE BANKROLL.",
    ],
    win: (amount) => [line`${amount}. THE GOAL STANDS.`, "CLEAN PLAY. DON'T GET IDEAS."],
    loss: (amount) => [line`${amount} PENALTY. WALK IT OFF.`, "THIS IS WHY WE HAVE LIMITS."],
    payday: ["EXCESSIVE CELEBRATION!", "NO DANCING ON THE FELT!"],
    sore: ["THAT GOES IN MY REPORT.", "I WANT A VIDEO REVIEW."],
  },
  dealer: {
    // Plain template strings are enough, since the label is not a fact that can be null.
    pro: ({ subj }) => [`new hand: ${subj}`, `dealing: ${subj}`],
    con: () => ["ORDER AT THE TABLE!"],
    // The single line quotes the amount, so without one the dealer's list is empty and `pickLine`
    // returns its fallback.
    win: (amount) => [line`${amount} TO THE TABLE.`],
    loss: () => ["THE MARKET TAKES THE POT."],
    payday: ["PAYDAY! DRINKS ON THE HOUSE!"],
    sore: ["OVERRULED!"],
  },
};

export function pickLine(lines: readonly Line[], random: Rng, fallback = "…"): string {
  // Removes nulls and empty texts before the draw, so the usable lines share the chances among
  // themselves and a missing fact never costs the speaker a turn.
  const usable = lines.filter((text): text is string => Boolean(text));
  return usable.length > 0 ? randomPick(usable, random) : fallback;
}

function line(parts: TemplateStringsArray, ...facts: Line[]): Line {
  // One null fact cancels the whole line. Otherwise `String.raw` only joins the pieces: the cooked
  // strings are passed as `raw`, so escapes are already resolved. For 62¢, "? I'LL TAKE THE
  // SHELF." becomes "62¢? I'LL TAKE THE SHELF."; with a null price the result is null.
  return facts.includes(null) ? null : String.raw({ raw: parts }, ...facts);
}
