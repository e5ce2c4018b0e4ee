// What the engine uses beyond Node's own types.
declare namespace WebAssembly {
  class Module {
    constructor(bytes: Uint8Array);
    static imports(module: Module): { module: string; name: string }[];
  }
  class Instance {
    constructor(module: Module, imports: object);
    readonly exports: object;
  }
}

// The build puts such files into the program.
declare module "*?url&inline" {
  const url: string;
  export default url;
}
declare module "*?raw" {
  const text: string;
  export default text;
}
