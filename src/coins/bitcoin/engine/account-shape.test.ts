import { lastValueFrom, toArray } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { secp256k1Key } from '#sandbox/device/test-keys.ts'
import { createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import type { BitcoinAccount } from '../account.ts'
import type { BitcoinAccountRaw } from '../account-raw.ts'
import { getSecp256k1Provider, setSecp256k1Provider } from '../address/secp256k1-provider.ts'
import { serveTestExplorer } from '../testing/test-explorer.ts'
import { addressAt, listCoins, spend, testXpub } from '../testing/test-wallet.ts'
import { getAccountShape } from './account-shape.ts'
import { createScanStep } from './scan-step.ts'
import { accountRawHooks } from './stored-wallet-account.ts'

const currency = getCryptoCurrencyById('bitcoin')
const syncConfig = { paginationConfig: {} }
const outside = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'

const chain = createChain(getChainRules('bitcoin'))
const controls = serveTestExplorer(() => chain)

const receiving = chain.pay([{ address: addressAt(0, 0), amount: 100_000n }])
chain.mine({ time: new Date(0) })
const [coin] = listCoins(chain, 1)
if (!coin) throw new Error('no coin')
const sending = spend(chain, coin, [
  { address: outside, amount: 30_000n },
  { address: addressAt(1, 0), amount: 69_000n },
])

async function findAccounts(): Promise<BitcoinAccount[]> {
  const getWalletXpub = async ({ path }: { path: string }) =>
    secp256k1Key(splitDerivationPath(path)).node.publicExtendedKey
  const scanAccounts = createScanAccounts({
    getAccountShape,
    getAddressFn: () => Promise.reject(new Error('each step has its address')),
    buildIterateResult: createScanStep((_deviceId, job) => job({ getWalletXpub })),
  })
  const options = { currency, deviceId: '', syncConfig, scheme: 'native_segwit' }
  const events = await lastValueFrom(scanAccounts(options).pipe(toArray()))
  return events.map(({ account }) => account)
}

test('a scan finds the account with its history, and offers the next one', async () => {
  const [account, next] = await findAccounts()
  expect(next).toMatchObject({ index: 1, used: false, freshAddressPath: "84'/0'/1'/0/0" })
  expect(account).toMatchObject({
    id: `js:2:bitcoin:${testXpub}:native_segwit`,
    blockHeight: 1,
    freshAddress: addressAt(0, 1),
    freshAddressPath: "84'/0'/0'/0/1",
    bitcoinResources: { utxos: [{ hash: sending, rbf: true, isChange: true }] },
    operations: [
      { hash: sending, type: 'OUT', recipients: [outside], extra: { inputs: [`${receiving}-0`] } },
      { hash: receiving, type: 'IN', recipients: [addressAt(0, 0)], blockHeight: 1 },
    ],
  })
  const values = account?.operations.map(({ value }) => value.toFixed())
  expect([account?.balance.toFixed(), values]).toEqual(['69000', ['31000', '100000']])
})

test('a stored account with nothing new costs two questions an address, later one, and no derivation', async () => {
  const [found] = await findAccounts()
  if (!found) throw new Error('no account')
  const raw = {} as BitcoinAccountRaw
  accountRawHooks.assignToAccountRaw(found, raw)
  const account: BitcoinAccount = { ...found, bitcoinResources: undefined }
  accountRawHooks.assignFromAccountRaw(JSON.parse(JSON.stringify(raw)), account)

  const provider = getSecp256k1Provider()
  const publicKeyTweakAdd = vi.fn(provider.publicKeyTweakAdd)
  setSecp256k1Provider({ publicKeyTweakAdd })
  const interrupt = vi.fn()
  controls.interrupt = interrupt
  const sync = createAccountSync({ getAccountShape, shouldMergeOps: false })
  const synced = (await lastValueFrom(sync(account, syncConfig)))(account)
  expect(synced.operations).toBe(account.operations)
  const addresses = 80 // twenty used or between used ones and twenty behind them, on both branches
  expect(interrupt).toHaveBeenCalledTimes(2 * addresses + 2)
  interrupt.mockClear()
  await lastValueFrom(sync(synced, syncConfig))
  expect(interrupt).toHaveBeenCalledTimes(addresses + 1)
  setSecp256k1Provider(provider)
  expect(publicKeyTweakAdd).not.toHaveBeenCalled()
})
