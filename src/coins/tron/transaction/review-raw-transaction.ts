import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import { findProtobufData, findProtobufNumber } from '#core/encoding/protobuf.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import type {
  RawTransactionReview,
  ReviewRawTransaction,
} from '#core/model/coin-module-descriptor.ts'
import { TronKeysChange } from '../errors.ts'
import { readAddress, readContract, readTronTokenCall } from './read-transaction.ts'

/** What an embedded app has put together. */
export const reviewRawTransaction: ReviewRawTransaction = ({ account, transaction }) => {
  const raw = hexToBytes(transaction)
  const { name, value } = readContract(raw)
  const feeLimit = findProtobufNumber(raw, 18)
  const memo = findProtobufData(raw, 10)
  const { details = [], ...review } = readPayment(account, name, value)
  return {
    kind: name.replace(/Contract$/, ''),
    ...review,
    details: [
      ...details,
      ...(memo ? [['memo', new TextDecoder().decode(memo)] satisfies [string, string]] : []),
    ],
    ...(feeLimit && { fee: toBigNumber(feeLimit) }),
    warnings: name === 'AccountPermissionUpdateContract' ? [new TronKeysChange()] : [],
  }
}

type Payment = Pick<RawTransactionReview, 'kind' | 'payments' | 'details'>

function readPayment(account: Account, name: string, value: Uint8Array): Payment {
  const readAmount = (field: number) => toBigNumber(findProtobufNumber(value, field) ?? 0n)
  const pay = (recipient: string | undefined, amount: ReturnType<typeof readAmount> | string) => ({
    amount,
    ...(recipient && { recipient }),
  })
  switch (name) {
    case 'TransferContract':
      return { payments: [pay(readAddress(value, 2), readAmount(3))] }
    case 'TransferAssetContract': {
      const token = new TextDecoder().decode(findProtobufData(value, 1))
      return { payments: [pay(readAddress(value, 3), `${readAmount(4).toFixed()} × ${token}`)] }
    }
    case 'TriggerSmartContract': {
      const contract = readAddress(value, 2) ?? ''
      const coins = readAmount(3)
      const data = findProtobufData(value, 4)
      const call = readTronTokenCall(data)
      const details: [string, string][] = [['contract', contract]]
      const payments = coins.gt(0) ? [pay(contract, coins)] : []
      if (call) {
        const amount = call.isUnlimited
          ? 'Unlimited'
          : writeTokenAmount(account, contract, call.amount)
        if (call.kind === 'transfer') payments.unshift(pay(call.party, amount))
        else details.push(['spender', call.party], ['may spend', amount])
      } else if (data) details.push(['data', bytesToHex(data)])
      return { kind: call?.kind ?? name, payments, details }
    }
    default:
      return { payments: [] }
  }
}

/** Of a token that the account does not know, nobody here knows where the point stands. */
function writeTokenAmount(account: Account, contract: string, amount: bigint): string {
  const known = listTokenAccounts(account).find(({ token }) => token.contractAddress === contract)
  if (!known) return `${amount} × ${contract}`
  return formatExactAmount(known.token.units[0], toBigNumber(amount))
}
