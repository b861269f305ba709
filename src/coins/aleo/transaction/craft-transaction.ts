import type { CoinApiContext, Crafted, Intent } from '#core/model/coin-api.ts'
import type { PrivateRecord } from '../account.ts'
import { canSendAleo, getAleoConfig } from '../config.ts'
import { AleoServiceMissing } from '../errors.ts'
import { CREDITS, getFunctionNameForMode } from '../modes.ts'
import type { RequestedIntent } from '../node/sdk-service.ts'
import { TOKEN_NUMBER } from '../token-program.ts'
import type { Call } from './signed-transaction.ts'

/** What private payments spend. Their fee takes a record of its own. */
export type SpentRecords = { type: 'records'; amount: PrivateRecord[]; fee?: PrivateRecord }
export type AleoData = SpentRecords | { type: 'none' }
export type AleoIntent = Intent<AleoData>

/** All that the signer needs: what to ask the SDK service for, and what must come back. */
export type SigningPlan = {
  currencyId: string
  intent: RequestedIntent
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
      program: readProgram(intent),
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

/** Tokens are known by their program. */
const readProgram = ({ asset }: Pick<Intent, 'asset'>): string => asset.assetReference ?? CREDITS

function describeIntent(intent: AleoIntent): RequestedIntent {
  const { amount, recipient, sender, type, useAllAmount } = intent
  const { type: assetType, assetReference } = intent.asset
  return {
    intentType: 'transaction',
    amount: String(amount),
    asset: { type: assetType, ...(assetReference && { assetReference }) },
    recipient,
    sender,
    type,
    ...(useAllAmount && { useAllAmount }),
    ...describeData(intent),
  }
}

function describeData({ type, sender, asset, data }: AleoIntent): Pick<RequestedIntent, 'data'> {
  if (type === 'bond_public') return { data: { type, withdrawal: sender } }
  if (type === 'unbond_public') return { data: { type } }
  const { assetReference: programId } = asset
  const token = programId && { programId }
  if (data?.type === 'records') {
    const records = data.amount.map(({ decryptedData }) => decryptedData)
    return { data: { type, ...token, records, tvks: [] } }
  }
  return token ? { data: { type, ...token } } : {}
}

/** The arguments in the order of the program. */
function listInputs(intent: AleoIntent): Call['inputs'] {
  const { type, sender, recipient, amount, asset, data } = intent
  const sum = `${amount}${asset.type === 'native' ? 'u64' : TOKEN_NUMBER}`
  const spent = data?.type === 'records' ? data.amount : []
  const records = spent.map(({ commitment }) => ({ commitment }))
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
