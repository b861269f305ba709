import { z } from 'zod'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readMultiversxConfig } from '../config.ts'
import { ONE_EGLD } from './limits.ts'

const text = z.string().nullish()
const amount = z.coerce.bigint().nullish()

const providers = z.array(
  z.object({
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
  }),
)

type Provider = z.infer<typeof providers>[number]

export async function getValidators(context: CoinApiContext): Promise<Validator[]> {
  const { delegationApiEndpoint } = await readMultiversxConfig(context)
  const url = serviceUrl(delegationApiEndpoint, '/providers')
  const listed = providers.parse((await network({ url, exactNumbers: true })).data ?? [])
  return listed.filter(({ disabled }) => !disabled).map(toValidator)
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
