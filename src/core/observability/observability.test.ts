import { expect, test, vi } from 'vitest'
import { UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { observeCoinModuleCalls, withCallEvents } from './coin-module-calls.ts'
import { resolveCoinObservabilityConfig } from './observability-config.ts'
import { ConsentGatedReporter, generateRequestId } from './signing-reporter.ts'
import {
  buildSignObservabilityEvent,
  notifyTransactionObservers,
  observeTransactions,
  TransactionPathway,
  TransactionStage,
  toFailedSignEvent,
} from './transaction-events.ts'

const mainAccount = {
  type: 'Account',
  freshAddress: '0xaddress',
  currency: { id: 'ethereum_sepolia', family: 'evm', isTestnetFor: 'ethereum' },
} as Account
const account = { type: 'TokenAccount', token: { id: 'ethereum/erc20/usdc' } } as TokenAccount

test('a transaction event tells the kind of a transaction and of its failure, not its addresses', () => {
  const event = buildSignObservabilityEvent({
    account,
    mainAccount,
    pathway: TransactionPathway.WalletApiSignAndBroadcast,
    manifestId: 'some-app',
    transaction: { useAllAmount: true },
  })
  const failed = toFailedSignEvent(event, {
    stage: TransactionStage.Sign,
    error: new UserRefusedOnDevice(),
  })
  expect(failed).toMatchObject({
    stage: 'sign',
    status: 'failure',
    family: 'evm',
    currencyId: 'ethereum_sepolia',
    tokenId: 'ethereum/erc20/usdc',
    source: { type: 'kova-app', name: 'some-app' },
    isTestnet: true,
    isSendMax: true,
    error: { name: 'UserRefusedOnDevice' },
    errorCategory: 'refused',
  })
  expect(JSON.stringify(failed)).not.toContain('0xaddress')

  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const heard = vi.fn()
  const stops = [
    observeTransactions(() => {
      throw new Error('broken observer')
    }),
    observeTransactions(heard),
  ]
  notifyTransactionObservers(failed)
  expect(heard).toHaveBeenCalledWith(failed)
  expect(warn).toHaveBeenCalledWith('transaction observer threw', expect.any(Error))
  for (const stop of stops) stop()
})

test('calls of a chain interface are observed and end as they did before', async () => {
  const heard = vi.fn()
  const stop = observeCoinModuleCalls(heard)
  const api = withCallEvents('near', {
    lastBlock: () => ({ height: 7 }),
    broadcast: () => Promise.reject(new TypeError('no node')),
  } as unknown as CoinApi)
  const context = { currencyId: 'ripple', config: async () => ({}), logger: () => {} }
  await expect(api.lastBlock(context)).resolves.toEqual({ height: 7 })
  await expect(api.broadcast(context, 'signed')).rejects.toThrow('no node')
  expect(heard.mock.calls.map(([event]) => event)).toMatchObject([
    { network: 'near', method: 'lastBlock', status: 'success' },
    { network: 'near', method: 'broadcast', status: 'failure', errorName: 'TypeError' },
  ])
  stop()
})

test('reports of signatures leave only with consent, and never fail', async () => {
  const send = vi.fn().mockRejectedValue(new Error('offline'))
  const hasConsent = vi.fn().mockReturnValue(false)
  vi.spyOn(console, 'warn').mockReturnValue()
  ConsentGatedReporter.setTarget({ hasConsent, send })
  ConsentGatedReporter.setContext({ platform: 'desktop' })
  ConsentGatedReporter.setContext({ kovaAppContext: 'some-app' })
  await ConsentGatedReporter.report({ chain: 'ETH' })
  expect(send).not.toHaveBeenCalled()
  hasConsent.mockReturnValue(true)
  await ConsentGatedReporter.report({ chain: 'ETH' })
  expect(send).toHaveBeenCalledWith({
    chain: 'ETH',
    platform: 'desktop',
    kovaAppContext: 'some-app',
  })
  expect(generateRequestId()).toMatch(/^[A-Za-z0-9]{6}-\d{13}$/)
  ConsentGatedReporter.setTarget(undefined)
})

test('coin modules are recorded only when user, monitoring and flag allow it', () => {
  const allowed = {
    consentGranted: true,
    datadogEnabled: true,
    coinObservability: { enabled: true, params: { maxFailuresPerKey: 0 } },
  }
  expect(resolveCoinObservabilityConfig(allowed)).toEqual({
    includeSyncPath: true,
    syncPathSampleRate: 0.1,
    maxFailuresPerKey: 0,
  })
  expect(resolveCoinObservabilityConfig({ ...allowed, consentGranted: false })).toBeNull()
  expect(resolveCoinObservabilityConfig({ ...allowed, datadogEnabled: false })).toBeNull()
  expect(
    resolveCoinObservabilityConfig({ ...allowed, coinObservability: { enabled: false } }),
  ).toBeNull()
})
