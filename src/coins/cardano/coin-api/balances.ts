import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import type { Asset, Balance, CoinApiContext, Stake } from '#core/model/coin-api.ts'
import type { CardanoDelegation } from '../account.ts'
import {
  getPaymentKeyOfAddress,
  getStakeKeyOfAddress,
  isByronAddress,
  readAddress,
} from '../address/address-text.ts'
import type { CardanoConfig } from '../config.ts'
import { listUtxos } from '../history/utxos.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import { getDelegationInfo, getNetworkInfo, getTransactions } from '../node/indexer.ts'
import { getAssetId, mergeTokens, sumAmounts } from '../tokens.ts'
import { parseAddress } from '../transaction/library.ts'
import { keepTokens } from '../transaction/pay.ts'

const COIN: Asset = { type: 'native' }

/** Coins, with the rewards that wait, then the stake and the tokens. */
export async function getCardanoBalance(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const config: CardanoConfig = await context.config()
  const { networkId } = getNetworkParameters(context.currencyId)
  const paymentKey = getPaymentKeyOfAddress(address)
  const stakeKey = getStakeKeyOfAddress(address)
  const hex = readAddress(address, networkId)
  if (hex && isByronAddress(hex)) throw new Error('Byron addresses are not supported')
  if (!paymentKey && !stakeKey) {
    const problems = hex
      ? ['Unsupported address type for payment key']
      : ['payment', 'stake'].map(name => `Failed to extract ${name} key from address`)
    for (const problem of problems) context.logger('cardano/utils', problem, { address })
  }
  const [utxos, delegation] = await Promise.all([
    paymentKey ? fetchUtxos(config, paymentKey) : [],
    stakeKey ? getDelegationInfo(config, stakeKey) : undefined,
  ])

  const coins = sumAmounts(utxos)
  const tokens = mergeTokens(utxos.flatMap(utxo => utxo.tokens)).filter(({ amount }) =>
    amount.gt(0),
  )
  const besideTokens =
    tokens.length > 0 && hex
      ? sumAmounts(
          keepTokens(tokens, parseAddress(hex), (await getNetworkInfo(config)).protocolParams),
        )
      : 0
  const total = coins.plus(delegation?.rewards ?? 0)
  const spendable = BigNumber.max(0, coins.minus(besideTokens))
  const stake = getCardanoStake(address, stakeKey, delegation)
  return [
    { value: toBigInt(total), asset: COIN, locked: toBigInt(total.minus(spendable)) },
    ...(stake ? [{ value: stake.amount, asset: COIN, stake }] : []),
    ...tokens.map(token => ({
      value: toBigInt(token.amount),
      asset: { type: 'token', assetReference: getAssetId(token), assetOwner: address },
    })),
  ]
}

/** What the outputs of a key hold. Nobody knows its path here. */
export async function fetchUtxos(config: CardanoConfig, key: string) {
  const { transactions } = await getTransactions(config, [key])
  return listUtxos(transactions, [{ key, path: { account: 0, chain: 0, index: 0 }, isUsed: true }])
}

export function getCardanoStake(
  address: string,
  stakeKey: string | undefined,
  delegation: CardanoDelegation | undefined,
): Stake | undefined {
  if (!stakeKey || !delegation) return undefined
  const { status, deposit, rewards, poolId, ticker, name, dRepHex } = delegation
  if (!status && !rewards.gt(0)) return undefined
  const details = Object.entries({ ticker, name, dRepHex }).filter(([, value]) => value)
  return {
    uid: stakeKey,
    address,
    state: poolId ? 'active' : 'inactive',
    asset: COIN,
    amount: toBigInt(rewards.plus(deposit)),
    amountDeposited: BigInt(deposit),
    amountRewarded: toBigInt(rewards),
    actions: status ? ['delegate', 'undelegate'] : ['delegate'],
    ...(poolId && { delegate: poolId }),
    ...(details.length > 0 && { details: Object.fromEntries(details) }),
  }
}
