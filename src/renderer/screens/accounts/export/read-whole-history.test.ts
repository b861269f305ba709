import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { createGenericAccountShape } from '#core/generic-bridge/generic-sync.ts'
import { MemoryChain, OWNER } from '#core/generic-bridge/testing/memory-chain.ts'
import { type AccountSources, readAccount } from '#core/sync/read-account.ts'
import { readWholeHistory } from './read-whole-history.ts'

it('reads what is not stored any more, tells what the chain no longer lists, and can be stopped', async () => {
  const chain = new MemoryChain()
  for (const amount of [5, 3, 2])
    chain.mine([{ coin: { type: 'IN', amount }, fee: 0, failed: false }])
  for (let blocks = 0; blocks < 200; blocks++) chain.mine([])
  const getAccountShape = createGenericAccountShape(currency => ({
    currency,
    family: 'evm',
    api: chain.api,
    context: createCoinApiContext(currency.id),
    hooks: {},
  }))
  const sync = createAccountSync({ getAccountShape, shouldMergeOps: false })
  const sources = {
    getAccountBridge: async () => ({ sync }),
    bridgeCache: { hydrateCurrency: async () => {}, prepareCurrency: async () => {} },
    blacklistedTokenIds: [],
  } as unknown as AccountSources
  const synced = await readAccount(makeTestAccount(OWNER), sources)
  const stored = { ...synced, operations: synced.operations.slice(0, 1) }
  const read = async (signal?: AbortSignal) => {
    const { account, isWhole } = await readWholeHistory(stored, sources, signal)
    return [isWhole, account.operations.map(({ value }) => value.toNumber())]
  }
  expect(await read()).toEqual([true, [2, 3, 5]])

  const { listOperations } = chain.api
  const controller = new AbortController()
  chain.api.listOperations = async (...question) => {
    controller.abort()
    const { items } = await listOperations(...question)
    return { items: items.slice(0, 2) }
  }
  await expect(read(controller.signal)).rejects.toThrow('abort')
  expect(await read()).toEqual([false, [2, 3]])
})
