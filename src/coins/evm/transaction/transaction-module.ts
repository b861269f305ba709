import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  formatTransactionStatus,
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
} from '#core/bridge-builders/transaction-record.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionModule } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommonRaw, TransactionStatusRaw } from '#core/model/transaction.ts'
import { mapGasOptions } from '../node/fee-data.ts'
import {
  type EvmTransaction,
  type EvmTransactionStatus,
  type FeeData,
  type GasOptions,
  TransactionType,
} from '../transaction.ts'

type FeeDataRaw = Record<keyof FeeData, string | null>

const amounts = [
  'fees',
  'gasLimit',
  'customGasLimit',
  'gasPrice',
  'maxFeePerGas',
  'maxPriorityFeePerGas',
  'additionalFees',
] as const

const plainFields = [
  'mode',
  'chainId',
  'nonce',
  'feesStrategy',
  'type',
  'assetReference',
  'assetOwner',
  'sponsored',
  // Of a stake
  'valAddress',
  'valId',
  'dstValAddress',
  'withdrawId',
] as const

type Stored = { [Name in (typeof amounts)[number]]?: string } & Pick<
  EvmTransaction,
  (typeof plainFields)[number]
>
export type EvmTransactionRaw = TransactionCommonRaw &
  Stored & {
    /** Hexadecimal, without a prefix. */
    data?: string
    nft?: Omit<NonNullable<EvmTransaction['nft']>, 'quantity'> & { quantity: string }
    gasOptions?: Record<keyof GasOptions, FeeDataRaw>
  }

type StatusRaw = TransactionStatusRaw & { totalFees?: string }

export const evmTransactionModule: TransactionModule<EvmTransaction, EvmTransactionRaw> = {
  toTransactionRaw(transaction) {
    const { data, nft, gasOptions } = transaction
    return {
      family: 'evm',
      ...toTransactionCommonRaw(transaction),
      ...pickPresent(transaction, plainFields, value => value),
      ...pickPresent(transaction, amounts, value => value.toFixed()),
      ...(data?.length && { data: bytesToHex(data) }),
      ...(nft && { nft: { ...nft, quantity: nft.quantity.toFixed() } }),
      ...(gasOptions && {
        gasOptions: mapGasOptions(gasOptions, option => convert(option, price => price.toFixed())),
      }),
    } as EvmTransactionRaw
  },

  fromTransactionRaw(raw) {
    const { data, nft, gasOptions } = raw
    const read = (text: string) => new BigNumber(text)
    return {
      type: TransactionType.legacy,
      ...fromTransactionCommonRaw(raw),
      ...pickPresent(raw, plainFields, value => value),
      ...pickPresent(raw, amounts, read),
      ...(data && { data: hexToBytes(data) }),
      ...(nft && { nft: { ...nft, quantity: read(nft.quantity) } }),
      ...(gasOptions && { gasOptions: mapGasOptions(gasOptions, option => convert(option, read)) }),
      family: 'evm',
    } as EvmTransaction
  },

  toTransactionStatusRaw(status): StatusRaw {
    const { totalFees, ...common } = status as Partial<EvmTransactionStatus> & typeof status
    return { ...toTransactionStatusRaw(common), totalFees: totalFees?.toFixed() ?? '' }
  },
  fromTransactionStatusRaw(raw): EvmTransactionStatus {
    const { totalFees, ...common } = raw as StatusRaw
    return { ...fromTransactionStatusRaw(common), totalFees: new BigNumber(totalFees || 0) }
  },

  formatTransaction({ mode, amount, useAllAmount, recipient }, account: Account) {
    const written = useAllAmount
      ? 'MAX'
      : amount.isZero()
        ? ''
        : ` ${formatExactAmount(getAccountUnit(account), amount)}`
    return `\n${mode.toUpperCase()} ${written}${recipient ? `\nTO ${recipient}` : ''}`
  },
  formatTransactionStatus,
}

/** Zero is a value; what is empty is left out. */
function pickPresent<Source extends object, Name extends keyof Source & string>(
  source: Source,
  names: readonly Name[],
  convertValue: (value: NonNullable<Source[Name]>) => unknown,
) {
  const present = names.flatMap(name => {
    const value = source[name]
    const isPresent = value !== undefined && value !== null && value !== ''
    return isPresent ? [[name, convertValue(value as NonNullable<Source[Name]>)]] : []
  })
  return Object.fromEntries(present)
}

function convert<From, To>(
  option: Record<keyof FeeData, From | null>,
  convertPrice: (price: From) => To,
): Record<keyof FeeData, To | null> {
  const read = (name: keyof FeeData) => {
    const price = option[name]
    return price === null ? null : convertPrice(price)
  }
  return {
    gasPrice: read('gasPrice'),
    maxFeePerGas: read('maxFeePerGas'),
    maxPriorityFeePerGas: read('maxPriorityFeePerGas'),
    nextBaseFee: read('nextBaseFee'),
  }
}
