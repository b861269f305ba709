import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  fromTransactionStatusRaw as fromCommonStatusRaw,
  fromTransactionCommonRaw,
  toTransactionStatusRaw as toCommonStatusRaw,
  toTransactionCommonRaw,
} from '#core/bridge-builders/transaction-record.ts'
import type { TransactionCommonRaw, TransactionStatusRaw } from '#core/model/transaction.ts'
import type {
  BitcoinFeeItem,
  BitcoinNetworkInfo,
  BitcoinTransaction,
  BitcoinTransactionStatus,
} from './transaction.ts'
import {
  type BitcoinInputRaw,
  type BitcoinOutputRaw,
  fromBitcoinInputRaw,
  fromBitcoinOutputRaw,
  toBitcoinInputRaw,
  toBitcoinOutputRaw,
} from './transaction-ends.ts'

type CopiedField = 'family' | 'rbf' | 'utxoStrategy' | 'feesStrategy' | 'replaceTxId'

export type BitcoinTransactionRaw = TransactionCommonRaw &
  Pick<BitcoinTransaction, CopiedField> & {
    feePerByte: string | null
    networkInfo: BitcoinNetworkInfoRaw | null
    /** In hexadecimal. */
    opReturnData?: string
  }

export type BitcoinNetworkInfoRaw = {
  family: 'bitcoin'
  feeItems: {
    items: (Omit<BitcoinFeeItem, 'feePerByte'> & { feePerByte: string })[]
    defaultFeePerByte: string
  }
  /** Older records lack it. */
  relayFeePerByte?: string
}

export type BitcoinTransactionStatusRaw = TransactionStatusRaw &
  Pick<BitcoinTransactionStatus, 'opReturnData' | 'changeAddress'> & {
    txInputs?: BitcoinInputRaw[]
    txOutputs?: BitcoinOutputRaw[]
  }

export function toTransactionRaw(transaction: BitcoinTransaction): BitcoinTransactionRaw {
  const { family, rbf, utxoStrategy, feesStrategy, feePerByte, networkInfo } = transaction
  const { opReturnData, replaceTxId } = transaction
  return {
    ...toTransactionCommonRaw(transaction),
    family,
    rbf,
    utxoStrategy,
    feesStrategy,
    feePerByte: feePerByte?.toFixed() ?? null,
    networkInfo: networkInfo && toNetworkInfoRaw(networkInfo),
    // As text, since bytes do not come back from JSON as bytes.
    ...(opReturnData && { opReturnData: bytesToHex(opReturnData) }),
    ...(replaceTxId && { replaceTxId }),
  }
}

export function fromTransactionRaw(raw: BitcoinTransactionRaw): BitcoinTransaction {
  const { family, rbf, utxoStrategy, feesStrategy, feePerByte, networkInfo } = raw
  const { opReturnData, replaceTxId } = raw
  return {
    ...fromTransactionCommonRaw(raw),
    family,
    rbf,
    utxoStrategy,
    feesStrategy,
    feePerByte: feePerByte === null ? null : new BigNumber(feePerByte),
    networkInfo: networkInfo && fromNetworkInfoRaw(networkInfo),
    ...(opReturnData !== undefined && { opReturnData: hexToBytes(opReturnData) }),
    ...(replaceTxId && { replaceTxId }),
  }
}

export function toTransactionStatusRaw(
  status: BitcoinTransactionStatus,
): BitcoinTransactionStatusRaw {
  const { txInputs, txOutputs, ...common } = status
  return {
    ...toCommonStatusRaw(common),
    ...(txInputs && { txInputs: txInputs.map(toBitcoinInputRaw) }),
    ...(txOutputs && { txOutputs: txOutputs.map(toBitcoinOutputRaw) }),
  }
}

export function fromTransactionStatusRaw(
  raw: BitcoinTransactionStatusRaw,
): BitcoinTransactionStatus {
  const { txInputs, txOutputs, ...common } = raw
  return {
    ...fromCommonStatusRaw(common),
    ...(txInputs && { txInputs: txInputs.map(fromBitcoinInputRaw) }),
    ...(txOutputs && { txOutputs: txOutputs.map(fromBitcoinOutputRaw) }),
  }
}

function toNetworkInfoRaw(info: BitcoinNetworkInfo): BitcoinNetworkInfoRaw {
  const { items, defaultFeePerByte } = info.feeItems
  return {
    family: info.family,
    feeItems: {
      items: items.map(item => ({ ...item, feePerByte: item.feePerByte.toFixed() })),
      defaultFeePerByte: defaultFeePerByte.toFixed(),
    },
    relayFeePerByte: info.relayFeePerByte.toFixed(),
  }
}

function fromNetworkInfoRaw(raw: BitcoinNetworkInfoRaw): BitcoinNetworkInfo {
  const { items, defaultFeePerByte } = raw.feeItems
  return {
    family: raw.family,
    feeItems: {
      items: items.map(item => ({ ...item, feePerByte: new BigNumber(item.feePerByte) })),
      defaultFeePerByte: new BigNumber(defaultFeePerByte),
    },
    relayFeePerByte: new BigNumber(raw.relayFeePerByte ?? 0),
  }
}
