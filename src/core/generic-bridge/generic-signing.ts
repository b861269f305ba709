import { isRepeatOf } from '#core/accounts/payment-pairs.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { keepReviewedAmount } from '#core/bridge-builders/reviewed-amounts.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { Crafted, GenericTransaction, Intent } from '#core/model/coin-api.ts'
import type { GenericSigner, SignerModule } from '#core/model/coin-module-descriptor.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { ReviewedAmounts, TransactionCommonRaw } from '#core/model/transaction.ts'
import type { ChainModule } from './chain-module.ts'
import { checkTransaction, createGenericTransaction } from './generic-transaction.ts'
import { toBigInt, toBigNumber } from './integer-amounts.ts'
import { describeOptimisticOperation } from './optimistic-operation.ts'
import { checkTokenDecimals } from './token-decimals.ts'
import { buildIntent, getFees, type IntentChanges } from './transaction-intent.ts'

export type SigningTools = {
  module: ChainModule
  signer: SignerModule<GenericSigner>
  toTransactionRaw(transaction: GenericTransaction): TransactionCommonRaw
}
type LoadTools = () => Promise<SigningTools>
type SigningRequest<Transaction> = {
  account: Account
  transaction: Transaction
  deviceId: string
  reviewed?: ReviewedAmounts | undefined
}

export function signGenericOperation(
  loadTools: LoadTools,
  { account, transaction, deviceId, reviewed }: SigningRequest<GenericTransaction>,
) {
  return signOnDevice(loadTools, { account, transaction, deviceId }, async (tools, publicKey) => {
    const { module, toTransactionRaw } = tools
    const payer = withoutRepeated(module, account, transaction)
    const sequence = await chooseSequence(module, payer, transaction.nonce)
    const changes = { senderPublicKey: publicKey, ...(sequence !== undefined && { sequence }) }
    const intent = await settleIntent(module, account, transaction, changes, reviewed)
    await checkTokenDecimals(module, intent.asset)
    const customFees = getFees(module, transaction)
    const crafted = await module.api.craftTransaction(module.context, intent, { customFees })
    checkEnd(account, crafted)
    const operation = describeOptimisticOperation(module, account, transaction, {
      amount: toBigNumber(intent.amount),
      fee: toBigNumber(customFees?.value ?? 0n),
      feeAsset: customFees?.asset,
      sequence: crafted.sequence ?? sequence,
      validUntilHeight: crafted.validUntilHeight,
      // What takes its place must have the same number.
      transactionRaw: toTransactionRaw({
        ...transaction,
        // Who sends everything has named none.
        ...(transaction.useAllAmount && { amount: toBigNumber(intent.amount) }),
        ...(sequence !== undefined && { nonce: Number(sequence) }),
      }),
    })
    return { crafted, operation }
  })
}

/** For a transaction that an embedded app has built: nobody here knows what it moves. */
export function signGenericRawOperation(
  loadTools: LoadTools,
  { account, transaction: raw, deviceId }: SigningRequest<string>,
) {
  const request = { account, transaction: { raw }, deviceId }
  return signOnDevice(loadTools, request, async ({ module }, publicKey) => {
    const { api, context } = module
    const { freshAddress } = account
    const sequence = await chooseSequence(module, account)
    const crafted = await api.craftRawTransaction(
      context,
      raw,
      freshAddress,
      publicKey,
      sequence ?? 0n,
    )
    const blank = createGenericTransaction(module, account)
    const operation = describeOptimisticOperation(module, account, blank, {
      amount: new BigNumber(0),
      fee: new BigNumber(0),
      sequence: crafted.sequence ?? sequence,
      validUntilHeight: crafted.validUntilHeight,
    })
    return { crafted, operation }
  })
}

type Craft = (
  tools: SigningTools,
  publicKey: string,
) => Promise<{ crafted: Crafted; operation: Operation }>

