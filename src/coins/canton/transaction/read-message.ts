import { readProtobufFields } from '#core/encoding/protobuf.ts'

/** The fields of a protobuf message, by their numbers. Where one repeats that should not, the last one counts. */
export type Message = ReturnType<typeof readMessage>

const decoder = new TextDecoder('utf-8', { fatal: true })

export function readMessage(bytes: Uint8Array) {
  const fields = [...readProtobufFields(bytes)]
  const all = (number: number) => fields.filter(field => field.number === number)
  const find = (number: number) => all(number).at(-1)?.data

  return {
    bytes,
    has: (number: number) => all(number).length > 0,
    find,
    list: (number: number) => all(number).map(({ data = new Uint8Array() }) => data),
    text: (number: number) => decoder.decode(find(number)),
    texts: (number: number) => all(number).map(({ data }) => decoder.decode(data)),
    number: (number: number) => all(number).at(-1)?.value ?? 0n,
    /** A message that may be missing: all its fields are then empty. */
    message: (number: number): Message => readMessage(find(number) ?? new Uint8Array()),
    messages: (number: number): Message[] =>
      all(number).map(({ data = new Uint8Array() }) => readMessage(data)),
    /** The one that is there, of those of which there can only be one. */
    first: () => fields.at(-1),
  }
}
