/*
 * Plays a signal as a hand in which the personas argue, bet and then learn what the bot did.
 * `dealPersonaHand` fixes the votes first, because the choice of speakers, their arguments, the
 * bets and the reactions all rest on them. It then sets cues on the hand, and a single `Play`
 * carries the shared data to each. The bot's decision is looked up again at the verdict, so it may
 * differ from the one that swayed the votes.
 */
import { isAccountLive } from "#model/config/accountMode";
import { isPaperPosition } from "#model/engine/isOpenPosition";
import type { BotPosition, SignalRecord } from "#model/engine/ledger";
import { formatContracts, isPositive } from "#ui/kit/formatters";
import { formatUsdShort } from "../../kit/hud/hudFormatters";
import type { ViewSnapshot } from "../../kit/liveView";
import { type Rng, randomBetween, randomPick } from "../../kit/random";
import { markPaper } from "../../kit/session/settledMoney";
import { type HandFeatures, nearPositionCap, sideAtPrice } from "../cast/handFeatures";
import { pickLine } from "../cast/personaLines";
import { POKER_PERSONAS, type Votes } from "../cast/personas";
import { type MemberId, TABLE_MEMBERS } from "../cast/tableMembers";
import { type HandTexts, PokerHand } from "./PokerHand";
import type { TableActors } from "./TableActors";
import { type Pose, TABLE_COLORS } from "./tableHost";

/**
 * The two methods are called while the hand plays, not on dealing, so that they can answer with
 * what has become known since.
 */
export interface PersonaDeal {
  n: number;
  signal: SignalRecord;
  features: HandFeatures;
  ruleVotes: Votes;
  /** Asked at the verdict: the bot may trade while the table still argues. */
  latest(): ViewSnapshot | null;
  /** What an AI has said of this market, for the quant to quote. */
  citation(): string | null;
}

/**
 * `votes` are those really bet, perhaps after a change of mind; `ruleVotes` stay as they were
 * dealt.
 */
interface Play extends PersonaDeal {
  actors: TableActors;
  hand: PokerHand;
  votes: Votes;
}

/**
 * Seconds since the hand began. The verdict must leave time for the bets: with six seats the last
 * falls at 5.6 + 0.15 + 5 × 0.16 = 6.55.
 */
export const HAND_TIMES = { argue: 0.9, vote: 5.6, verdict: 7.6, out: 10.6, done: 11.4 } as const;
/** How often the table votes its own mind, and may be overruled. */
const RAW_VOTE_CHANCE = 0.12;
/** Who comes round to the bot's side, and in which order. Greed and panic never do. */
const FLIP_ORDER: readonly MemberId[] = ["quant", "fomo", "doubt", "risk"];

/**
 * The keys must match those in `TABLE_COLORS`, since the verdict looks up both with the same word.
 */
const STAMP_COLORS = { called: "#22C55E", folded: "#EF4444" };

/** How a member argues, where it doesn't just talk. */
const ARGUING_POSES: Partial<Record<`${MemberId} ${"pro" | "con"}`, [Pose, seconds: number]>> = {
  "greed pro": ["bang", 1.2],
  "panic con": ["cower", 1.9],
  "risk con": ["whistle", 1.4],
  "doubt pro": ["nod", 1.3],
  "doubt con": ["nod", 1.3],
};

/** The personas argue about a signal and bet on it; what the bot really did is the verdict. */
export function dealPersonaHand(actors: TableActors, deal: PersonaDeal): PokerHand {
  const { n, signal, features, ruleVotes } = deal;
  // `traded` is the state on dealing. Should the bot trade before the verdict, a table that was
  // swayed towards a fold ends up overruled.
  const votes = actors.random() < RAW_VOTE_CHANCE ? ruleVotes : flipToward(ruleVotes, Boolean(signal.traded));
  const hand = new PokerHand({ n, ticker: null, texts: cardTexts(features), votes, doneAt: HAND_TIMES.done });
  const play = { ...deal, actors, hand, votes };

  actors.present(hand, features.subj);
  if (actors.random() < 0.45) {
    hand.at(0.3, () => actors.speakOneOf("dealer", POKER_PERSONAS.dealer.pro(features), 1.4));
  }
  cueArguments(play);
  actors.cueBets(hand, HAND_TIMES.vote);
  hand.at(HAND_TIMES.verdict, () => verdict(play));
  actors.cueExit(hand, HAND_TIMES.out);
  return hand;
}