/** The signed bytes name the key that signs them, so the device is asked for it first. */
function signOnDevice(
  loadTools: LoadTools,
  { account, transaction, deviceId }: SigningRequest<GenericTransaction | { raw: string }>,
  craft: Craft,
) {
  return streamJob<SignOperationEvent>(async (emit, signal) => {
    const tools = await loadTools()
    const { api, context, hooks } = tools.module
    const { currency, freshAddressPath: path } = account
    const options = hooks.getDeviceSignOptions?.(transaction, account)

    const signWith = async (signer: GenericSigner) => {
      const { publicKey, address } = await signer.getAddress(path, options)
      const isOwn = hooks.addressLookup
        ? await hooks.addressLookup.keyControlsAccount(publicKey, account)
        : address.toLowerCase() === account.freshAddress.toLowerCase()
      // On some chains the signature alone says who pays: another device would pay from its own account.
      if (!isOwn) throw new WrongDeviceForAccount()
      const { crafted, operation } = await craft(tools, publicKey)
      signal.throwIfAborted()
      const completed = await signer.completeTransaction?.(path, crafted.transaction, progress => {
        signal.throwIfAborted()
        emit({ type: 'device-streaming', ...progress })
      })
      const unsigned = completed ?? crafted.transaction
      emit({ type: 'device-signature-requested' })
      const signature = await signer.signTransaction(path, unsigned, options)
      emit({ type: 'device-signature-granted' })
      return { unsigned, signature, publicKey, operation }
    }
    const { unsigned, signature, publicKey, operation } = await tools.signer.context(
      deviceId,
      signWith,
      currency,
      signal,
    )
    const signed = await api.combine(context, unsigned, [signature], { pubkey: publicKey })
    emit({ type: 'signed', signedOperation: { operation, signature: signed } })
  })
}

/** More than any chain that ends its transactions by a height: Solana has two and a half. */
const BLOCKS_A_SECOND = 5
/** NEAR's transactions can wait for 86,400 blocks. */
const LONGEST_LIFE = 100_000

/** A node may invent a height that the chain reaches in years: until then the payment could happen. */
function checkEnd({ blockHeight, lastSyncDate }: Account, { validUntilHeight = 0 }: Crafted): void {
  const seconds = Math.max(0, Date.now() - lastSyncDate.getTime()) / 1000
  const latest = blockHeight + seconds * BLOCKS_A_SECOND + LONGEST_LIFE
  if (blockHeight > 0 && validUntilHeight > latest) throw new UntrueChainData()
}

/** When everything is to be sent, the chain has the last word on whether it is still there. */
async function settleIntent(
  module: ChainModule,
  account: Account,
  transaction: GenericTransaction,
  changes: IntentChanges,
  reviewed: ReviewedAmounts | undefined,
): Promise<Intent> {
  if (!transaction.useAllAmount) return buildIntent(module, account, transaction, changes)
  const { intent, status } = await checkTransaction(module, account, transaction, changes)
  const [error] = Object.values(status.errors)
  if (error) throw error
  const amount = toBigInt(keepReviewedAmount(toBigNumber(status.amount), reviewed))
  if (amount === intent.amount) return intent
  return buildIntent(module, account, transaction, { ...changes, amount })
}

/**
 * For who pays once more what nobody has answered. If it has not arrived, both get the same number, and the
 * chain makes one of them.
 */
function withoutRepeated(
  module: ChainModule,
  account: Account,
  transaction: GenericTransaction,
): Account {
  const { amount } = transaction
  // What an app calls a contract for is not told by an amount.
  if (!amount.gt(0)) return account
  const fee = new BigNumber(0)
  const repeat = describeOptimisticOperation(module, account, transaction, { amount, fee })
  const isKept = (one: Operation) => !one.sending || !isRepeatOf(one, repeat)
  return { ...account, pendingOperations: account.pendingOperations.filter(isKept) }
}

/**
 * A replacement brings its number. A node may not know the newest pending transactions yet, and a
 * second one with the number of the first would take its place.
 */
async function chooseSequence(
  { api, context, hooks }: ChainModule,
  account: Account,
  chosen = -1,
): Promise<bigint | undefined> {
  if (!api.getNextSequence) return undefined
  if (chosen >= 0) return BigInt(chosen)
  const { signatureLifetime = Number.POSITIVE_INFINITY } = hooks
  const taken = new Set(
    account.pendingOperations
      .filter(({ date }) => Date.now() - date.getTime() <= signatureLifetime)
      .map(operation => operation.transactionSequenceNumber?.toFixed()),
  )
  let next = await api.getNextSequence(context, account.freshAddress)
  while (taken.has(String(next))) next++
  return next
}
