import { z } from 'zod'
import { getAccountUnit, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { ownValue } from '#core/collections/own-value.ts'
import { readPositiveAmount } from '#core/currencies/uri-amount.ts'
import { readHex } from '#core/encoding/hex.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { KnownAccount } from '#exchange/known-accounts.ts'
import { refreshForFees } from '#exchange/quotes/network-fee-context.ts'

/** Amounts are decimal texts in whole units. */
export const feeRequestSchema = z.object({
  fromAccountId: z.string(),
  fromAmount: z.string(),
  recipient: z.string().nullish(),
  /** In hexadecimal, with or without "0x". */
  data: z.string().nullish(),
  feeStrategy: z.string().nullish(),
  gasLimit: z.string().nullish(),
  /** By the names of the family's fields. */
  customFeeConfig: z.record(z.string(), z.unknown()).nullish(),
  openDrawer: z.boolean().nullish(),
  SWAP_VERSION: z.string().nullish(),
})
export type FeeRequest = z.infer<typeof feeRequestSchema>

type FeeTransaction = TransactionCommon & {
  feesStrategy?: string | null
  gasLimit?: BigNumber
  [field: string]: unknown
}

export type CheckedPayment = { transaction: FeeTransaction; status: TransactionStatus }

/** The payment that the swap page thinks of, to see what it costs. Nobody signs it. */
export async function preparePayment(
  { account, parentAccount, mainAccount }: KnownAccount,
  request: FeeRequest,
): Promise<CheckedPayment> {
  const bridge = await getAccountBridge<FeeTransaction>(account, parentAccount)
  const payer = await refreshForFees(bridge, mainAccount)
  const started = bridge.createTransaction(payer)
  const { recipient, feeStrategy, gasLimit, customFeeConfig } = request
  const transaction = await bridge.prepareTransaction(payer, {
    ...started,
    ...(hasTokenAccountType(account) && { subAccountId: account.id }),
    recipient: recipient || bridge.getEstimationRecipient(payer),
    amount:
      readPositiveAmount(request.fromAmount, getAccountUnit(account).magnitude) ?? new BigNumber(0),
    data: readData(request.data),
    feesStrategy: feeStrategy ?? 'medium',
    customGasLimit: readPositiveAmount(gasLimit ?? undefined),
    ...pickFees(started.family, deepConvertToBigNumber(customFeeConfig ?? {})),
  })
  return { transaction, status: await bridge.getTransactionStatus(payer, transaction) }
}

function readData(text: string | null | undefined): Uint8Array | undefined {
  if (!text) return undefined
  const data = text === '0x' ? new Uint8Array() : readHex(text)
  if (!data) throw new Error('data is not hexadecimal')
  return data
}

/** Also what is nested. A blank text says nothing. */
export function deepConvertToBigNumber(value: unknown): unknown {
  if (typeof value === 'string') {
    if (value.trim() === '') return undefined
    return Number.isFinite(Number(value)) ? new BigNumber(value) : value
  }
  if (Array.isArray(value)) return value.map(deepConvertToBigNumber)
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, field]) => [name, deepConvertToBigNumber(field)]),
  )
}

const feeFields: Partial<Record<string, string[]>> = {
  evm: ['maxFeePerGas', 'maxPriorityFeePerGas', 'gasPrice'],
  bitcoin: ['feePerByte', 'utxoStrategy'],
}

/** A page sets the fee and nothing else. */
function pickFees(family: string, fields: unknown): Record<string, unknown> {
  const known = ownValue(feeFields, family) ?? ['fees']
  return Object.fromEntries(
    Object.entries(fields as object).filter(
      ([name, value]) => known.includes(name) && value !== undefined && value !== null,
    ),
  )
}

const chainsWithOneFee = ['optimism', 'arbitrum', 'base']

/** What the page learns of a payment's fee. Errors go without their fields, which may hold accounts. */
export function describeFees(
  { transaction, status }: CheckedPayment,
  mainAccount: Account,
  { recipient }: Pick<FeeRequest, 'recipient'>,
) {
  const { family, feesStrategy, gasLimit } = transaction
  // Whoever stands in for a recipient will not be paid. On some chains it is the account itself.
  const describeErrors = (errors: Record<string, Error>) =>
    Object.fromEntries(
      Object.entries(errors)
        .filter(([field]) => recipient || field !== 'recipient')
        .map(([field, { name, message }]) => [field, { name, message }]),
    )
  return {
    feesStrategy: feesStrategy ?? 'custom',
    estimatedFees: status.estimatedFees.shiftedBy(-getAccountUnit(mainAccount).magnitude),
    errors: describeErrors(status.errors),
    warnings: describeErrors(status.warnings),
    customFeeConfig: pickFees(family, transaction),
    hasDrawer: family in feeFields && !chainsWithOneFee.includes(mainAccount.currency.id),
    gasLimit,
  }
}
