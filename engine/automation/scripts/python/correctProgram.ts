/** A few bytes of the interpreter's program, as they are and as they have to be */
const corrections: [was: string, becomes: string][] = [
  // The flags of a new dict: 4 lets it keep the order of its keys, as Python's do.
  ["20004101360200200020013602080b", "20004105360200200020013602080b"],
  // A number gets more digits until it reads back as the same, from 15 on. From 16 on, 0.07 is 0.07000000000000001.
  ["411020054110481b220c", "410f2005410f481b220c"],
];

export function correctProgram(program: Buffer): Buffer {
  for (const [was, becomes] of corrections) program.write(becomes, program.indexOf(was, "hex"), "hex");
  return program;
}
