/*
 * Declares the sports questions with their own draw functions, because a game needs two clubs of
 * the same league and not words picked apart from each other. Short bets and full games get their
 * pairing from drawGame. A cup race takes its league by slot and has one leg for each club.
 */
import { draftSingle, type QuestionPattern } from "../questionPattern";
import { codeOfClub, drawGame, leagues } from "./clubs";
import { drawChances } from "./plainQuestions";

export const sportsQuestions: QuestionPattern[] = [
  {
    id: 1,
    category: "sports",
    topic: "sports",
    count: 14,
    lifetimeMin: 8,
    lateness: 8,
    // The home club is the YES outcome, so the chance drawn below is that of the home club.
    draw({ random }) {
      const { league, home, away } = drawGame(random);
      const part = random.pick(league.parts);
      const title = `${home.short} vs. ${away.short}: who wins ${part}?`;
      return draftSingle(title, `${codeOfClub(home)}-${codeOfClub(away)}`, {
        outcomes: [home.short, away.short],
        chance: random.between(0.35, 0.65),
        volume24hUsd: random.between(20_000, 90_000),
      });
    },
  },
  {
    id: 2,
    category: "sports",
    topic: "sports",
    count: 26,
    lifetimeMin: 15 * 60,
    lateness: 6,
    draw({ random }) {
      const { league, home, away } = drawGame(random);
      // Only totals above 100 vary, in steps of 3: a draw of -1 turns 214.5 into 211.5, while 2.5
      // stays 2.5. Whole steps keep the half, so a final score cannot land exactly on the line.
      const total = league.total + random.whole(-2, 2) * (league.total > 100 ? 3 : 0);
      // Drawn once and shared, so the side bets stay smaller than the main one: with 1,000,000 the
      // total gets 100,000 to 400,000 and half-time 50,000 to 200,000.
      const volume = random.between(60_000, 1_400_000);
      return {
        title: `${home.name} vs. ${away.name}`,
        code: `${league.code}-${codeOfClub(home)}-${codeOfClub(away)}`,
        legs: [
          {
            title: `${home.name} vs. ${away.name}`,
            code: "WIN",
            outcomes: [home.short, away.short],
            chance: random.between(0.28, 0.72),
            volume24hUsd: volume,
          },
          {
            title: `${home.short} vs. ${away.short}: total over ${total}?`,
            code: "TOTAL",
            outcomes: ["Over", "Under"],
            chance: random.between(0.42, 0.58),
            volume24hUsd: volume * random.between(0.1, 0.4),
          },
          {
            title: `${home.short} vs. ${away.short}: who leads at half-time?`,
            code: "HALF",
            outcomes: [home.short, away.short],
            chance: random.between(0.35, 0.65),
            volume24hUsd: volume * random.between(0.05, 0.2),
          },
        ],
      };
    },
  },
  {
    id: 3,
    category: "sports",
    topic: "sports",
    count: 4,
    lifetimeMin: 24 * 1440,
    lateness: 1.4,
    draw({ random, slot }) {
      // Four slots and four leagues give each league its own cup. If the count outgrew the
      // leagues, two open events would be about the same cup.
      const league = leagues[slot % leagues.length] ?? random.pick(leagues);
      // One chance for each club, in the order of the clubs; the legs below find theirs by index.
      // They add up to 1, as oneWinner demands.
      const chances = drawChances(random, league.clubs.length, [0.3, 2.5]);
      return {
        title: `${league.cup} winner`,
        code: `${league.code}-CUP`,
        oneWinner: true,
        legs: league.clubs.map((club, index) => ({
          title: `Will the ${club.name} win the ${league.cup}?`,
          code: codeOfClub(club),
          chance: chances[index] ?? 0,
          volume24hUsd: random.between(15_000, 260_000),
        })),
      };
    },
  },
];
