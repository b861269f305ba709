/** Who can be paid: by number, or by an address that other chains use, too. */
export type HederaRecipient = { number: bigint } | { evmAddress: string }

const ENTITY = /^0\.0\.(0|[1-9]\d{0,18})(?:-([a-z]{5}))?$/
const EVM_ADDRESS = /^0x[\da-f]{40}$/i

export type AddressProblem = 'format' | 'checksum'

export function readRecipient(text: string): HederaRecipient | AddressProblem {
  if (EVM_ADDRESS.test(text)) return { evmAddress: text.toLowerCase() }
  const [, number, checksum] = ENTITY.exec(text) ?? []
  if (number === undefined) return 'format'
  if (checksum && checksum !== computeChecksum(`0.0.${number}`)) return 'checksum'
  return { number: BigInt(number) }
}

export const isProblem = (read: HederaRecipient | AddressProblem): read is AddressProblem =>
  typeof read === 'string'

/** As the network writes it: without the checksum. */
export const toPlainAddress = (text: string): string => text.replace(/-[a-z]{5}$/, '')

/** Of an account or a token. */
export function readEntityNumber(id: string): bigint {
  const read = readRecipient(id)
  if (isProblem(read) || !('number' in read)) throw new Error(`${id} is no entity of the network`)
  return read.number
}

/** By which contracts know a recipient, as far as the address itself tells. */
export function toEvmAddress(text: string): string | undefined {
  const read = readRecipient(text)
  if (isProblem(read)) return undefined
  return 'number' in read ? `0x${read.number.toString(16).padStart(40, '0')}` : read.evmAddress
}

/** The five letters that guard an account's number against typing errors on the main network. */
export function computeChecksum(id: string): string {
  const digits = [...id].map(character => (character === '.' ? 10 : Number(character)))
  const sumEach = (first: number) =>
    digits.reduce((sum, digit, index) => (index % 2 === first ? sum + digit : sum), 0) % 11
  const weighted = digits.reduce((sum, digit) => (sum * 31 + digit) % 26 ** 3, 0)
  const head = ((id.length % 5) * 11 + sumEach(0)) * 11 + sumEach(1)
  const sum = (head * 26 ** 3 + weighted) % 26 ** 5
  let rest = Number((BigInt(sum) * 1_000_003n) % BigInt(26 ** 5))
  let letters = ''
  for (let place = 0; place < 5; place++) {
    letters = String.fromCharCode(97 + (rest % 26)) + letters
    rest = Math.floor(rest / 26)
  }
  return letters
}
