import { BigNumber } from '#core/amounts/big-number.ts'
import { log } from '#core/log/log.ts'
import type { ZcashAccount } from '../account.ts'
import { isOwnOutput, listOutputs } from '../private-info.ts'
import type { ZcashShieldedNote } from '../transaction.ts'
import type { ZcashTransferType } from '../transfer-type.ts'
import { getMinimumFee, shieldedTransferFee } from './zip-317.ts'

/** So many blocks after its own a note can be spent. */
const MATURITY = 12
export const MOST_NOTES = 32

type Reserved = ReadonlySet<string>
const none: Reserved = new Set()

/** Unspent notes of the pool that the device spends from. */
function listNotes({ privateInfo, blockHeight }: ZcashAccount) {
  const tip = privateInfo?.lastProcessedBlock ?? blockHeight
  const isOldAt = (height: number, noteHeight: number) =>
    height > 0 && height - noteHeight >= MATURITY
  return (privateInfo?.transactions ?? []).flatMap(transaction =>
    listOutputs(transaction).flatMap(output => {
      const { pool, isSpent, nullifier, amount } = output
      if (pool !== 'ironwood' || isSpent || !nullifier || !isOwnOutput(output)) return []
      const isMature = isOldAt(tip, transaction.blockHeight)
      const isForScan = !isMature && isOldAt(blockHeight, transaction.blockHeight)
      return { txid: transaction.id, nullifier, amount, isMature, isForScan }
    }),
  )
}

/** The largest first. */
export function getSpendableNotes(account: ZcashAccount, reserved = none): ZcashShieldedNote[] {
  return listNotes(account)
    .filter(({ isMature, nullifier }) => isMature && !reserved.has(nullifier))
    .map(({ txid, nullifier, amount }) => ({ txid, nullifier, amount }))
    .sort((one, other) => other.amount.comparedTo(one.amount) ?? 0)
}

export const getCandidateNotes = (account: ZcashAccount, reserved?: Reserved) =>
  getSpendableNotes(account, reserved).slice(0, MOST_NOTES)

export const getSpendableShieldedBalance = (account: ZcashAccount, reserved?: Reserved) =>
  sumNotes(getSpendableNotes(account, reserved))

export const hasImmatureNotes = (account: ZcashAccount) =>
  listNotes(account).some(({ isMature }) => !isMature)

export const getImmatureShieldedBalance = (account: ZcashAccount) =>
  sumNotes(listNotes(account).filter(({ isMature }) => !isMature))

/** Some have become old enough since the last scan: only the next one lets them be spent. */
export const hasNotesForScan = (account: ZcashAccount) =>
  listNotes(account).some(({ isForScan }) => isForScan)

/** The account has the money, but not in as many notes as fit into one transaction. */
export function exceedsNoteLimit(
  account: ZcashAccount,
  needed: BigNumber,
  reserved?: Reserved,
): boolean {
  const notes = getSpendableNotes(account, reserved)
  return (
    notes.length > MOST_NOTES &&
    needed.gt(sumNotes(notes.slice(0, MOST_NOTES))) &&
    needed.lte(sumNotes(notes))
  )
}

export const sumNotes = (notes: { amount: BigNumber }[]): BigNumber =>
  BigNumber.sum(0, ...notes.map(({ amount }) => amount))

export function estimateShieldedMaxSpendable(
  notes: ZcashShieldedNote[],
  transferType: ZcashTransferType,
  marginalFee: BigNumber,
): BigNumber {
  if (notes.length === 0) return new BigNumber(0)
  const fee = shieldedTransferFee(notes.length, false, transferType, marginalFee)
  return BigNumber.max(sumNotes(notes).minus(fee), 0)
}

type NoteSelection = {
  selectedNotes: ZcashShieldedNote[]
  fee: BigNumber
  changeAmount: BigNumber
  totalInput: BigNumber
}

const MOST_ROUNDS = 5

/** More notes make a higher fee, which may need another note. Nothing when they do not suffice. */
export function selectNotes(
  notes: ZcashShieldedNote[],
  amount: BigNumber,
  transferType: ZcashTransferType,
  marginalFee: BigNumber,
): NoteSelection | undefined {
  const largestFirst = notes.toSorted((one, other) => other.amount.comparedTo(one.amount) ?? 0)
  let fee = getMinimumFee(marginalFee)
  for (let round = 0; round < MOST_ROUNDS; round++) {
    const selectedNotes = takeUntil(largestFirst, amount.plus(fee))
    if (!selectedNotes) return undefined
    const totalInput = sumNotes(selectedNotes)
    const changeAmount = totalInput.minus(amount).minus(fee)
    const hasChange = changeAmount.gt(0)
    const required = shieldedTransferFee(selectedNotes.length, hasChange, transferType, marginalFee)
    if (required.lte(fee)) return { selectedNotes, fee, changeAmount, totalInput }
    fee = required
  }
  const details = `amount=${amount.toFixed()}, notes=${notes.length}, lastFee=${fee.toFixed()}`
  const fault = `fee iteration did not converge after ${MOST_ROUNDS} rounds`
  log('zcash', `selectNotes: ${fault} (${details})`)
  return undefined
}

function takeUntil(notes: ZcashShieldedNote[], target: BigNumber): ZcashShieldedNote[] | undefined {
  let sum = new BigNumber(0)
  const last = notes.findIndex(({ amount }) => {
    sum = sum.plus(amount)
    return sum.gte(target)
  })
  return last < 0 ? undefined : notes.slice(0, last + 1)
}
