import { concat, concatMap, delay, from, map, type Observable, of, switchMap, timer } from 'rxjs'
import { changeHolders } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { delay as wait } from '#core/async/retry.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { getEnv } from '#core/env/env.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type {
  AccountBridge,
  CurrencyBridge,
  DiscoveredAccount,
} from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignedOperation, SignOperationEvent } from '#core/model/sign-events.ts'
import { encodeOperationId, patchOperationWithHash } from '#core/operations/operation-id.ts'
import { generateMockAccount, loadMockAccountModule } from './mock-accounts.ts'
import { createSeededRandom, randomHex } from './seeded-random.ts'

// What the families' bridges share while `MOCK` is set: no device, no network.

const SYNC_TIME = 500
const SCAN_TIME_PER_ACCOUNT = 300
const SIGN_TIME_PER_EVENT = 300

/** Confirms whatever is pending. */
export const mockSync: AccountBridge['sync'] = ({ currency }) =>
  timer(SYNC_TIME).pipe(
    switchMap(() => loadMockAccountModule(currency)),
    map(mock => account => {
      const synced = confirmPendingOperations(account)
      return mock?.postSyncAccount?.(synced) ?? synced
    }),
  )

function confirmPendingOperations(account: Account): Account {
  const blockHeight = account.blockHeight + 1
  return {
    ...changeHolders(account, holder => withConfirmed(holder, blockHeight)),
    blockHeight,
    lastSyncDate: new Date(),
  }
}

function withConfirmed<Holder extends AccountLike>(holder: Holder, blockHeight: number): Holder {
  const { operations, operationsCount, pendingOperations } = holder
  if (pendingOperations.length === 0) return holder
  return {
    ...holder,
    operations: [...pendingOperations.map(one => ({ ...one, blockHeight })), ...operations],
    operationsCount: operationsCount + pendingOperations.length,
    pendingOperations: [],
  }
}

export const mockReceive: AccountBridge['receive'] = ({ freshAddress, freshAddressPath }) =>
  of({ address: freshAddress, path: freshAddressPath, publicKey: '' }).pipe(
    delay(SIGN_TIME_PER_EVENT),
  )

export const mockSignOperation: AccountBridge['signOperation'] = ({ account, transaction }) =>
  mockSigning(account, [transaction.recipient])

export const mockSignRawOperation: AccountBridge['signRawOperation'] = ({ account }) =>
  mockSigning(account, [])

function mockSigning(account: Account, recipients: string[]): Observable<SignOperationEvent> {
  const prompts: SignOperationEvent[] = [
    { type: 'device-streaming', progress: 0, index: 0, total: 1 },
    { type: 'device-streaming', progress: 1, index: 0, total: 1 },
    { type: 'device-signature-requested' },
    { type: 'device-signature-granted' },
  ]
  return concat(
    from(prompts).pipe(concatMap(event => of(event).pipe(delay(SIGN_TIME_PER_EVENT)))),
    of(account).pipe(
      map(() => ({ type: 'signed' as const, signedOperation: mockSigned(account, recipients) })),
    ),
  )
}

function mockSigned(account: Account, recipients: string[]): SignedOperation {
  const operation: Operation = {
    id: encodeOperationId(account.id, '', 'OUT'),
    hash: '',
    type: 'OUT',
    accountId: account.id,
    date: new Date(),
    value: new BigNumber(0),
    fee: new BigNumber(0),
    senders: [account.freshAddress],
    recipients,
    blockHeight: null,
    blockHash: null,
    extra: {},
  }
  return { operation, signature: '' }
}

export const mockBroadcast: AccountBridge['broadcast'] = async ({ signedOperation }) => {
  const { operation } = signedOperation
  const random = createSeededRandom(`${operation.accountId} ${operation.date.toISOString()}`)
  return patchOperationWithHash(operation, randomHex(random, 64))
}

/** Three accounts with a history, and an unused one. */
export const mockScanAccounts: CurrencyBridge['scanAccounts'] = ({ currency }) =>
  from(discoverAccounts(currency))

async function* discoverAccounts(currency: CryptoCurrency): AsyncGenerator<DiscoveredAccount> {
  const mock = await loadMockAccountModule(currency)
  for (const [index, operationsSize] of [50, 10, 1, 0].entries()) {
    await wait(SCAN_TIME_PER_ACCOUNT)
    const seedId = `${getEnv('MOCK')} ${index}`
    const account = await generateMockAccount(seedId, { currency, index, operationsSize })
    const isEmpty = operationsSize === 0
    yield { type: 'discovered', account: mock?.postScanAccount?.(account, { isEmpty }) ?? account }
  }
}

export const mockBridgeOperations = {
  mockSync,
  mockReceive,
  mockScanAccounts,
  mockSignOperation,
  mockSignRawOperation,
  mockBroadcast,
}

/** The text "criticalcrash" shows what screens do when a check itself breaks. */
export function isInvalidRecipient(text: string): boolean {
  if (text.includes('criticalcrash')) throw new Error('isInvalidRecipient_mock_criticalcrash')
  return text.includes('invalid') || text.length <= 3
}

export const mockValidateAddress: AccountBridge['validateAddress'] = async address =>
  !isInvalidRecipient(address)
