/*
 * Runs the state of one talk without drawing it or reading input. A session alternates between two
 * modes: in "say" a line types itself out as `update` adds time, and in "choose" the menu waits
 * for an index. `advance` steps through the spoken lines and then opens the menu, while `choose`
 * turns a menu entry into a queue of lines and goes back to "say". Choosing the goodbye takes the
 * same path, except that stepping past its line closes the session instead of reopening the menu.
 * The persona is only read; the marks, the queue and the current menu belong to the session.
 */
import { defaultRng } from "../../kit/random";
import { type DialoguePersona, type DialogueTopic, pickBark } from "./DialoguePersona";

/**
 * One row of the menu as `options` hands it out. It carries no link back to its topic, so a choice
 * is made by the row's index.
 */
export interface TalkOption {
  text: string;
  /**
   * True once the question was chosen in this session. It only marks the row, since `choose`
   * accepts an asked question again.
   */
  asked: boolean;
}

/**
 * With `dt` in seconds, a line of 24 characters takes 24 / 52, or about 0.46 seconds, to type.
 */
const CHARACTERS_PER_S = 52;
/**
 * One shared object ends each menu, and its `asked` stays false. `choose` knows it by having no
 * topic at its index, not by its text.
 */
const GOODBYE: TalkOption = { text: "Goodbye.", asked: false };

/** One conversation: a greeting, questions and their answers, a goodbye. */
export class TalkSession {
  readonly persona: DialoguePersona;
  /**
   * Starts as "say" because the greeting is spoken before the first menu. It also decides what a
   * click means in `Conversation`: a step forward in "say", a hit test on the options in "choose".
   */
  mode: "say" | "choose" = "say";
  /**
   * The whole current line, even while it is still being typed; `shown` tells how much of it has
   * appeared. It keeps the last spoken line while the menu is open.
   */
  line: string;
  /** How many of the line's characters are typed; a fraction counts as none. */
  shown = 0;
  /** The highlighted option, which `advance` chooses. */
  readonly sel = 0;
  /**
   * Set by `advance` once the goodbye has been typed in full and stepped past. Nothing sets it
   * back, so another talk needs a new session.
   */
  closed = false;
  /**
   * Holds question texts, not topics, so two topics of one persona with the same `ask` would be
   * marked together. The marks outlast a change of menu but not the session.
   */
  readonly #asked = new Set<string>();
  readonly #byeLine: string;
  /**
   * The lines still to come, without the one in `line`. It is empty during the greeting, which is
   * why the greeting is a single line followed straight by the menu.
   */
  #queue: string[] = [];
  /**
   * The topics on offer, without the goodbye. Its indexes match those of `options`, which puts the
   * goodbye after them, at index `#menu.length`.
   */
  #menu: readonly DialogueTopic[];
  #isLeaving = false;

  /**
   * Draws from `random` twice, first for the greeting and then for the goodbye, so a repeatable
   * source has to supply its numbers in that order. Both should lie from 0 to 1, as `pickBark`
   * expects. An empty list of greetings or goodbyes is allowed and gives "...".
   */
  constructor(persona: DialoguePersona, random = defaultRng) {
    this.persona = persona;
    this.line = pickBark(persona.greet, random());
    // Picked now but spoken only when the goodbye is chosen. Questions asked in between do not
    // change it.
    this.#byeLine = pickBark(persona.bye, random());
    this.#menu = persona.topics;
  }

  /**
   * Built anew at each read, so the `asked` marks are current. It is never empty: a persona
   * without topics still offers the goodbye, at index 0.
   */
  get options(): TalkOption[] {
    return [...this.#menu.map(({ ask }) => ({ text: ask, asked: this.#asked.has(ask) })), GOODBYE];
  }

  /**
   * False in "choose", and false as soon as `shown` reaches the line's length. An empty line
   * therefore counts as typed at once.
   */
  get typing(): boolean {
    return this.mode === "say" && this.shown < this.line.length;
  }

  update(dt: number): void {
    // The cap makes `shown` land exactly on the length, even after a long frame. At 20 of 24
    // characters, a `dt` of 0.1 would add 5.2, and the result is 24 rather than 25.2.
    if (this.typing) this.shown = Math.min(this.line.length, this.shown + CHARACTERS_PER_S * dt);
  }

  /**
   * The one step forward that a key or a click asks for, with the cases tried in order. A line
   * that is still typing is completed first, so going on takes a second call. Queued lines come
   * before the check for leaving, and the menu opens only when neither applies. An answer of two
   * boxes thus takes up to four calls from its start to the menu, two for each box.
   */
  advance(): void {
    if (this.closed) return;
    // `sel` stays 0, so this picks the first topic, or the goodbye when the menu has no topics.
    if (this.mode === "choose") this.choose(this.sel);
    else if (this.typing) this.shown = this.line.length;
    else if (this.#queue.length > 0) this.#sayNext();
    else if (this.#isLeaving) this.closed = true;
    else this.mode = "choose";
  }

  /**
   * Takes an index into `options`, counted from 0, and ignores it while a line is being said. With
   * three topics, 0 to 2 ask a question and 3 says goodbye.
   */
  choose(index: number): void {
    // The second test drops an index without an option. That covers the -1 which `findIndex` gives
    // for a click beside the options, and a digit key above the number of rows.
    if (this.mode !== "choose" || !this.options[index]) return;
    const topic = this.#menu[index];
    if (topic) {
      this.#asked.add(topic.ask);
      // Follow-up questions last for one choice: asking one that has no `next` of its own brings
      // back the persona's first menu. A missing and an empty `next` count the same. The menu is
      // swapped before the answer is spoken, but it can't be chosen from until `advance` returns
      // to "choose".
      this.#menu = topic.next?.length ? topic.next : this.persona.topics;
    }
    // The index has passed the check above, so a missing topic can only mean the goodbye.
    this.#isLeaving = !topic;
    // `#sayNext` removes lines from the queue, so the answer is copied. Shifting `topic.say`
    // itself would empty the persona's text, and asking again would give "...".
    this.#queue = topic ? [...topic.say] : [this.#byeLine];
    this.#sayNext();
  }

  /**
   * Moves the next line from the queue into `line` and starts its typing from nothing. An answer
   * with no lines still shows one box, with "...", so the talk does not stall.
   */
  #sayNext(): void {
    this.mode = "say";
    this.line = this.#queue.shift() ?? "...";
    // Without this reset the new line would begin with as many characters shown as the previous
    // one had.
    this.shown = 0;
  }
}
