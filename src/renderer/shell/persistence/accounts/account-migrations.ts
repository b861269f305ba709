import type { AccountRaw } from '#core/model/account-raw.ts'

/** What older versions stored: it may lack members, or hold some that are gone by now. */
export type OlderAccountRaw = AccountRaw & { [member: string]: unknown }

/** The migration at index n turns the form of version n into that of version n + 1. */
export const accountMigrations: readonly ((raw: OlderAccountRaw) => OlderAccountRaw)[] = [
  nameIdParts,
  hardenAptosPath,
  addStakingOfCryptoOrg,
]

type IdParts = Pick<AccountRaw, 'derivationMode' | 'seedIdentifier'> & { version: string }

/** Account ids gained the currency and the derivation mode. */
function nameIdParts(raw: OlderAccountRaw): OlderAccountRaw {
  const [type = '', version = '', owner = '', wallet = ''] = raw.id.split(':')
  const readParts = olderIdTypes[type]
  if (!readParts) throw new Error(`unknown Account type=${type}`)
  const parts = readParts(raw, { version, owner, wallet })
  const { xpub, ...others } = raw
  return {
    ...(type === 'zovirar' ? raw : others),
    derivationMode: parts.derivationMode,
    seedIdentifier: parts.seedIdentifier,
    id: [type, parts.version, raw.currencyId, owner, parts.derivationMode].join(':'),
  }
}

type OlderId = { version: string; owner: string; wallet: string }

const olderIdTypes: Record<string, (raw: OlderAccountRaw, id: OlderId) => IdParts> = {
  zovirar({ currencyId }, { version, wallet }) {
    const end = wallet.indexOf('__') + currencyId.length + 1
    return { version, derivationMode: wallet.slice(end + 2), seedIdentifier: wallet.slice(0, end) }
  },

  ethereumjs: ({ freshAddressPath, currencyId }, { owner }) => ({
    version: '2',
    derivationMode: ethereumMode(freshAddressPath, currencyId),
    seedIdentifier: owner,
  }),

  ripplejs: ({ freshAddressPath }, { owner }) => ({
    version: '2',
    derivationMode: /^44'\/144'\/0'\/[0-9]+'$/.test(freshAddressPath) ? 'rip' : '',
    seedIdentifier: owner,
  }),
}

function ethereumMode(path: string, currencyId: string): string {
  if (/^44'\/60'\/0'\/[0-9]+$/.test(path)) return 'ethM'
  const isOldClassic = /^44'\/60'\/160720'\/0'\/[0-9]+$/.test(path)
  return isOldClassic && currencyId === 'ethereum_classic' ? 'etcM' : ''
}

function hardenAptosPath(raw: OlderAccountRaw): OlderAccountRaw {
  const { currencyId, freshAddressPath } = raw
  const isHalfHardened = /^44'\/637'\/\d+'\/\d+\/\d+$/.test(freshAddressPath)
  if (currencyId !== 'aptos' || !isHalfHardened) return raw
  const levels = freshAddressPath.split('/').map(level => level.replace(/'?$/, "'"))
  return { ...raw, freshAddressPath: levels.join('/') }
}

function addStakingOfCryptoOrg(raw: OlderAccountRaw): OlderAccountRaw {
  if (raw.currencyId !== 'crypto_org' || raw.cosmosResources) return raw
  const cosmosResources = {
    delegations: [],
    redelegations: [],
    unbondings: [],
    delegatedBalance: '0',
    pendingRewardsBalance: '0',
    unbondingBalance: '0',
    sequence: 0,
  }
  return { ...raw, cosmosResources }
}
