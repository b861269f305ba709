import { concatBytes } from '@noble/hashes/utils.js'
import { sendRequest } from '#coins/bitcoin/device-app/legacy/device-requests.ts'
import { cutToAccount, serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { APDU_MAX_PAYLOAD } from '#device/apdu/apdu-builder.ts'
import { PartMark, ZcashInstruction } from './app-codes.ts'

type Rule = [fault: (levels: string[]) => string | undefined, message: string]

const isHardened = (level = '') => level.endsWith("'")
const unless = (isRight: boolean, offender: string | undefined) =>
  isRight ? undefined : (offender ?? '')

/** The first that a path breaks is reported, with what breaks it. */
const pathRules: Rule[] = [
  [
    levels => unless(levels.length === 5, levels.join('/')),
    'must have exactly 5 levels purpose/coin/account/change/index',
  ],
  [
    levels =>
      unless(
        levels.every(level => /^\d+'?$/.test(level)),
        levels.join('/'),
      ),
    'contains non-numeric components',
  ],
  [([purpose]) => unless(purpose === "44'", purpose), "purpose must be 44'"],
  [([, coin]) => unless(isHardened(coin), coin), 'coin type must be hardened'],
  [([, , account]) => unless(isHardened(account), account), 'account must be hardened'],
  [([, , , change]) => unless(change === '0', change), 'change must be 0'],
]

/** The private keys of an account lie elsewhere than the transparent ones (ZIP 32). */
export function splitShieldedPath(text: string): { orchard: string; transparent: string } {
  const transparent = text.replace(/^m\//, '')
  const levels = transparent.split('/')
  for (const [findFault, message] of pathRules) {
    const fault = findFault(levels)
    if (fault === undefined) continue
    throw new Error(`Shielded address derivation path ${message} (got "${fault}")`)
  }
  return { orchard: `32'/${levels[1]}/${levels[2]}`, transparent }
}

/** The device computes the address by itself, and shows it when the user is to compare it. */
export async function getShieldedAddress(
  transport: DeviceTransport,
  path: string,
  checkOnDevice: boolean,
): Promise<string> {
  const { orchard, transparent } = splitShieldedPath(path)
  const data = concatBytes(serializeDerivationPath(orchard), serializeDerivationPath(transparent))
  const request = { p1: Number(checkOnDevice), data }
  return readAddress(await sendRequest(transport, ZcashInstruction.GET_SHIELDED_ADDRESS, request))
}

function readAddress(reply: Uint8Array): string {
  if (reply.length === APDU_MAX_PAYLOAD)
    throw new TransportError('Response requires continuation which is not supported')
  const [high, low] = reply
  if (high === undefined || low === undefined) throw new TransportError('Address length is missing')
  const end = 2 + high * 256 + low
  if (reply.length < end || end === 2) throw new TransportError('Address is missing')
  if (reply.length > end) throw new TransportError('Unexpected trailing bytes in response')
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(reply.slice(2))
  } catch (cause) {
    throw new TransportError('Address is not valid UTF-8', {}, { cause })
  }
}

const UNIFIED_KEY = 0x00
/** No key is that long. */
const MOST_PARTS = 16

/** The key that reads all payments of the account, and spends none. */
export async function getFullViewingKey(transport: DeviceTransport, path: string): Promise<string> {
  const { orchard, transparent } = splitShieldedPath(path)
  const accountPath = cutToAccount(transparent)
  const data = concatBytes(serializeDerivationPath(orchard), serializeDerivationPath(accountPath))
  const ask = (p1: number, data: Uint8Array) =>
    sendRequest(transport, ZcashInstruction.GET_FULL_VIEWING_KEY, { p1, p2: UNIFIED_KEY, data })
  const parts = [await ask(PartMark.FIRST, data)]
  // A full answer has a successor.
  while (parts.at(-1)?.length === APDU_MAX_PAYLOAD) {
    if (parts.length === MOST_PARTS) throw new TransportError('The viewing key has no end')
    parts.push(await ask(PartMark.NEXT, new Uint8Array()))
  }
  const key = new TextDecoder().decode(concatBytes(...parts))
  if (!/^uview\w+$/.test(key)) throw new TransportError('The device gave no viewing key')
  return key
}
