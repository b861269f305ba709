import { RecipientRequired } from '#core/errors/coin-errors.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { Balance, Intent, Stake } from '#core/model/coin-api.ts'
import {
  AleoAlreadyBondedElsewhere,
  AleoBondAmountTooLow,
  AleoClosedValidator,
  AleoForeignWithdrawal,
  AleoNoClaimableUnbondedFunds,
  AleoStakeAmountTooLow,
  AleoUnbondingValidator,
} from '../errors.ts'
import { readMapping } from '../node/ask-node.ts'
import { readCommittee } from './validators.ts'

/** In microcredits: who has less bonded has nothing bonded. */
export const SMALLEST_STAKE = 10_000_000_000n
const SMALLEST_BOND = 1_000_000n

type Problems = { recipient?: Error | undefined; amount?: Error | undefined }

/** What the chain's program would refuse. */
export async function findStakeProblems(
  currencyId: string,
  intent: Pick<Intent, 'type' | 'amount' | 'recipient' | 'asset'>,
  balances: Balance[],
): Promise<Problems> {
  const stakes = balances.flatMap(({ stake }) => stake ?? [])
  const address = stakes[0]?.details?.withdrawalAddress
  if (address && intent.type.includes('bond')) {
    return { recipient: new AleoForeignWithdrawal(undefined, { address: String(address) }) }
  }
  const bonded = stakes.find(({ state }) => state === 'active')
  if (intent.type === 'claim_unbond_public') {
    const isFree = stakes.some(({ actions }) => actions.includes(intent.type))
    return { amount: isFree ? undefined : new AleoNoClaimableUnbondedFunds() }
  }
  if (intent.type !== 'bond_public') return {}
  return {
    recipient: await findValidatorProblem(currencyId, intent.recipient, bonded),
    amount: findBondProblem(intent, bonded),
  }
}

async function findValidatorProblem(
  currencyId: string,
  validator: string,
  bonded: Stake | undefined,
): Promise<Error | undefined> {
  if (!validator) return new RecipientRequired()
  if (bonded && bonded.delegate !== validator) return new AleoAlreadyBondedElsewhere()
  const [committee, unbonding] = await Promise.all([
    readCommittee(currencyId),
    readMapping(currencyId, 'unbonding', validator),
  ])
  if (unbonding) return new AleoUnbondingValidator()
  const [, isOpen = false] = committee[validator] ?? []
  return bonded || isOpen ? undefined : new AleoClosedValidator()
}

function findBondProblem(
  { amount, asset }: Pick<Intent, 'amount' | 'asset'>,
  { amount: before = 0n }: Partial<Stake> = {},
): Error | undefined {
  if (amount <= 0n) return undefined
  const missing = SMALLEST_STAKE - before
  if (amount < missing) {
    return new AleoBondAmountTooLow(undefined, { least: writeAssetAmount(asset, missing) })
  }
  const least = writeAssetAmount(asset, SMALLEST_BOND)
  return amount < SMALLEST_BOND ? new AleoStakeAmountTooLow(undefined, { least }) : undefined
}
