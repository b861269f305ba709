import { z } from 'zod'
import { network } from '#core/network/network.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { getAleoConfig } from '../config.ts'
import { AleoBroadcastRejected } from '../errors.ts'
import { encryptProvingRequest, type ProvingRequest } from './sdk-service.ts'
import { buildUrl } from './service-urls.ts'

/** Milliseconds. A proof is much work for the prover, and others may wait for theirs. */
const LONGEST_PROOF = 10 * 60_000

export const serviceKey = z.object({ public_key: z.string(), key_id: z.string() })

const proved = z.object({
  transaction: z.object({ id: z.string() }),
  broadcast_result: z.object({ status: z.string(), message: z.string().nullish() }).nullish(),
})

/** The prover makes the transaction and sends it. Gives its id. */
export async function prove(currencyId: string, request: ProvingRequest): Promise<string> {
  const sealed = getAleoConfig(currencyId).useEncryptedProve
    ? await seal(currencyId, request)
    : { data: request, headers: {} }
  const url = buildUrl(currencyId, 'prover', '/prove/authorization')
  const answer = await network({ method: 'POST', url, ...sealed, timeout: LONGEST_PROOF })
  const { transaction, broadcast_result: result } = proved.parse(answer.data)
  if (!result || result.status === 'Accepted') return transaction.id
  const reason = `aleo: broadcast failed with status: ${result.status} (${result.message ?? 'Unknown error'})`
  // All else may have reached the network.
  if (result.status !== 'Rejected') throw new NetworkDown(reason)
  throw new AleoBroadcastRejected(reason, { reason: result.message ?? '' })
}

async function seal(currencyId: string, request: ProvingRequest) {
  const { data, headers } = await network({ url: buildUrl(currencyId, 'prover', '/pubkey') })
  const { public_key, key_id } = serviceKey.parse(data)
  const ciphertext = await encryptProvingRequest(currencyId, public_key, request)
  return { data: { key_id, ciphertext }, headers: keepAffinity(headers) }
}

/**
 * Only the machine that gave the key can read what is sealed with it, and a cookie leads there. A page
 * can neither read nor set one: the main process does it under other names.
 */
function keepAffinity(answer: Headers): Record<string, string> {
  const [cookie = ''] = (answer.get('x-relay-cookie') ?? answer.get('set-cookie') ?? '').split(';')
  return cookie ? { Cookie: cookie, 'X-Relay-Cookie': cookie } : {}
}
