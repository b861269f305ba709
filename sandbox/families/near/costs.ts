import type { NearTransaction } from './read-transaction.ts'

/** In yoctoNEAR, for a unit of gas. */
export const GAS_PRICE = 10n ** 8n
const LEAST_PURCHASE_PRICE = 10n ** 9n
export const STORAGE_PRICE = 10n ** 19n

const gas = {
  receipt: 108_059_500_000,
  transfer: 115_123_062_500,
  create: 7_700_000_000_000,
  key: 101_765_125_000,
}
const toCost = (amount: number) => ({ send_sir: amount, send_not_sir: amount, execution: amount })

/** As the node tells them. */
export const runtimeConfig = {
  storage_amount_per_byte: String(STORAGE_PRICE),
  min_gas_purchase_price: String(LEAST_PURCHASE_PRICE),
  transaction_costs: {
    action_receipt_creation_config: toCost(gas.receipt),
    action_creation_config: {
      create_account_cost: toCost(gas.create),
      transfer_cost: toCost(gas.transfer),
      add_key_cost: { full_access_cost: toCost(gas.key) },
    },
  },
}

const CALL_GAS = 3_000_000_000_000n

/** What the sender must have beside the deposit, and what of it the chain keeps. */
export function countGas({ method, receiverId, gas: attached }: NearTransaction, isNew: boolean) {
  if (method) {
    return {
      held: (attached + 5n * 10n ** 12n) * LEAST_PURCHASE_PRICE,
      burnt: CALL_GAS * GAS_PRICE,
    }
  }
  const mayOpen = !receiverId.includes('.')
  const plain = BigInt(gas.transfer + gas.receipt)
  const opening = BigInt(gas.create + gas.key)
  return {
    held: mayOpen ? (plain + opening) * (GAS_PRICE + LEAST_PURCHASE_PRICE) : 2n * plain * GAS_PRICE,
    burnt: 2n * (plain + (isNew ? opening : 0n)) * GAS_PRICE,
  }
}
