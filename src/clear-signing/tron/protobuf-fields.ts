export type ProtobufField = { number: number; value?: number; data?: Uint8Array }

/** All fields of a message, up to the first that cannot be read. */
export function* readProtobufFields(bytes: Uint8Array): Generator<ProtobufField> {
  let offset = 0
  while (offset < bytes.length) {
    const field = readField(bytes, offset)
    if (!field) return
    yield field
    offset = field.end
  }
}

/** The content of the first field with this number. */
export function findProtobufData(
  bytes: Uint8Array | undefined,
  number: number,
): Uint8Array | undefined {
  for (const field of bytes ? readProtobufFields(bytes) : []) {
    if (field.number === number) return field.data
  }
  return undefined
}

const fixedSizes = new Map([
  [1, 8],
  [5, 4],
])

function readField(
  bytes: Uint8Array,
  offset: number,
): (ProtobufField & { end: number }) | undefined {
  const key = readVarint(bytes, offset)
  if (!key) return undefined
  const [number, wireType] = [Math.floor(key.value / 8), key.value % 8]
  const fixedSize = fixedSizes.get(wireType)
  if (fixedSize) return endWithin(bytes, { number, end: key.end + fixedSize })
  if (wireType !== 0 && wireType !== 2) return undefined

  const varint = readVarint(bytes, key.end)
  if (!varint || wireType === 0) return varint && { number, ...varint }
  const end = varint.end + varint.value
  return endWithin(bytes, { number, end, data: bytes.subarray(varint.end, end) })
}

function endWithin<Field extends { end: number }>(
  bytes: Uint8Array,
  field: Field,
): Field | undefined {
  return field.end <= bytes.length ? field : undefined
}

/** Of 64 bits. */
const LONGEST_VARINT = 10

function readVarint(bytes: Uint8Array, offset: number): { value: number; end: number } | undefined {
  let value = 0
  for (let index = 0; index < LONGEST_VARINT; index++) {
    const byte = bytes[offset + index]
    if (byte === undefined) return undefined
    value += (byte & 0x7f) * 2 ** (7 * index)
    if (byte < 0x80) return { value, end: offset + index + 1 }
  }
  return undefined
}