/** Changes as few votes as give `side` a majority. */
export function flipToward(votes: Votes, side: boolean): Votes {
  const flipped = { ...votes };
  for (const id of FLIP_ORDER) {
    // Checked before each flip, so a table that already agrees is left alone. Half is not enough:
    // if only greed of six is on `side`, then quant, fomo and doubt join to make four, and risk
    // keeps its own vote.
    if (TABLE_MEMBERS.filter((member) => flipped[member] === side).length > TABLE_MEMBERS.length / 2) break;
    flipped[id] = side;
  }
  return flipped;
}

/** Three or four: an opener, an opponent if there is one, the quant, and perhaps one more. */
export function chooseSpeakers(features: HandFeatures, votes: Votes, random: Rng): MemberId[] {
  const opener = chooseOpener(features, votes, random);
  const speakers = [opener];
  // Worked out anew on each call, because `speakers` grows in between. The quant is left out as
  // its turn is certain, and it would otherwise speak twice.
  const silent = () => TABLE_MEMBERS.filter((id) => id !== "quant" && !speakers.includes(id));

  const opponents = silent().filter((id) => votes[id] !== votes[opener]);
  if (opponents.length > 0) speakers.push(randomPick(opponents, random));
  speakers.push("quant");
  // Near the position cap risk speaks up for certain; if not, greed's having a turn brings it in
  // six times out of ten.
  const isRiskAlarmed = () => nearPositionCap(features) || (speakers.includes("greed") && random() < 0.6);
  if (!speakers.includes("risk") && isRiskAlarmed()) speakers.push("risk");
  else if (random() < 0.7) speakers.push(randomPick(silent(), random));
  return speakers;
}

/**
 * The order decides: a whale that fomo votes for beats all else, and greed gets its chance before
 * the price is looked at. An unknown price counts as 0, so it never brings in panic. The quant
 * never opens.
 */
function chooseOpener({ whale, price }: HandFeatures, votes: Votes, random: Rng): MemberId {
  if (whale && votes.fomo) return "fomo";
  if (votes.greed && random() < 0.5) return "greed";
  if ((price ?? 0) >= 70 && !votes.panic) return "panic";
  const openers = TABLE_MEMBERS.filter((id) => id !== "quant");
  return randomPick(openers, random);
}

function cueArguments(play: Play): void {
  const { actors, hand, features, votes } = play;
  const speakers = chooseSpeakers(features, votes, actors.random);
  // The type is spelled out because `as const` would otherwise fix the variable to 0.9. With four
  // speakers the last begins by 0.9 + 3 × 1.3 = 4.8, ahead of the vote.
  let time: number = HAND_TIMES.argue;
  for (const id of speakers) {
    hand.at(time, () => argue(play, id));
    time += randomBetween(0.95, 1.3, actors.random);
  }
  if (speakers.length < 4 || actors.random() >= 0.4) return;
  hand.at(time - 0.1, () => {
    actors.speakOneOf("dealer", POKER_PERSONAS.dealer.con(features), 1, true);
    actors.host.room.dealerTap(2);
  });
}

function argue({ actors, hand, features, votes, citation }: Play, id: MemberId): void {
  const side = votes[id] ? "pro" : "con";
  // Asked on the quant's turn; with nothing to quote, it falls back on a line of its own like the
  // others.
  const quoted = id === "quant" ? citation() : null;
  hand.phase = "argue";
  actors.speak(
    id,
    quoted ?? pickLine(POKER_PERSONAS[id][side](features), actors.random, votes[id] ? "yes." : "no."),
  );
  const [pose, seconds] = ARGUING_POSES[`${id} ${side}`] ?? ["talk", 1.6];
  actors.pose(id, pose, seconds);
  if (pose !== "bang") return;
  // Cues count from the start of the hand, hence `hand.t`. The fist lands 0.35 s into the pose,
  // and panic ducks just after, unless it voted yes.
  hand.at(hand.t + 0.35, () => {
    actors.host.room.tableShake = 1;
  });
  if (!votes.panic) hand.at(hand.t + 0.5, () => actors.pose("panic", "cower", 1.2));
}

