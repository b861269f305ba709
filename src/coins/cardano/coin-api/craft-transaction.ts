import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { getPaymentKeyOfAddress, getStakeKeyOfAddress } from '../address/address-text.ts'
import type { CardanoConfig } from '../config.ts'
import { getDelegationInfo, getNetworkInfo, getTransactions } from '../node/indexer.ts'
import { splitAssetId, sumAmounts } from '../tokens.ts'
import { buildForPayer } from '../transaction/build-transaction.ts'
import type { LibraryTransaction } from '../transaction/library.ts'
import { type CardanoMode, createTransaction } from '../transaction.ts'
import { fetchUtxos } from './balances.ts'

/** For a caller that knows one address. What is left comes back to it. */
export async function craftTransaction(context: CoinApiContext, intent: Intent): Promise<Crafted> {
  const built = await build(context, intent)
  return { transaction: built.buildTransaction().payload }
}

export async function estimateFees(context: CoinApiContext, intent: Intent): Promise<Fees> {
  return { value: BigInt((await build(context, intent)).getFee().toFixed()) }
}

async function build(context: CoinApiContext, intent: Intent): Promise<LibraryTransaction> {
  const config: CardanoConfig = await context.config()
  const [paymentKey, stakeKey] = [getPaymentKeyOfAddress, getStakeKeyOfAddress].map(read =>
    read(intent.sender),
  )
  if (!paymentKey || !stakeKey) throw new Error('cardano: the sender needs both of its keys')
  const [utxos, delegation, { protocolParams }] = await Promise.all([
    fetchUtxos(config, paymentKey),
    getDelegationInfo(config, stakeKey),
    getNetworkInfo(config),
  ])
  const { asset, recipient, useAllAmount = false, memo, valAddress } = intent
  const ids = asset.assetReference ? splitAssetId(asset.assetReference) : undefined
  const held = utxos
    .flatMap(({ tokens }) => tokens)
    .filter(({ policyId, assetName }) => policyId === ids?.policyId && assetName === ids?.assetName)
  const amount = toBigNumber(intent.amount)
  const path = { account: 0, chain: 0, index: 0 }
  return buildForPayer(
    {
      utxos,
      change: { key: paymentKey, path },
      stake: { key: stakeKey, path },
      delegation,
      token: ids && { ...ids, amount: useAllAmount ? sumAmounts(held) : amount },
    },
    {
      ...createTransaction(),
      mode: readMode(intent),
      ...{ amount, recipient, useAllAmount, protocolParams },
      ...(memo?.value && { memo: memo.value }),
      ...(valAddress && { poolId: valAddress }),
    },
    context.currencyId,
  )
}

const readMode = ({ intentType, mode, type }: Intent): CardanoMode => {
  if (intentType !== 'staking') return 'send'
  return (mode ?? type) === 'undelegate' ? 'undelegate' : 'delegate'
}

/** Only the height is known, and that it is the newest. */
export async function getLastBlock(context: CoinApiContext) {
  const { blockHeight } = await getTransactions(await context.config(), [])
  return { height: blockHeight, hash: '', time: new Date() }
}
