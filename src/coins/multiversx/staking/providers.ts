import { z } from 'zod'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readMultiversxConfig } from '../config.ts'
import { ONE_EGLD } from './limits.ts'

const text = z.string().nullish()
const amount = exactNumber.nullish()

const provider = z.object({
  contract: z.string(),
  /** In hundredths of a per cent. */
  serviceFee: z.coerce.number().nullish(),
  /** In per cent. */
  aprValue: z.coerce.number().nullish(),
  totalActiveStake: amount,
  withDelegationCap: z.boolean().nullish(),
  maxDelegationCap: amount,
  disabled: z.boolean().nullish(),
  identity: z.object({ name: text, avatar: text, description: text, url: text }).nullish(),
})

type Provider = z.infer<typeof provider>

export async function getValidators(context: CoinApiContext): Promise<Validator[]> {
  const { delegationApiEndpoint } = await readMultiversxConfig(context)
  const url = serviceUrl(delegationApiEndpoint, '/providers')
  const { data } = await network({ url, exactNumbers: true })
  return readRecords('multiversx validators', z.array(z.unknown()).parse(data ?? []), record => {
    const found = provider.parse(record)
    return found.disabled ? [] : [toValidator(found)]
  })
}

function toValidator(provider: Provider): Validator {
  const { contract, identity, serviceFee, aprValue, totalActiveStake } = provider
  const { name, avatar, description, url } = identity ?? {}
  return {
    id: contract,
    address: contract,
    name: name || contract,
    ...(description && { description }),
    ...(url && { url }),
    ...(avatar && { logo: avatar }),
    balance: totalActiveStake ?? 0n,
    ...(typeof serviceFee === 'number' && { commissionRate: String(serviceFee / 10_000) }),
    ...(aprValue && { apy: aprValue / 100 }),
    details: { isFull: isFull(provider) },
  }
}

/** Whether nobody can stake with it any more. A limit of 0 is none. */
function isFull({ withDelegationCap, maxDelegationCap, totalActiveStake }: Provider): boolean {
  if (!withDelegationCap || !maxDelegationCap) return false
  return maxDelegationCap - (totalActiveStake ?? 0n) < ONE_EGLD
}
