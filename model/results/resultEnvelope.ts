/** The reply of a request that changes something; pages show its message. */
export type ResultEnvelope<Data = undefined> =
  { ok: true; data?: Data; message?: string } | { ok: false; message: string };

export function okResult<Data = undefined>(data?: Data, message?: string): ResultEnvelope<Data> {
  return { ok: true, data, message };
}

export function failResult(message: string): { ok: false; message: string } {
  return { ok: false, message };
}
