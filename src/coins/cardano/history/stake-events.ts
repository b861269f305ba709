import { joinRewardAddress } from '../address/address-text.ts'
import type { IndexedTransaction } from '../node/indexer.ts'

/** What a transaction did with the account's stake key. Amounts are lovelace. */
export type StakeEvents = { deposit: bigint; refund: bigint; withdrawal: bigint }

const OF_KEY = 0

export function findStakeEvents(
  { certificate, withdrawals }: IndexedTransaction,
  stakeKey: string,
  networkId: number,
  stakeKeyDeposit: string | number,
): StakeEvents {
  const rewardAddress = joinRewardAddress(networkId, stakeKey)
  const isOwn = ({ stakeCredential: { type, key } }: { stakeCredential: StakeCredential }) =>
    type === OF_KEY && key === stakeKey
  // The older form has no deposit of its own: the rules of the chain tell it.
  const findDeposit = (older: Older[] | Absent, newer: Newer[] | Absent) =>
    older?.some(isOwn)
      ? BigInt(stakeKeyDeposit)
      : BigInt(newer?.find(({ stakeHex }) => stakeHex === rewardAddress)?.deposit ?? 0)
  const { stakeRegistrations, stakeRegsConway, stakeDeRegistrations, stakeDeRegsConway } =
    certificate ?? {}
  return {
    deposit: findDeposit(stakeRegistrations, stakeRegsConway),
    refund: findDeposit(stakeDeRegistrations, stakeDeRegsConway),
    withdrawal: BigInt(withdrawals?.find(isOwn)?.amount ?? 0),
  }
}

type Absent = null | undefined
type StakeCredential = { type: number; key: string }
type Older = { stakeCredential: StakeCredential }
type Newer = { stakeHex: string; deposit: string | number }
