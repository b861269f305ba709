import type { CoinApiContext, Crafted, Intent } from '#core/model/coin-api.ts'
import type { PrivateRecord } from '../account.ts'
import { canSendAleo, getAleoConfig } from '../config.ts'
import { AleoServiceMissing } from '../errors.ts'
import { getFunctionNameForMode } from '../modes.ts'
import type { Call } from './signed-transaction.ts'

/** What private payments spend. Their fee takes a record of its own. */
export type SpentRecords = { type: 'records'; amount: PrivateRecord; fee?: PrivateRecord }
export type AleoData = SpentRecords | { type: 'none' }
export type AleoIntent = Intent<AleoData>

/** All that the signer needs: what to ask the SDK service for, and what must come back. */
export type SigningPlan = {
  currencyId: string
  intent: object
  wanted: Call
  /** Nothing when somebody else pays it. */
  fee: { microcredits: number; record?: PrivateRecord } | null
}

export function craftTransaction({ currencyId }: CoinApiContext, intent: AleoIntent): Crafted {
  if (!canSendAleo(currencyId)) throw new AleoServiceMissing()
  const { data } = intent
  const microcredits = Number(estimateFee(currencyId, intent.type))
  const record = data?.type === 'records' ? data.fee : undefined
  const plan: SigningPlan = {
    currencyId,
    intent: describeIntent(intent),
    wanted: {
      signer: intent.sender,
      function: getFunctionNameForMode(intent.type),
      inputs: listInputs(intent),
    },
    fee: microcredits === 0 ? null : { microcredits, ...(record && { record }) },
  }
  return { transaction: JSON.stringify(plan) }
}

/** In microcredits. */
export function estimateFee(currencyId: string, mode: string): bigint {
  const { feeByTransactionType, feeSafetyMultiplier, isFeeSponsored } = getAleoConfig(currencyId)
  if (isFeeSponsored) return 0n
  const fee = feeByTransactionType[mode]
  if (fee === undefined) throw new Error(`aleo: unsupported transaction type: ${mode}`)
  return BigInt(Math.ceil(fee * feeSafetyMultiplier))
}

/** All coins that there are, in microcredits, are a number that JavaScript knows exactly. */
function describeIntent(intent: AleoIntent): object {
  const { amount, recipient, sender, type, useAllAmount } = intent
  return {
    intentType: 'transaction',
    amount: Number(amount),
    asset: { type: 'native' },
    recipient,
    sender,
    type,
    ...(useAllAmount && { useAllAmount }),
    ...describeData(intent),
  }
}

function describeData({ type, sender, data }: AleoIntent): { data?: object } {
  if (type === 'bond_public') return { data: { type, withdrawal: sender } }
  if (type === 'unbond_public') return { data: { type } }
  if (data?.type === 'records') {
    return { data: { type, records: [data.amount.decryptedData], tvks: [] } }
  }
  return {}
}

/** The arguments in the order of the chain's program. */
function listInputs(intent: AleoIntent): Call['inputs'] {
  const { type, sender, recipient, amount, data } = intent
  const sum = `${amount}u64`
  const records = data?.type === 'records' ? [{ commitment: data.amount.commitment }] : []
  switch (type) {
    case 'bond_public':
      return [recipient, sender, sum]
    case 'unbond_public':
      return [sender, sum]
    case 'claim_unbond_public':
      return [sender]
    default:
      return [...records, recipient, sum]
  }
}
