import type { TronVote } from '#coins/tron/intent.ts'
import type { Account } from '#core/model/account.ts'
import { OperationVotes } from '#renderer/screens/staking/positions/operation-votes.tsx'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'

/** Whom the account has voted for, by name where the chain has one. */
export function TronVotes({ account, votes }: { account: Account; votes: TronVote[] }) {
  const { nameOf } = useValidators(account.currency.id)
  const named = votes.map(({ address, voteCount, name }) => ({
    address,
    name: name || nameOf(address),
    votes: String(voteCount),
  }))
  return <OperationVotes account={account} votes={named} isTransactionField />
}
