/** One request to the device. */
export type Apdu = { cla: number; ins: number; p1: number; p2: number; data: Uint8Array }

/** The device's reply: its data and, apart from it, the two bytes of the status word. */
export type ApduResponse = { data: Uint8Array; statusCode: Uint8Array }

export function encodeApdu({ cla, ins, p1, p2, data }: Apdu): Uint8Array {
  return Uint8Array.of(cla, ins, p1, p2, data.length, ...data)
}

/** Nothing when the reply is too short to hold a status word. */
export function decodeApduResponse(reply: Uint8Array): ApduResponse | undefined {
  if (reply.length < 2) return undefined
  return { data: reply.slice(0, -2), statusCode: reply.slice(-2) }
}
