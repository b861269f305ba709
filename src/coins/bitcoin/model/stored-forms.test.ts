import { describe, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createTransaction } from './transaction.ts'
import { fromBitcoinOutputRaw } from './transaction-ends.ts'
import {
  fromTransactionRaw,
  fromTransactionStatusRaw,
  toTransactionRaw,
  toTransactionStatusRaw,
} from './transaction-raw.ts'
