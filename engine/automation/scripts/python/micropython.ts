import wasm from "@micropython/micropython-webassembly-pyscript/micropython.wasm?url&inline";
import { correctProgram } from "./correctProgram";

/** What the interpreter gets from outside */
interface Surroundings {
  /** Milliseconds since the epoch */
  now(): number;
  /** A whole number of 32 bits */
  random(): number;
  print(bytes: Uint8Array): void;
}

type WasmFunction = (...values: number[]) => number;

type Exports = Record<
  | "malloc"
  | "free"
  | "setThrew"
  | "emscripten_stack_init"
  | "emscripten_stack_get_current"
  | "_emscripten_stack_restore"
  | "__wasm_call_ctors"
  | "mp_js_init"
  | "mp_js_do_exec"
  | "mp_js_do_import"
  | "proxy_c_init"
  | "proxy_c_to_js_lookup_attr"
  | "proxy_c_to_js_call",
  WasmFunction
> & {
  memory: { buffer: ArrayBuffer; grow(pages: number): number };
  __indirect_function_table: { get(index: number): WasmFunction };
};

/** Its calls may be about 150 deep. */
const STACK_WORDS = 2048;
/** Grows by as much as it holds. */
const FIRST_HEAP_BYTES = 3 * 2 ** 20;
/** Garbage is collected only between calls. */
const MOST_MEMORY_BYTES = 64 * 2 ** 20;
const PAGE_BYTES = 65_536;

/** A value takes three words: its kind, and for a text its length and address. */
const VALUE_BYTES = 12;
const TEXT = 5;

const NO_SUCH_FILE = -44;

let program: WebAssembly.Module | null = null;

/**
 * A Python interpreter with a memory of its own. Only text goes in and out: it has no way to files, to
 * the network or to JavaScript. The package's own JavaScript would open one, so only its program is loaded. The names
 * called here are that program's inner ones, which is why package.json names an exact version.
 */
export class MicroPython {
  readonly #exports: Exports;
  /** Where each call leaves its result */
  readonly #result: number;
  readonly #main: number;
  readonly #functions = new Map<string, number>();

  /** `code` holds the functions to be called. */
  constructor(code: string, surroundings: Surroundings) {
    program ??= new WebAssembly.Module(
      correctProgram(Buffer.from(wasm.slice(wasm.indexOf(",") + 1), "base64")),
    );
    const imports: Record<string, Record<string, WasmFunction>> = {};
    for (const { module, name } of WebAssembly.Module.imports(program))
      imports[module] = { ...imports[module], [name]: this.#provide(name, surroundings) };
    this.#exports = new WebAssembly.Instance(program, imports).exports as unknown as Exports;
    this.#exports.emscripten_stack_init();
    this.#exports.__wasm_call_ctors();
    this.#exports.mp_js_init(STACK_WORDS, FIRST_HEAP_BYTES);
    this.#exports.proxy_c_init();
    this.#result = this.#exports.malloc(VALUE_BYTES);
    this.#exports.mp_js_do_exec(...this.#write(code), this.#result);
    this.#main = this.#refer((name, result) => this.#exports.mp_js_do_import(name, result), "__main__");
  }

  /** The function takes and returns texts, and raises nothing. */
  call(name: string, ...texts: string[]): string {
    const values = this.#exports.malloc(VALUE_BYTES * texts.length);
    for (const [index, text] of texts.entries()) {
      const [address, length] = this.#write(text);
      this.#words(values + VALUE_BYTES * index).set([TEXT, length, address]);
    }
    this.#exports.proxy_c_to_js_call(this.#find(name), texts.length, values, this.#result);
    this.#exports.free(values);
    const [kind, length = 0, address = 0] = this.#words(this.#result);
    if (kind !== TEXT) throw new Error("its interpreter has failed");
    return Buffer.from(this.#exports.memory.buffer, address, length).toString();
  }

  #find(name: string): number {
    let found = this.#functions.get(name);
    if (found === undefined) {
      const lookUp = (text: number, result: number) =>
        this.#exports.proxy_c_to_js_lookup_attr(this.#main, text, result);
      found = this.#refer(lookUp, name);
      this.#functions.set(name, found);
    }
    return found;
  }

  /** The interpreter's number for the object that it finds by this name */
  #refer(find: (name: number, result: number) => void, name: string): number {
    const [address] = this.#write(name);
    find(address, this.#result);
    this.#exports.free(address);
    return this.#words(this.#result)[1] ?? 0;
  }

  /** Ends with a 0, as some of its functions want. */
  #write(text: string): [address: number, length: number] {
    const bytes = Buffer.from(`${text}\0`);
    const address = this.#exports.malloc(bytes.length);
    bytes.copy(new Uint8Array(this.#exports.memory.buffer), address);
    return [address, bytes.length - 1];
  }

  #words(address: number, count = VALUE_BYTES / 4): Uint32Array {
    return new Uint32Array(this.#exports.memory.buffer, address, count);
  }

  #provide(name: string, { now, random, print }: Surroundings): WasmFunction {
    if (name.startsWith("invoke_")) return this.#invoke;
    if (name.startsWith("__syscall_")) return () => NO_SUCH_FILE;
    const provided: Record<string, WasmFunction> = {
      mp_js_time_ms: now,
      mp_js_ticks_ms: () => Math.floor(performance.now()),
      mp_js_random_u32: random,
      emscripten_resize_heap: (bytes = 0) => {
        const { memory } = this.#exports;
        if (bytes >>> 0 > MOST_MEMORY_BYTES) throw new Error("it needs more memory than a script has");
        memory.grow(Math.ceil((bytes - memory.buffer.byteLength) / PAGE_BYTES));
        return 1;
      },
      _emscripten_throw_longjmp() {
        throw 0;
      },
      fd_write: (_file, parts = 0, count = 0, written = 0) => {
        const places = this.#words(parts, 2 * count);
        let length = 0;
        for (let index = 0; index < places.length; index += 2) {
          const [address, size = 0] = places.subarray(index);
          print(new Uint8Array(this.#exports.memory.buffer, address, size));
          length += size;
        }
        this.#words(written, 1)[0] = length;
        return 0;
      },
    };
    return provided[name] ?? refuse;
  }

  /** Calls back into the interpreter, whose errors jump out by throwing a number. */
  readonly #invoke: WasmFunction = (index = 0, ...values) => {
    const { __indirect_function_table, emscripten_stack_get_current, _emscripten_stack_restore, setThrew } =
      this.#exports;
    const stack = emscripten_stack_get_current();
    try {
      return __indirect_function_table.get(index)(...values);
    } catch (error) {
      if (typeof error !== "number") throw error;
      _emscripten_stack_restore(stack);
      return setThrew(1, 0);
    }
  };
}

function refuse(): never {
  throw new Error("it can't reach JavaScript");
}
