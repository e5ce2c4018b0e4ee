/*
 * Holds the invented leagues and draws games from them. The club lists are parsed once, when the
 * module loads; drawGame then pairs two clubs of one league, and codeOfClub shortens a club's name
 * for tickers.
 */
import type { RandomSource } from "../../world/randomSource";

interface Club {
  name: string;
  /** What fans call it. */
  short: string;
}

interface League {
  name: string;
  code: string;
  cup: string;
  /** Parts of a game that can be bet on. */
  parts: readonly string[];
  /** A typical total of points, goals or runs. */
  total: number;
  /**
   * Needs at least two clubs, or no away side is left to draw.
   */
  clubs: readonly Club[];
}

/**
 * The order matters to the cup events, which take their league by slot: slot 0 is the first league
 * here.
 */
export const leagues: readonly League[] = [
  {
    name: "Meridian Basketball League",
    code: "MBL",
    cup: "Meridian Trophy",
    parts: ["the 2nd quarter", "the 3rd quarter", "the 4th quarter", "the race to 20 points"],
    total: 214.5,
    clubs: readClubs(
      "Port Alder|Herons, Granite Falls|Rams, Calder City|Comets, Northmoor|Foxes, Saltmarsh|Mariners, Ironbridge|Forge, Vale Park|Hornets, Sundell|Suns",
    ),
  },
  {
    name: "Union Premier Football",
    code: "UPF",
    cup: "Union Cup",
    parts: ["the next goal", "the next corner", "the second half"],
    total: 2.5,
    clubs: readClubs(
      "Wexmoor|Wanderers, Dunholm|Athletic, Eastquay|Rovers, Kestrel|United, Larkhill|Town, Marrow Bridge|Albion, Stonehaven|City, Tarn|Rangers",
    ),
  },
  {
    name: "Polar Hockey League",
    code: "PHL",
    cup: "Polar Crown",
    parts: ["the next goal", "the 2nd period", "the 3rd period"],
    total: 5.5,
    clubs: readClubs(
      "Frostford|Wolves, Lake Orrin|Pikes, Skarvik|Storm, Tundra Bay|Bears, Whitefell|Owls, Brightwater|Blades",
    ),
  },
  {
    name: "Harbour Baseball Association",
    code: "HBA",
    cup: "Harbour Pennant",
    parts: ["the next inning", "the first five innings", "the next run"],
    total: 8.5,
    clubs: readClubs(
      "Copper Bay|Miners, Redwick|Robins, Old Ferry|Pilots, Juniper|Jays, Millbrook|Giants, Cape Hollow|Gulls",
    ),
  },
];

export function drawGame(random: RandomSource): { league: League; home: Club; away: Club } {
  const league = random.pick(leagues);
  const home = random.pick(league.clubs);
  // The home club is taken out before the second pick, so no club meets itself. The comparison is
  // by object, which works because both picks come from the same list.
  const away = random.pick(league.clubs.filter((club) => club !== home));
  return { league, home, away };
}

/**
 * Herons becomes HERO. Clubs of one league need different first four letters, because the cup
 * event tells its legs apart by this code.
 */
export function codeOfClub(club: Club): string {
  return club.short.slice(0, 4).toUpperCase();
}

/**
 * "Port Alder|Herons" becomes the name "Port Alder Herons" with the short form "Herons". The
 * separator is a comma with one space; without the space two clubs would run together.
 */
function readClubs(list: string): Club[] {
  return list.split(", ").map((entry) => {
    const [place = "", short = ""] = entry.split("|");
    return { name: `${place} ${short}`, short };
  });
}
