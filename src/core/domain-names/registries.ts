import { getEnv } from '#core/env/env.ts'

/** A name service. Addresses hold `{name}` or `{address}`, and `{challenge}`, to be filled in. */
export type DomainRegistry = {
  name: string
  /** What its names and the addresses behind them look like, in lower case. */
  patterns: { forward: RegExp; reverse: RegExp }
  resolvers: { forward: string; reverse: string }
  /** Answers that the device accepts. */
  signatures: { forward: string; reverse: string }
}

export function getRegistries(): DomainRegistry[] {
  const service = getEnv('NFT_METADATA_SERVICE')
  return [
    {
      name: 'ens',
      patterns: { forward: /\.eth$/, reverse: /^0x[0-9a-f]{40}$/ },
      resolvers: {
        forward: `${service}/v1/names/ens/forward/{name}`,
        reverse: `${service}/v1/names/ens/reverse/{address}`,
      },
      signatures: {
        forward: `${service}/v1/names/ens/forward/{name}?challenge={challenge}`,
        reverse: `${service}/v1/names/ens/reverse/{address}?challenge={challenge}`,
      },
    },
  ]
}

export function getRegistriesForDomain(name: string): DomainRegistry[] {
  return getRegistries().filter(({ patterns }) => patterns.forward.test(name.toLowerCase()))
}

export function getRegistriesForAddress(address: string): DomainRegistry[] {
  return getRegistries().filter(({ patterns }) => patterns.reverse.test(address.toLowerCase()))
}

/** The device shows no other names. */
export function validateDomain(name: string): boolean {
  return /^[a-zA-Z0-9\-_.]{1,29}$/.test(name)
}
