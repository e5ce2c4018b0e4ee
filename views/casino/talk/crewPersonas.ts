/*
 * Keeps the lines of the floor's crew and offers them through a single lookup by `id`; the list
 * itself stays private to the module. Each persona is data that `TalkSession` plays: one greeting,
 * a menu of topics, one goodbye. Several topics carry a `next` with one follow-up question, which
 * replaces the menu after the answer and, once answered, gives way to the first menu again. A
 * question's text also serves as its "asked" mark, so it has to be unique within a persona. A "\n"
 * inside a line counts as one typed character and does not start a new box.
 */
import type { DialoguePersona } from "./DialoguePersona";

/** Keyed by the roster's names; the pit boss is "captain". What they say about the application has to stay true. */
const CREW_PERSONAS: readonly DialoguePersona[] = [
  {
    id: "Ada",
    name: "Ada Vantablack",
    title: "Odds Whisperer · Sportsbook",
    greet: ["Shh. The odds are just waking up.", "I knew you’d come. I had it at sixty-two cents."],
    bye: ["Go softly. Prices startle.", "We will meet again. Ninety-seven cents, and I never go higher."],
    barks: ["Shh… it moved.", "A whale stirs in the deep.", "Who is breathing so bullishly?"],
    topics: [
      {
        ask: "What is that wall?",
        say: [
          "The markets, darling, murmuring. Your bot’s scanners listen to them day and night.",
          "When a row lights up, they have found a signal. I don’t light it for drama. For drama I have my eyeliner.",
          "If the bot trades it, I carry the ticket to the high-limit table. If not, I say “skipped”, and we never speak of it again.",
        ],
        next: [
          {
            ask: "What counts as a signal?",
            say: [
              "A whale: someone large who paid the spread to get in now. Or momentum: price and volume, having a quarrel.",
              "A signal is a rumour with a number on it. Whales beach themselves too. They just do it expensively.",
            ],
          },
        ],
      },
      {
        ask: "How do I read a price?",
        say: [
          "A contract pays one dollar or nothing. So forty cents is the crowd whispering “forty percent”.",
          "The crowd is often wrong. So is everyone who has ever said that to me.",
        ],
      },
      {
        ask: "What’s in the jar?",
        say: [
          "Noise. Everything that looked like a signal and wasn’t. I skim it off every morning.",
          "Don’t hold it to your ear. The last one who did now has a newsletter.",
        ],
      },
    ],
  },
  {
    id: "Rui",
    name: "Rui Tabsworth",
    title: "Keeper of the Fine Print · Sportsbook",
    greet: [
      "Good day. “Day” as defined in Eastern Time, unless otherwise stated.",
      "Hello. By standing there you agree to be standing there.",
    ],
    bye: ["Farewell. This is not advice to fare well.", "Goodbye, subject to a dispute period."],
    barks: ["Define “win”.", "Ooh. A footnote to the footnote.", "Tab 412. I’ll need it later."],
    topics: [
      {
        ask: "What happens in this room?",
        say: [
          "The scanners find signals. The bot then checks each for age, category, price, confidence and edge, and after that against the risk gates.",
          "Whatever fails a check is skipped. It is the only workplace where I have seen the terms and conditions enforced. I wept.",
        ],
        next: [
          {
            ask: "Define “edge”.",
            say: [
              "Oh, you lovely person. The signal’s confidence, minus the probability in the price. Sixty-two percent at fifty-five cents: seven points.",
              "Footnote: the confidence is an estimate. Footnote to the footnote: the price is what you actually pay.",
            ],
          },
        ],
      },
      {
        ask: "Does anyone read the fine print?",
        say: [
          "You can be right about the event and still lose on the wording. I have that on a pillow.",
          "The Market page shows the rules and runs eleven checks on them. I proposed four hundred. We met in the middle, they tell me.",
        ],
      },
      {
        ask: "Can I bet here myself?",
        say: [
          "At a window, with play chips, at the market’s going price. No order is sent. Your ticket settles when the market does.",
          "If the market is voided, you get your stake back. I wrote that clause. It is the most romantic thing I have ever done.",
        ],
      },
    ],
  },
  {
    id: "Bo",
    name: "Bo the Unquenched",
    title: "Head Dealer · Card Room",
    greet: ["WHO APPROACHES THE FELT? Oh. Hello.", "HAIL, TRAVELLER! This is my indoor voice."],
    bye: ["GO, AND MAY YOUR STOPS HOLD!", "FAREWELL! Mind the step. IT HAS CLAIMED MANY."],
    barks: ["THE CARDS ARE HOT!", "I THIRST! Just water, thanks.", "ANOTHER DECK HAS FALLEN!"],
    topics: [
      {
        ask: "What do you deal here?",
        say: [
          "STRATEGIES! When word comes that one was saved or validated, I smite the table until it is a chip.",
          "A saved one rests upon the shelf. One that is SWITCHED ON, I bear to the high-limit table in my own two paws.",
          "I was a blacksmith. They said dealing was much the same. NOBODY HAS DARED CORRECT ME.",
        ],
        next: [
          {
            ask: "Can I forge my own?",
            say: [
              "ON THE SCRIPTS PAGE! In Python! Run it in shadow first, where it notes what it would have traded and spends nothing.",
              "And READ any script you did not write. It runs with all the engine’s powers and can reach your wallet key. I am loud about this one on purpose.",
            ],
          },
        ],
      },
      {
        ask: "Any blackjack advice?",
        say: [
          "Blackjack pays THREE TO TWO, in play chips, which are worth NOTHING, which is why the brave wager them ALL.",
          "But finish the hand. Walk off in the middle and the stake is MINE. I keep them in a little dish.",
        ],
      },
      {
        ask: "Why “the Unquenched”?",
        say: ["Nine years ago I ordered a lemonade from the round bar.", "Lou says it is coming."],
      },
    ],
  },
  {
    id: "Kit",
    name: "Kit Shufflesong",
    title: "Trainee Dealer (Self-Declared Poet) · Card Room",
    greet: [
      "A guest! A guest! At my request!\nI’ll do my… something. Something. Best.",
      "Roses are red, and so are the hearts.\nI dropped the whole deck. That’s how my shift starts.",
    ],
    bye: [
      "Farewell, adieu, and off you go!\nPlease say that I was good to Bo.",
      "Parting is such sweet… shuffle? I’ll fix it later.",
    ],
    barks: ["What rhymes with “slippage”?", "Fifty-one. Close enough.", "O Rarudo, where art thou?"],
    topics: [
      {
        ask: "What are you learning?",
        say: [
          "A script is saved, a chip is dealt,\nI slide it proudly down the felt.",
          "And when a script has logged a line,\nI read it out as if it’s mine.",
          "And should it crash, it’s switched off quick\nand places no… no order. Ick. That one’s true, it just doesn’t scan.",
        ],
      },
      {
        ask: "Is that a card up your sleeve?",
        say: [
          "That is Rarudo. He is an ace, and he is my muse. He is not in play. He is in residence.",
          "He counts as one or as eleven,\nand I have been on probation since seven.",
        ],
      },
    ],
  },
  {
    id: "Quinn",
    name: "Quinn Hindsight",
    title: "Historian of Hands · Practice Table",
    greet: [
      "Ah. In retrospect, your arrival was inevitable.",
      "Welcome. You should have been here yesterday. It was all so obvious.",
    ],
    bye: ["You will turn out to have been leaving.", "Come back last week. I shall know everything."],
    barks: ["Called it. Afterwards.", "Obvious, in retrospect.", "Ah, last Tuesday. What an era."],
    topics: [
      {
        ask: "What is the practice table for?",
        say: [
          "History, my dear colleague. When a backtest is reported to us, this table replays its actual curve, every dip of it.",
          "It turns green if the strategy kept an edge after fees. Many a great empire was profitable before fees.",
          "The runs you start yourself do not reach me, alas; read those where you ran them. I am working from a gap in the record.",
        ],
        next: [
          {
            ask: "So green means it will work?",
            say: [
              "Green means it would have worked. I have given my life to that tense.",
              "A backtest can rule an idea out. It cannot promise you one. The future has published nothing, and I do not cite it.",
            ],
          },
        ],
      },
      {
        ask: "What is your greatest prediction?",
        say: [
          "I foresaw the last eleven crashes, each within a week of its ending.",
          "For your own memoirs, see the Daily P&L on the History page. It counts only trades that are over. The best kind.",
        ],
      },
    ],
  },
  {
    id: "Nova",
    name: "Nova Overfit",
    title: "Keeper of the Lucky Streak · Practice Table",
    greet: [
      "Left foot first! You came in left foot first! That’s HUGE.",
      "Don’t move. We’re up two percent since you stood there.",
    ],
    bye: ["Leave exactly the way you came! Exactly!", "Bye! I’m adding you as a parameter!"],
    barks: ["Three in a row! It’s a LAW!", "Nobody wash anything!", "Just one more parameter…"],
    topics: [
      {
        ask: "What do you do here?",
        say: [
          "Backtests! You run a strategy over recorded prices, and when the result reaches us we stamp it. Edge or no edge!",
          "Mine wins every time! It only buys on rainy Tuesdays at 4:07 if I’ve had soup.",
          "It’s never won on data I hadn’t seen yet. But that data is very new. It’ll learn.",
        ],
      },
      {
        ask: "How long is a lucky streak?",
        say: [
          "The Guide says twenty trades are mostly luck, and you should let a few hundred resolve on a small balance first.",
          "So I keep my streak at nineteen and stop looking. The slots pay back about 94 in 100, by the way. But not in THESE socks!",
        ],
      },
    ],
  },
  {
    id: "Tess",
    name: "Tess Farewell",
    title: "Bet Runner, Very Emotional · High-Limit Table",
    greet: [
      "Oh, hello. No, I’m fine. One of them just filled.",
      "You came to see them off? That’s so… give me a second.",
    ],
    bye: ["Everyone leaves. At least you said so first.", "Go. Don’t look back. Take a scarf."],
    barks: ["They fill so fast…", "Write when you settle!", "It’s just felt in my eye."],
    topics: [
      {
        ask: "Where do the bets go?",
        say: [
          "Each one is an order. I tuck it into a capsule, and up the brass chute it goes, to the exchange. All alone. With a limit price.",
          "If it wins, it comes home through the payout window and they carry it to the cage. So big. I hardly know it.",
          "In Paper it’s only pretend, and nothing reaches the exchange. I cry the same amount. It’s good practice.",
        ],
        next: [
          {
            ask: "And if it doesn’t win?",
            say: [
              "A contract pays a dollar or nothing. Then the alarm goes, and Rex runs over, and it’s written into History.",
              "There was one called Yes At Forty-One. He had such a lovely edge. Please only send what you can bear to lose.",
            ],
          },
        ],
      },
      {
        ask: "Do they all get filled?",
        say: [
          "No. Some just sit in the order book, all dressed up, and nobody comes.",
          "After a while the bot cancels them. An old order tends to fill just as the news turns against it. I had a fiancé like that.",
        ],
      },
    ],
  },
  {
    id: "Max",
    name: "Max Sizewell",
    title: "Senior Conviction Officer · High-Limit Table",
    greet: [
      "Max Sizewell. Firm handshake. Capped, but firm.",
      "Champ! Love the energy. Let’s allocate two percent of it.",
    ],
    bye: ["Go big, champ. Within limits.", "Let’s circle back at settlement."],
    barks: ["ALL IN! Up to the cap.", "I feel it in my spreadsheet.", "Conviction, people!"],
    topics: [
      {
        ask: "Who decides how much to bet?",
        say: [
          "I bring the vision: everything, on everything. Then the bot sizes the stake by its edge, and we go with that.",
          "Then come the rails. A cap per order. A cap per day. A stop that halts the buying but never the closing.",
          "I have been overruled on every order since we opened. That, champ, is a track record.",
        ],
      },
      {
        ask: "Can an AI agent raise the limits?",
        say: [
          "I took one to lunch about it. An agent’s own rules can only narrow the rails. Narrow! I had to look it up.",
          "Widening is your department. Have I mentioned that you look terrific?",
        ],
      },
      {
        ask: "Have you ever been wrong?",
        say: [
          "I’ve been early. Twice I was early until the market closed.",
          "It resolved No. I consider that an opening offer.",
        ],
      },
    ],
  },
  {
    id: "Goldie",
    name: "Goldie Coinbiter",
    title: "Cage Warden · Cashier Cage",
    greet: [
      "Paws where I can see ’em, sugar. Are they real? Give one here.",
      "If it ain’t settled, I ain’t interested.",
    ],
    bye: ["Off you go. I counted you on the way in.", "Keep your key to yourself, sugar. Even from me."],
    barks: ["Tastes settled.", "There goes another tooth.", "“Unrealised.” Pah."],
    topics: [
      {
        ask: "What goes into the cage?",
        say: [
          "Settled wins. The market’s resolved, the bag’s come through the window, and I’ve had it between my teeth.",
          "Don’t come telling me a position is up. “Up” is a mood. I can’t bite a mood.",
        ],
        next: [
          {
            ask: "So that pile is my money?",
            say: [
              "That pile’s a scrapbook, sugar. It only grows; nobody carries the losses out. For the truth, read the P&L up top.",
              "Your money’s in your own wallet, and the key stays on your computer. It goes in the Wallet page and nowhere else. Anybody asks for it, send ’em to my teeth.",
            ],
          },
        ],
      },
      {
        ask: "What’s that green coin?",
        say: [
          "Cursed. Whoever holds it feels sure about things.",
          "I bit it once and woke up owning nine hundred contracts on the weather. Don’t look at it. It likes that.",
        ],
      },
    ],
  },
  {
    id: "Penny",
    name: "Penny Tallymark",
    title: "Counter of Small Things · Cashier Cage",
    greet: [
      "…four thousand and six, four thousand and… oh. Hello. One. Two…",
      "Hello! You took eleven steps to get here. Lovely ones.",
    ],
    bye: ["That’s one goodbye. Thank you.", "Bye! Where was I? Oh no. One…"],
    barks: ["…nine hundred and twelve…", "Ooh, half a cent!", "Nobody say a number."],
    topics: [
      {
        ask: "What are you counting?",
        say: [
          "Wins. Each time one of the bot’s positions settles in your favour, a bag comes in, and Goldie or I put it on the pile.",
          "Everyone cheers for the big ones. I like the forty-cent ones. They tried just as hard.",
        ],
      },
      {
        ask: "What if I run out of chips?",
        say: [
          "Under fifty, come to the counter and we’ll set you back to a thousand. They’re play chips, so it’s free.",
          "At exactly fifty you aren’t broke. I’m sorry. I do count the refills, but only fondly.",
        ],
      },
      {
        ask: "Why do some figures show a dash?",
        say: [
          "A dash means nobody knows. Zero means somebody counted and there weren’t any. The app never swaps one for the other.",
          "Max once called them “basically the same”. That was two hundred and six days ago. I haven’t blinked at him since.",
        ],
      },
    ],
  },
  {
    id: "Rex",
    name: "Rex Hedgeworth",
    title: "Head of Security (Sunglasses Indoors) · Cashier Cage",
    greet: [
      "Hedgeworth. Security. Are you the guest or the plant?",
      "I’ve had my eye on you. Roughly. Keep talking so I can aim it.",
    ],
    bye: ["Move along. Whichever way that is.", "This conversation stayed within limits."],
    barks: ["Perimeter’s dark. As usual.", "Who put a pillar here?", "Exposure nominal."],
    topics: [
      {
        ask: "What do you guard?",
        say: [
          "The rails. Cap per order. Cap per day. Daily stop. A loss lands or a rule trips, the alarm goes and I run. Usually the right way.",
          "The stop halts buying. Never closing. You don’t lock the exits in a fire.",
        ],
        next: [
          {
            ask: "So I can’t lose more than the stop?",
            say: [
              "Negative. It stops new entries. What’s open stays open and can still lose, unless you switched on “Sell out on daily loss”.",
              "Set it to zero and there’s no stop at all. Then it’s just me. Look at me. Set the stop.",
            ],
          },
        ],
      },
      {
        ask: "Do you trust the AI agents?",
        say: [
          "I don’t trust the coat rack. An agent’s rules can tighten the rails. Loosen, no.",
          "It tries something it may not, the call’s refused and it gets sent over here. I give it the stare. Or I give Penny the stare. She tells me after.",
        ],
      },
      {
        ask: "Why the sunglasses?",
        say: ["Reduces exposure.", "Also I wear a second pair underneath. It’s called a hedge."],
      },
    ],
  },
  {
    id: "Gus",
    name: "Gus Spinwhistle",
    title: "Wheel Whisperer · Roulette",
    greet: [
      "Easy now. Come at her from the side, where she can see you.",
      "Evenin’. Don’t mind Doris. She’s just been oiled.",
    ],
    bye: ["What goes around, friend. That’s the whole sayin’.", "Say goodbye to Doris. She notices."],
    barks: ["Whoa there, Doris.", "Who’s a good wheel?", "She’s off her oil today."],
    topics: [
      {
        ask: "When does the wheel spin?",
        say: [
          "For the bot? Two occasions. When word comes that an optimizer run has finished, or when a saved schedule switches strategy on the hour.",
          "Then I give Doris her head and walk the report over to the boss. She don’t pick nothin’, mind. She just likes to be included.",
        ],
        next: [
          {
            ask: "Whose hour would that be?",
            say: [
              "UTC, friend. A runner’s schedule says which strategy works which hours, same as a farm.",
              "Doris don’t hold with daylight saving. We tried it once and she ran backwards till April.",
            ],
          },
        ],
      },
      {
        ask: "Is red due?",
        say: [
          "Thirty-seven pockets, one zero, and no memory whatsoever. Nothin’ is ever due.",
          "Twenty years I’ve groomed that wheel, and every mornin’ she meets me for the first time. Keeps things fresh.",
        ],
      },
    ],
  },
  {
    id: "Ivy",
    name: "Ivy Overclock",
    title: "Croupier, Has Not Slept · Roulette",
    greet: [
      "Hi hello place your bets is it still Thursday which Thursday",
      "I’m AWAKE. Sorry. Nobody asked. Hello to both of you.",
    ],
    bye: ["Night night! Ha! Imagine!", "Bye I’ll just rest my eyes one at a time"],
    barks: ["I can hear the carpet.", "No more bets. No more naps.", "Was that a blink? Whose?"],
    topics: [
      {
        ask: "What keeps you up?",
        say: [
          "The fifteen-minute crypto markets, there’s a new one every fifteen minutes, that’s ninety-six a day and NONE of them is bedtime.",
          "And a runner can change strategy on the hour, and then the wheel has to spin, so I check the clock. Every second. It’s going great.",
        ],
      },
      {
        ask: "Can’t you rest when I close the window?",
        say: [
          "Oh no no no, closing the window doesn’t stop the app, the engines keep right on trading, everybody thinks that.",
          "You have to choose Quit in the tray menu. I’ve heard it’s lovely. I’ve heard it’s like a long blink.",
        ],
      },
    ],
  },
  {
    id: "captain",
    name: "Pit Boss Pelko",
    title: "Boss of the Floor · VIP Lounge",
    greet: [
      "Well, look who it is. The owner. Everybody act solvent.",
      "Pelko. I run this floor. You run me. Don’t spread it around.",
    ],
    bye: ["Enjoy the joint. You’re payin’ for the electricity.", "Scram. Respectfully."],
    barks: [
      "I see everything. It’s tiring.",
      "Look busy, the owner’s here.",
      "Nice carpet. Don’t stare at it.",
    ],
    topics: [
      {
        ask: "What is this place?",
        say: [
          "Your bot’s workday, with chandeliers. Every bet my crew runs is an order the app really placed, on paper or with real money.",
          "See “practice” next to the P&L? Then it’s the practice engine, and markets and money are all made up. No mark, check whether you’re in Paper or Live.",
          "What you do at the tables is play chips. We’re the only casino in town where the gambling is the safe part.",
        ],
      },
      {
        ask: "Who waits in the lounge?",
        say: [
          "Your AI agents. One of ’em calls a tool, it gets off my sofa and walks to the room in question. Never tips.",
          "When one needs an order approved, the request comes to me.",
        ],
        next: [
          {
            ask: "And you approve it?",
            say: [
              "Me? I announce it. With gravitas. You approve it or you turn it down, over on the AI Agents page.",
              "They offered me the authority once. I read what it involved and took the cigar instead.",
            ],
          },
        ],
      },
      {
        ask: "Does the house always win?",
        say: [
          "Kid, out there you ain’t the house. None of these strategies has a proven edge. Says so in the Guide, and I had it framed.",
          "Start on paper. Go small. Anybody promises you a sure thing, count your fingers, then count his.",
        ],
      },
    ],
  },
];

/**
 * Built once, when the module loads, from the list above. Lookup is exact and case-sensitive:
 * "Ada" and "captain" find a persona, while "ada" or a full display name gives undefined, so a
 * caller has to handle a miss. Two entries with the same `id` would raise no error; the later one
 * would replace the earlier. The order of the list therefore matters only for duplicates and for
 * iteration. The values are the list's own objects, not copies, and `ReadonlyMap` guards against
 * changes at compile time only. The club's personas and the hall's bartender are not in it.
 */
export const PERSONA_BY_ID: ReadonlyMap<string, DialoguePersona> = new Map(
  CREW_PERSONAS.map((persona) => [persona.id, persona]),
);
