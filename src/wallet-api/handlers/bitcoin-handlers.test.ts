import { expect, test, vi } from 'vitest'
import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import { createXpubEngine } from '#coins/bitcoin/engine/xpub-engine.ts'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { AppPage } from '../server/app-page.ts'
import { testManifest } from '../testing/test-manifest.ts'
import type { AppHost } from './app-host.ts'
import { createBitcoinHandlers } from './bitcoin-handlers.ts'
import { walletApiTracker } from './tracker.ts'

// The vectors of BIP 84, whose account key is written with the version bytes of "xpub".
const xpub =
  'xpub6CatWdiZiodmUeTDp8LT5or8nmbKNcuyvz7WyksVFkKB4RHwCD3XyuvPEbvqAQY3rAPshWcMLoP2fMFMKHPJ4ZeZXYVUhLv1VMrjPC7PW6V'
const first = {
  address: 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu',
  publicKey: '0330d54fd0dd420a6e5f8d3624f5f3482cae350f79d5f0753bf5beef9c2d91af3c',
}
const second = {
  address: 'bc1qnjg0jd8228aq7egyzacy8cys3knf9xvrerkf9g',
  publicKey: '03e775fd51f0dfb8cd865d9ff1cca2a158cf651fe997fdc9fee9c1d3b5e995ea77',
}
const change = {
  address: 'bc1q8c6fshw2dlwun7ekn9qwf37cu2rn755upcp6el',
  publicKey: '03025324888e429ab8e3dbaf1f7802648b9cd01e9b418485c5fa4c1b9b5700e1a6',
}

const engine = createXpubEngine({
  xpub,
  currencyId: 'bitcoin',
  derivationMode: 'Native SegWit',
})
const account: BitcoinAccount = {
  ...makeTestAccount(xpub, { currency: getCryptoCurrencyById('bitcoin') }),
  xpub,
  freshAddress: second.address,
  freshAddressPath: "84'/0'/0'/0/1",
  bitcoinResources: {
    utxos: [],
    walletAccount: {
      params: { currency: 'bitcoin', path: "84'/0'", index: 0, derivationMode: 'Native SegWit' },
      xpub: engine,
    },
  },
}
const ether = makeTestAccount('0x1')

const page = new AppPage(testManifest)
const handlers = createBitcoinHandlers({
  manifest: testManifest,
  getAccounts: () => [account, ether],
  rememberChosen() {},
  getWalletState: () => ({ accountNames: {} }),
  getPage: () => page,
  dispatch: vi.fn(),
  uiHooks: {},
  tracking: walletApiTracker,
} satisfies AppHost)
const accountId = getAccountAlias(account.id)

const readAddress = (derivationPath?: string) =>
  handlers['bitcoin.getAddress']?.({ accountId, derivationPath })
const readPublicKey = (derivationPath?: string) =>
  handlers['bitcoin.getPublicKey']?.({ accountId, derivationPath })

test('apps get addresses and keys as BIP 84 derives them', async () => {
  expect(await handlers['bitcoin.getXpub']?.({ accountId })).toBe(xpub)
  for (const [path, { address, publicKey }] of [
    ['0/0', first],
    ['0/1', second],
    ['1/0', change],
    [undefined, second],
  ] as const) {
    expect(await readAddress(path)).toBe(address)
    expect(await readPublicKey(path)).toBe(publicKey)
  }
})

test('a wallet without payments offers its first addresses, one with money also that of the money', async () => {
  const list = async (intentions?: string[]) =>
    (await handlers['bitcoin.getAddresses']?.({ accountId, intentions })) as { path: string }[]
  const paths = async () => (await list()).map(({ path }) => path.replace("m/84'/0'/0'/", ''))
  expect((await list())[0]).toEqual({ ...first, path: "m/84'/0'/0'/0/0", intention: 'payment' })
  expect(await paths()).toEqual(['0/0', '0/1', '0/2', '1/1', '1/2'])
  expect(await list(['ordinal'])).toEqual([])

  const nothing = { confirmed: [], pending: [] }
  const receive = [first.address, second.address].map(address => ({ address, ...nothing }))
  engine.branches = [receive, [{ address: change.address, ...nothing }]]
  account.bitcoinResources?.utxos.push({
    hash: 'ab',
    outputIndex: 0,
    value: new BigNumber(1),
    rbf: false,
    isChange: true,
    address: change.address,
  })
  expect(await paths()).toEqual(['0/0', '0/2', '0/3', '1/0', '1/1', '1/2'])
})

test.each(['0', '0/x', '-1/0', '0/2147483648', "0'/0", '1e3/0', '/0'])(
  'a path of %s is none',
  async path => {
    await expect(readAddress(path)).rejects.toThrow('Invalid derivationPath')
    await expect(readPublicKey(path)).rejects.toThrow('Invalid derivationPath')
  },
)

test('other accounts are refused', async () => {
  await expect(
    handlers['bitcoin.getXpub']?.({ accountId: getAccountAlias(ether.id) }),
  ).rejects.toThrow('account requested is not a bitcoin family account')
})
