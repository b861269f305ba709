import { type ProtobufField, readProtobufFields } from '#core/encoding/protobuf.ts'

/** The fields of a protobuf message, by their numbers. Where one repeats that should not, the last one counts. */
export type Message = {
  bytes: Uint8Array
  has(number: number): boolean
  find(number: number): Uint8Array | undefined
  list(number: number): Uint8Array[]
  text(number: number): string
  texts(number: number): string[]
  number(number: number): bigint
  /** One that may be missing: all its fields are then empty. */
  message(number: number): Message
  messages(number: number): Message[]
  /** As they would be written again. */
  values(number: number): (Uint8Array | bigint | undefined)[]
  /** Of a choice between fields the one that counts: the last. */
  chosen(): ProtobufField | undefined
}

const decoder = new TextDecoder('utf-8', { fatal: true })

export function readMessage(bytes: Uint8Array): Message {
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
    message: (number: number): Message => readMessage(find(number) ?? new Uint8Array()),
    messages: (number: number): Message[] =>
      all(number).map(({ data = new Uint8Array() }) => readMessage(data)),
    values: (number: number) => all(number).map(({ value, data }) => data ?? value),
    chosen: () => fields.at(-1),
  }
}
