import { expect, it } from 'vitest'
import { accountMigrations, type OlderAccountRaw } from './account-migrations.ts'

type Case = [name: string, version: number, before: Partial<OlderAccountRaw>, after: object]

const owner = '0xab'

it.each<Case>([
  [
    'a wallet library id',
    0,
    { id: 'zovirar:1:xpub1:abc__bitcoin_segwit', currencyId: 'bitcoin', xpub: 'xpub1' },
    {
      id: 'zovirar:1:bitcoin:xpub1:segwit',
      derivationMode: 'segwit',
      seedIdentifier: 'abc__bitcoi',
      xpub: 'xpub1',
    },
  ],
  [
    'an Ethereum id on the path of another wallet',
    0,
    { id: `ethereumjs:1:${owner}`, currencyId: 'ethereum', freshAddressPath: "44'/60'/0'/3" },
    { id: `ethereumjs:2:ethereum:${owner}:ethM`, derivationMode: 'ethM', seedIdentifier: owner },
  ],
  [
    'an Ethereum Classic id on its old path',
    0,
    {
      id: `ethereumjs:1:${owner}`,
      currencyId: 'ethereum_classic',
      freshAddressPath: "44'/60'/160720'/0'/0",
    },
    {
      id: `ethereumjs:2:ethereum_classic:${owner}:etcM`,
      derivationMode: 'etcM',
      seedIdentifier: owner,
    },
  ],
  [
    'a Ripple id',
    0,
    {
      id: 'ripplejs:1:rAddress',
      currencyId: 'ripple',
      freshAddressPath: "44'/144'/0'/0'",
      xpub: 'rAddress',
    },
    {
      id: 'ripplejs:2:ripple:rAddress:rip',
      derivationMode: 'rip',
      seedIdentifier: 'rAddress',
      xpub: undefined,
    },
  ],
  [
    'an Aptos path that is hardened in part',
    1,
    { id: 'x', currencyId: 'aptos', freshAddressPath: "44'/637'/0'/0/0" },
    { freshAddressPath: "44'/637'/0'/0'/0'" },
  ],
  [
    'a Crypto.org account without staking',
    2,
    { id: 'x', currencyId: 'crypto_org' },
    {
      cosmosResources: {
        delegations: [],
        redelegations: [],
        unbondings: [],
        delegatedBalance: '0',
        pendingRewardsBalance: '0',
        unbondingBalance: '0',
        sequence: 0,
      },
    },
  ],
])('brings %s to the present form', (_, version, before, after) => {
  const raw = { freshAddressPath: "44'/0'/0'/0/0", ...before } as OlderAccountRaw
  const given = structuredClone(raw)
  const migrated = accountMigrations.slice(version).reduce((form, migrate) => migrate(form), raw)
  expect(migrated).toEqual({ ...raw, ...after })
  expect(raw).toEqual(given)
})
