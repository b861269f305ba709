import type { EvmCurrencyConfig } from '#coins/evm/config.ts'
import { listAwaited, listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { OperationType } from '#core/model/operation.ts'
import type {
  CeloAccount,
  CeloPendingWithdrawal,
  CeloValidatorGroup,
  CeloVote,
} from '../account.ts'

// What screens and bridge reckon with an account's locked CELO.

export type CeloConfig = EvmCurrencyConfig & {
  /** The wallet maker's own, in the mixed case of its checksum. */
  defaultValidatorGroup?: string
}

export function isDefaultValidatorGroupAddress(address: string): boolean {
  return getCurrencyConfigForIdSafe<CeloConfig>('celo')?.defaultValidatorGroup === address
}

export function isDefaultValidatorGroup({ address }: Pick<CeloValidatorGroup, 'address'>): boolean {
  return isDefaultValidatorGroupAddress(address)
}

/** Stands for a group that the list does not have. */
export function fallbackValidatorGroup(address: string): CeloValidatorGroup {
  return { address, name: address, votes: new BigNumber(0) }
}

/** What the account's unconfirmed transactions of one kind are about. */
export function getPendingValue(account: CeloAccount, type: OperationType): BigNumber {
  const confirmed = new Set(account.operations.map(({ hash }) => hash))
  return listUncounted(account)
    .filter(operation => operation.type === type && !confirmed.has(operation.hash))
    .reduce((sum, { value }) => sum.plus(value), new BigNumber(0))
}

export function getPendingStakingOperationAmounts(account: CeloAccount) {
  return { vote: getPendingValue(account, 'VOTE'), lock: getPendingValue(account, 'LOCK') }
}

export function getActivatableVotes({ celoResources }: CeloAccount): CeloVote[] {
  return celoResources?.votes.filter(({ activatable }) => activatable) ?? []
}

export function getRevokableVotes({ celoResources }: CeloAccount): CeloVote[] {
  return celoResources?.votes.filter(({ revokable }) => revokable) ?? []
}

export function getVote(
  { celoResources }: CeloAccount,
  group: string,
  index: number,
): CeloVote | undefined {
  return celoResources?.votes.find(
    vote =>
      vote.validatorGroup.toLowerCase() === group.toLowerCase() && Number(vote.index) === index,
  )
}

/** How a row of the votes table names the vote's state. */
export function getVoteStatus({ type, activatable }: CeloVote) {
  return type === 'pending' && activatable ? 'awaitingActivation' : type
}

export function getWithdrawableFunds({ celoResources }: CeloAccount): CeloPendingWithdrawal[] {
  return (
    celoResources?.pendingWithdrawals.filter(({ time }) => time.times(1000).lt(Date.now())) ?? []
  )
}

export function getWithdrawableBalance(account: CeloAccount): BigNumber {
  return getWithdrawableFunds(account).reduce((sum, { value }) => sum.plus(value), new BigNumber(0))
}

export function hasPendingRegistration(account: CeloAccount | null | undefined): boolean {
  return (
    !!account &&
    listAwaited(account).some(({ type }) => type === 'REGISTER') &&
    !account.celoResources?.registrationStatus
  )
}
