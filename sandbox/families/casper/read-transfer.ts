import { readBytes } from '../../device/bytes.ts'

export type CasperTransfer = { hash: Uint8Array; to: string; amount: bigint; id: string }

const toNumber = (bytes: Uint8Array): bigint =>
  BigInt(`0x${Buffer.from(bytes).reverse().toString('hex') || 0}`)

/** Finds each field by the table before them, as the device app does. */
function readTable(bytes: Uint8Array): Uint8Array[] {
  const reader = readBytes(bytes)
  const places = Array.from({ length: reader.number(4, true) }, () => {
    reader.number(2, true)
    return reader.number(4, true)
  })
  const fields = reader.take(reader.number(4, true))
  return places.map((place, index) => fields.slice(place, places[index + 1]))
}

export function readTransfer(bytes: Uint8Array): CasperTransfer {
  const [hash = bytes, payload = bytes] = readTable(bytes.slice(1))
  const fields = readBytes(readTable(payload)[5] ?? bytes)
  fields.take(6)
  const given = readBytes(fields.take(fields.number(4, true)))
  given.take(1)
  const values = new Map<string, Uint8Array>()
  for (let left = given.number(4, true); left > 0; left--) {
    const name = new TextDecoder().decode(given.take(given.number(4, true)))
    values.set(name, given.take(given.number(4, true)))
    given.take(name === 'id' ? 2 : 1)
  }
  const [to, amount, id] = ['target', 'amount', 'id'].map(name => values.get(name))
  return {
    hash,
    to: Buffer.from(to ?? []).toString('hex'),
    amount: toNumber(amount?.slice(1) ?? new Uint8Array()),
    id: id ? String(toNumber(id.slice(1))) : '',
  }
}