function verdict(play: Play): void {
  const { actors, hand, signal, features, latest } = play;
  const { room } = actors.host;
  // Ids are matched together with their source. If there is no snapshot, or the signal has left
  // the list, the dealt copy decides.
  const current = latest()?.signals.find(({ id, source }) => id === signal.id && source === signal.source);
  const traded = Boolean((current ?? signal).traded);
  const outcome = traded ? "called" : "folded";
  const text = traded ? "BOT CALLS" : "BOT FOLDS";
  const isSplit = hand.yes === hand.no;
  // A table at 4 to 2 for yes is overruled by a fold; at 3 to 3 there is no majority to overrule.
  const isOverruled = !isSplit && hand.yes > hand.no !== traded;
  const sub = traded ? orderText(play) : `pass on ${features.subj}`;

  hand.phase = "verdict";
  hand.approved = traded;
  hand.stamp = {
    text,
    sub: isOverruled ? `${sub} · table bet ${hand.tallyText}` : sub,
    color: STAMP_COLORS[outcome],
    t: 0,
  };
  room.dealerTap(isOverruled ? 3 : 1);
  room.tableShake = 1;
  room.feltPulse = 1;
  room.feltColor = TABLE_COLORS[outcome];
  const call = isSplit ? "split table. the bot decides." : `THE ${text}.`;
  actors.speakOneOf("dealer", isOverruled ? POKER_PERSONAS.dealer.sore : [call], 1.2, true);
  actors.host.log(`♠ #${hand.n} ${text} ${hand.tallyText} · ${features.subj}`, traded ? "win" : "loss");
  hand.at(HAND_TIMES.verdict + 0.9, () => reactToVerdict(play, traded));
}

function orderText({ signal, features, latest }: Play): string {
  // Without a snapshot there is neither order nor config: the text then has no count and isn't
  // marked as paper.
  const { positions = [], config } = latest() ?? {};
  const order = positions.find((position) => isOrderOn(signal, position));
  // The order itself tells best whether it is paper; the account's mode is asked only when no
  // order is found.
  const isSimulated = order ? isPaperPosition(order) : Boolean(config && !isAccountLive(config));
  const count = isPositive(order?.filledContracts) ? `${formatContracts(order.filledContracts)}× ` : "";
  return markPaper(`BUY ${count}${sideAtPrice(features)}`, isSimulated);
}

/** Not what the user, a script or another signal holds on the same market. */
function isOrderOn(
  { id, source, ticker, direction }: SignalRecord,
  { signalId, signalSource, resolved, ...position }: BotPosition,
): boolean {
  // A position without a signal id passes on its source alone, which leaves ticker and direction
  // to tell it apart.
  const isItsOwn = signalSource === source && (signalId ?? id) === id;
  return isItsOwn && !resolved && position.ticker === ticker && position.direction === direction;
}

function reactToVerdict({ actors, votes }: Play, traded: boolean): void {
  // Greed and panic are tried first, and the rest in seat order; their second appearance in the
  // list changes nothing. If all voted as the bot acted, nobody is sore.
  const loser = (["greed", "panic", ...TABLE_MEMBERS] as const).find((id) => votes[id] !== traded);
  if (loser) {
    actors.speakOneOf(loser, POKER_PERSONAS[loser].sore, 1.4);
    actors.pose(loser, loser === "panic" ? "cower" : "talk", 1.4);
  }
  // Cheering is for a trade only. The winner voted yes and the loser no, so the two poses never
  // fall on the same member.
  const winner = traded && (["greed", "fomo"] as const).find((id) => votes[id]);
  if (winner) actors.pose(winner, "cheer", 1.4);
}

function cardTexts(features: HandFeatures): HandTexts {
  const { cat, whale, whaleUsd, edge, conf, title, dir } = features;
  // What is unknown turns into `false` and is filtered out, so no stray separators remain.
  const facts = [
    whaleUsd !== null && `🐋 ${inThousands(whaleUsd)} whale`,
    edge !== null && `edge ${edge.toFixed(1)}`,
    conf !== null && `conf ${Math.round(conf)}%`,
  ];
  return {
    kicker: `${cat?.toUpperCase() ?? "MARKET"}  ·  ${whale ? "🐋 WHALE" : "📈 MOMENTUM"}`,
    title,
    dir,
    dirLine: sideAtPrice(features),
    facts: facts.filter(Boolean).join("  ·  "),
  };
}

/** The card never counts in millions. */
function inThousands(usd: number): string {
  // 2,400,000 reads "$2400K".
  return usd >= 1_000_000 ? `$${Math.round(usd / 1000)}K` : formatUsdShort(usd);
}
