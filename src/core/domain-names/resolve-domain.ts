import { z } from 'zod'
import { getEnv } from '#core/env/env.ts'
import type { DomainResolution } from '#core/model/transaction.ts'
import { network } from '#core/network/network.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import { type DomainRegistry, getRegistries, validateDomain } from './registries.ts'

/** The addresses that registries give for a name; without a registry's name, all are asked. */
export async function resolveDomain(
  domain: string,
  registryName?: string,
): Promise<DomainResolution[]> {
  return askRegistries(registryName, async ({ name, resolvers }) => {
    const url = resolvers.forward.replace('{name}', encodeURIComponent(domain))
    const answer = await read(url, z.object({ address: z.string() }))
    return answer && { registry: name, address: answer.address, domain, type: 'forward' }
  })
}

export async function resolveAddress(
  address: string,
  registryName?: string,
): Promise<DomainResolution[]> {
  return askRegistries(registryName, async ({ name, resolvers }) => {
    const url = resolvers.reverse.replace('{address}', encodeURIComponent(address))
    const answer = await read(url, z.object({ domain: z.string() }))
    // Letters that only look like others could pass for a name that the user trusts.
    if (!answer || !validateDomain(answer.domain)) return undefined
    return { registry: name, address, domain: answer.domain, type: 'reverse' }
  })
}

async function askRegistries(
  registryName: string | undefined,
  ask: (registry: DomainRegistry) => Promise<DomainResolution | undefined>,
): Promise<DomainResolution[]> {
  if (!getEnv('NFT_METADATA_SERVICE')) {
    throw new ServiceNotConfigured('no service for domain names is configured')
  }
  const registries = getRegistries().filter(({ name }) => !registryName || name === registryName)
  const resolutions = await Promise.all(registries.map(ask))
  return resolutions.filter(resolution => resolution !== undefined)
}

async function read<Answer>(url: string, schema: z.ZodType<Answer>): Promise<Answer | undefined> {
  const answer = await findOnService(network({ url }))
  return answer && schema.parse(answer.data)
}
