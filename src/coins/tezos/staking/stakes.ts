import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import {
  findAccount,
  listUnstakeRequests,
  type TezosAccount,
  type UnstakeRequest,
} from '../node/ask-indexer.ts'

/** What the id of a position begins with says what it is. */
export const STAKING_OPERATION_ID_PREFIX = {
  delegation: 'delegation-',
  stake: 'stake-',
  unstaking: 'unstaking-',
  finalizable: 'finalizable-',
}
const prefixes = STAKING_OPERATION_ID_PREFIX

type Named = Pick<Stake, 'uid'>
export const isDelegation = ({ uid }: Named): boolean => uid.startsWith(prefixes.delegation)
export const isStaked = ({ uid }: Named): boolean => uid.startsWith(prefixes.stake)
export const isUnstaking = ({ uid }: Named): boolean => uid.startsWith(prefixes.unstaking)
export const isFinalizable = ({ uid }: Named): boolean => uid.startsWith(prefixes.finalizable)

const asset = { type: 'native' }

/** What the account can neither send nor delegate. */
export const getLocked = ({ balance, stakedBalance, unstakedBalance }: TezosAccount): bigint => {
  const held = stakedBalance + unstakedBalance
  return held < balance ? held : balance
}

export async function getStakes(context: CoinApiContext, address: string): Promise<Stake[]> {
  const account = await findAccount(context, address)
  return account ? readStakes(context, address, account) : []
}

export async function readStakes(
  context: CoinApiContext,
  address: string,
  account: TezosAccount,
): Promise<Stake[]> {
  const { balance, stakedBalance, unstakedBalance, delegate } = account
  if (delegate && balance < stakedBalance + unstakedBalance) {
    const message = 'buildStakesForAccount: balance < staked + unstaked, clamping to 0'
    const sums = Object.entries({ balance, stakedBalance, unstakedBalance })
    const details = Object.fromEntries(sums.map(([name, sum]) => [name, String(sum)]))
    context.logger('coin:tezos', message, { address, ...details })
  }
  const requests = unstakedBalance > 0n ? await readRequests(context, address) : []
  const own = { address, asset, ...nameBaker(delegate) }
  return [
    ...(delegate
      ? [
          {
            ...own,
            uid: prefixes.delegation + address,
            state: 'active',
            amount: positive(balance - getLocked(account)),
            actions: [],
          },
        ]
      : []),
    ...(stakedBalance > 0n
      ? [
          {
            ...own,
            uid: prefixes.stake + address,
            state: 'active',
            amount: stakedBalance,
            actions: ['unstake'],
          },
        ]
      : []),
    ...requests.flatMap(request => toStake(context, address, request)),
  ]
}

/** Without them, the coins that they are about are locked all the same. */
const readRequests = async (context: CoinApiContext, address: string): Promise<UnstakeRequest[]> =>
  (await ifTold(listUnstakeRequests(context, address))) ?? []

function toStake(context: CoinApiContext, address: string, request: UnstakeRequest): Stake[] {
  const { id, status, actualAmount, firstTime, unlockTime, baker } = request
  const createdAt = new Date(firstTime)
  const isReady = status === 'finalizable'
  const drop = (reason: string, details: object) => {
    const message = `unstakeRequestToStake: dropping ${reason}`
    context.logger('coin:tezos', message, { requestId: id, ...details })
    return []
  }
  if (!isReady && status !== 'pending') return drop('non-active unstake request', { status })
  if (actualAmount <= 0n) return drop('non-positive unstake request', { actualAmount })
  if (Number.isNaN(createdAt.getTime())) {
    return drop('unstake request with invalid firstTime', { firstTime })
  }
  const named = nameBaker(baker)
  return [
    {
      uid: (isReady ? prefixes.finalizable : prefixes.unstaking) + id,
      address,
      asset,
      ...named,
      state: isReady ? 'inactive' : 'deactivating',
      createdAt,
      amount: actualAmount,
      actions: isReady ? ['finalize_unstake'] : [],
      details: { ...named.details, ...(unlockTime && { unlockTime }) },
    },
  ]
}

const nameBaker = (baker: TezosAccount['delegate']) => ({
  ...(baker && { delegate: baker.address }),
  ...(baker?.alias && { details: { validatorName: baker.alias } }),
})
