import { AlreadyDone } from '#core/errors/coin-errors.ts'
import { mustVoteFirst } from '../account.ts'
import { CardanoVoteRequired } from '../errors.ts'
import { balance, byCoins, type Draft } from './draft.ts'
import { buildRewardAddress, certificates, toLibraryNumber } from './library.ts'

export function delegate(draft: Draft): void {
  const { built, params, stake, transaction, delegation, utxos } = draft
  // The same pool once more is good for a vote or for rewards only.
  const isSame = delegation?.status && delegation.poolId === transaction.poolId
  if (isSame && !delegation.rewards.gt(0)) throw new AlreadyDone()
  if (!delegation?.status) {
    built.addCertificate(certificates.register(stake, params.stakeKeyDeposit))
  }
  built.addCertificate(certificates.delegate(stake, transaction.poolId ?? ''))
  // Before there are rewards, the vote stays the user's own matter.
  if (delegation && mustVoteFirst(delegation)) built.addCertificate(certificates.abstain(stake))
  withdrawRewards(draft)
  balance(draft, byCoins(utxos))
}

export function undelegate(draft: Draft): void {
  const { built, stake, delegation, utxos } = draft
  if (!delegation?.status) throw new AlreadyDone()
  if (mustVoteFirst(delegation)) throw new CardanoVoteRequired()
  withdrawRewards(draft)
  built.addCertificate(certificates.leave(stake, delegation.deposit))
  balance(draft, byCoins(utxos))
}

/** The chain pays out all of them or nothing. */
function withdrawRewards({ built, network, stake, delegation }: Draft): void {
  if (!delegation?.hasVote || !delegation.rewards.gt(0)) return
  const rewardAccount = buildRewardAddress(network.networkId, stake)
  built.addWithdrawal({ rewardAccount, amount: toLibraryNumber(delegation.rewards) })
}
