import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import {
  lcdDelegations,
  lcdPage,
  lcdRewards,
  lcdUnbondings,
  readLcdRedelegations,
} from '#core/generic-bridge/reading/cosmos-lcd.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { getCosmosChain, getDenom } from '../config.ts'
import { askNode, askWholeList, getBankBalance, getLcd } from '../node/ask-node.ts'
import { withQueue } from './babylon-queue.ts'

export type Delegation = { validator: string; amount: bigint }
export type Unbonding = Delegation & { completionDate: Date; creationHeight: number }
type Move = Awaited<ReturnType<typeof readLcdRedelegations>>[number]
export type Holdings = {
  delegations: Delegation[]
  unbondings: Unbonding[]
  /** Those that the chain does not list yet. */
  queuedMoves?: Move[]
}

/** The free coins, and what is bound: the balance and the list of stakes are made of one answer. */
export const readCoins = shareReads((context, address) =>
  readTogether(
    () => getBankBalance(context, address, getDenom(context.currencyId)),
    () => readHoldings(context, address),
  ),
)

/** What the account has staked, and what is on its way back. */
function readHoldings(context: CoinApiContext, address: string): Promise<Holdings> {
  const { hasEpochs } = getCosmosChain(context.currencyId)
  const read = () => readListed(context, address)
  return hasEpochs ? withQueue(context, address, read) : read()
}

async function readListed(context: CoinApiContext, address: string): Promise<Holdings> {
  const denom = getDenom(context.currencyId)
  const staking = '/cosmos/staking/v1beta1'
  const [delegations, unbondings] = await Promise.all([
    askWholeList(context, lcdDelegations, `${staking}/delegations/${address}`),
    askWholeList(context, lcdUnbondings, `${staking}/delegators/${address}/unbonding_delegations`),
  ])
  return {
    delegations: delegations
      .filter(one => one.denom === denom && one.amount > 0n)
      .map(({ validatorAddress: validator, amount }) => ({ validator, amount })),
    unbondings: unbondings
      .flat()
      .filter(({ amount }) => amount > 0n)
      .map(({ validatorAddress: validator, creationHeight, ...rest }) => ({
        validator,
        creationHeight: Number(creationHeight),
        ...rest,
      })),
  }
}

/** One sync asks for the same thing in several places, one after the other. */
const keepForSync = <Result>(read: (context: CoinApiContext, address: string) => Promise<Result>) =>
  createAsyncCache(read, ({ currencyId }, address) => `${currencyId} ${address}`, { ttl: 1000 })

/** What each validator owes the account, in any coin. The chain pays whole units only. */
export const readRewards = keepForSync(async (context, address) => {
  const path = `/cosmos/distribution/v1beta1/delegators/${address}/rewards`
  const rewards = await askNode(context, lcdRewards, path)
  return new Map(
    rewards.map(({ validatorAddress, coins }) => [
      validatorAddress,
      coins.filter(({ amount }) => amount > 0n),
    ]),
  )
})

export const noRewards: Awaited<ReturnType<typeof readRewards>> = new Map()

/** What has moved between validators, and has to stay there for a while. */
export const readMoves = keepForSync(async (context, address) => {
  const { hasEpochs } = getCosmosChain(context.currencyId)
  const [listed, coins] = await Promise.all([
    readLcdRedelegations(await getLcd(context), address),
    hasEpochs ? readCoins(context, address) : undefined,
  ])
  return [...listed, ...(coins?.bound.queuedMoves ?? [])]
})

const ownValidators = lcdPage(
  'validators',
  z.object({
    operator_address: z.string(),
    status: z.string(),
    description: z.object({ moniker: z.string().nullish() }).nullish(),
  }),
)

/** With all that can be done with each. */
export async function getStakes(context: CoinApiContext, address: string): Promise<Stake[]> {
  const path = `/cosmos/staking/v1beta1/delegators/${address}/validators`
  const [{ bound }, rewards = noRewards, validators = []] = await Promise.all([
    readCoins(context, address),
    ifTold(readRewards(context, address)),
    ifTold(askWholeList(context, ownValidators, path)),
  ])
  const { delegations, unbondings } = bound
  const denom = getDenom(context.currencyId)
  const native = { type: 'native' }
  return [
    ...delegations.map(({ validator, amount }): Stake => {
      const coins = rewards.get(validator) ?? []
      const known = validators.find(one => one.operator_address === validator)
      return {
        uid: `${address}:${validator}`,
        address,
        delegate: validator,
        state: 'active',
        asset: native,
        amount,
        amountDeposited: amount,
        amountRewarded: coins.find(coin => coin.denom === denom)?.amount ?? 0n,
        actions: ['undelegate', 'redelegate', ...(coins.length > 0 ? ['claimReward'] : [])],
        details: {
          status: known ? known.status.replace('BOND_STATUS_', '').toLowerCase() : 'bonded',
          ...(known?.description?.moniker && { validatorName: known.description.moniker }),
        },
      }
    }),
    ...unbondings.map(({ validator, amount, completionDate }): Stake => {
      const time = completionDate.getTime()
      return {
        uid: `${address}:${validator}:unbonding:${time}`,
        address,
        delegate: validator,
        // The chain pays it out by itself, seconds later.
        state: time <= Date.now() ? 'withdrawable' : 'deactivating',
        stateUpdatedAt: completionDate,
        asset: native,
        amount,
        amountDeposited: amount,
        amountRewarded: 0n,
        actions: [],
      }
    }),
  ]
}
