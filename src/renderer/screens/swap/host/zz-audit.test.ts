import { expect, test } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { fetchNetworkFeeContext } from '#exchange/quotes/network-fee-context.ts'
import { listKnownAccounts } from '#exchange/known-accounts.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { createSwapHandlers } from './swap-handlers.ts'

test('try', async () => {
  const wallet = await openTestWallet('ethereum')
  let accounts: Account[] = []
  for (const id of ['ethereum', 'bitcoin', 'ripple', 'arbitrum', 'solana', 'stellar', 'cosmos', 'polkadot', 'tron','hedera','tezos','cardano'])
    try { accounts.push(...(await wallet.scan(getCryptoCurrencyById(id))).filter(a => a.balance.gt(0)).slice(0,1)) } catch (e) { console.log(id, String(e)) }
  const handlers = createSwapHandlers({ manifest: testManifest, editFees() {}, getAccounts: () => accounts, updateAccount() {} })
  const ask = async (method: string, params: object) => {
    try { return JSON.stringify(await handlers[method]?.({ params } as never, { config: { page: {} } } as never, {} as never)) }
    catch (e) { return 'FAILS ' + String(e) }
  }
  for (const a of accounts) {
    const fromAccountId = getAccountAlias(a.id)
    console.log(a.currency.id, a.balance.toFixed(), await ask('custom.getFee', { fromAccountId, fromAmount: '0.001' }))
    console.log('   ctx', JSON.stringify(await fetchNetworkFeeContext({ fromAccountId, accounts: listKnownAccounts(accounts), amountFrom: '0.001' })))
    const [sub] = a.subAccounts ?? []
    if (sub) console.log('   token', sub.token.id, await ask('custom.getFee', { fromAccountId: getAccountAlias(sub.id), fromAmount: '1' }))
  }
  const eth = accounts[0] as Account
  const fromAccountId = getAccountAlias(eth.id)
  console.log('0x', await ask('custom.getFee', { fromAccountId, fromAmount: '0.001', data: '0x' }))
  console.log('fast', await ask('custom.getFee', { fromAccountId, fromAmount: '0.001', feeStrategy: 'fast' }))
  console.log('custom', await ask('custom.getFee', { fromAccountId, fromAmount: '0.001', feeStrategy: 'custom', gasLimit: '30000', customFeeConfig: { maxFeePerGas: '5000000000', maxPriorityFeePerGas: '1000000000' } }))
  console.log('data', await ask('custom.getFee', { fromAccountId, fromAmount: '0.001', data: '0xa9059cbb' }))
  const tx = await wallet.prepare(eth, { amount: new BigNumber(1000), recipient: '0x000000000000000000000000000000000000dEaD' })
  const signed = await wallet.sign(eth, tx)
  const op = await wallet.bridge.broadcast({ account: eth, signedOperation: signed } as never)
  await new Promise(r => setTimeout(r, 500))
  console.log(op.hash, await ask('custom.getTransactionByHash', { fromAccountId, transactionHash: op.hash }))
  console.log(await ask('custom.getTransactionByHash', { fromAccountId, transactionHash: '0x12' }))
  await wallet.sandbox.stop()
  expect(1).toBe(1)
}, 120000)
