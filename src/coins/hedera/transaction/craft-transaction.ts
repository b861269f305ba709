import { bytesToHex } from '@noble/hashes/utils.js'
import { ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { isProblem, readEntityNumber, readRecipient, toEvmAddress } from '../address.ts'
import { BLOCK_SECONDS, type HederaConfig, stakingMemos } from '../config.ts'
import { HederaInvalidStakingNodeIdError, HederaTokenRequired } from '../errors.ts'
import { fetchLastBlock } from '../history/list-operations.ts'
import { chooseNode } from '../node/consensus-nodes.ts'
import { computeIssuerFees, fetchToken } from '../node/tokens.ts'
import { encodeBody, type HederaAction, LIFETIME } from './encode-transaction.ts'

/** In seconds: the clocks of the nodes differ, and none takes what begins in the future. */
const HEAD_START = 5

type FeeAmounts = { gasLimit?: bigint; tokenFee?: bigint }

/** What the device signs, in hexadecimal. */
export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { gasLimit, tokenFee = 0n }: FeeAmounts = customFees?.parameters ?? {}
  const [body, issuerFee, { time }] = await Promise.all([
    buildBody(context, intent, (customFees?.value ?? 0n) - tokenFee, gasLimit),
    fetchIssuerFee(intent),
    fetchLastBlock(),
  ])
  // The network takes them without the device's word, whatever they are by now.
  if (issuerFee > tokenFee) throw new ReviewedPaymentChanged()
  const start = chooseStart(settleTime(time))
  const end = Number(start.seconds) + LIFETIME
  return {
    transaction: bytesToHex(encodeBody({ ...body, start })),
    validUntilHeight: Math.ceil(end / BLOCK_SECONDS),
  }
}

/** What a token's issuer takes in coins, in tinybars. */
export async function fetchIssuerFee({ asset, sender, amount }: Intent): Promise<bigint> {
  if (asset.type !== 'hts' || !asset.assetReference) return 0n
  return computeIssuerFees(await fetchToken(asset.assetReference), sender, amount).coins
}

export async function buildBody(
  context: CoinApiContext,
  intent: Intent,
  highestFee: bigint,
  gasLimit?: bigint,
) {
  const [action, node] = await Promise.all([
    buildAction(context, intent, gasLimit),
    chooseNode(context),
  ])
  return {
    payer: readEntityNumber(intent.sender),
    start: chooseStart(Date.now()),
    node: readEntityNumber(node),
    highestFee,
    memo: getMemo(intent),
    action,
  }
}

export const getMemo = ({ type, memo }: Intent): string => stakingMemos[type] ?? memo?.value ?? ''

const MINUTE = 60_000

/**
 * The network's time: a computer whose clock is some seconds fast could pay nobody. The mirror node is
 * seconds behind. Where it is much further behind, the computer's clock has to do.
 */
function settleTime(latest: Date): number {
  checkChainTime(latest)
  const now = Date.now()
  const time = latest.getTime()
  return time > now - MINUTE ? time : now
}

/** With the payer, it is the transaction's name: two that begin alike would be one. */
function chooseStart(time: number) {
  const milliseconds = time - HEAD_START * 1000
  const random = Math.floor(Math.random() * 1e6)
  return {
    seconds: BigInt(Math.floor(milliseconds / 1000)),
    nanoseconds: BigInt((milliseconds % 1000) * 1e6 + random),
  }
}

async function buildAction(
  context: CoinApiContext,
  intent: Intent,
  gas = 0n,
): Promise<HederaAction> {
  const { type, asset, amount, recipient, valId } = intent
  const { assetReference } = asset
  switch (type) {
    case 'tokenAssociate':
      if (!assetReference) throw new HederaTokenRequired()
      return { type: 'associate', token: readEntityNumber(assetReference) }
    case 'delegate':
    case 'redelegate':
      if (!valId) throw new HederaInvalidStakingNodeIdError('Validator must be set')
      return { type: 'stake', nodeId: BigInt(valId) }
    case 'undelegate':
      return { type: 'stake', nodeId: undefined }
    case 'claimReward': {
      const { claimRewardsRecipient }: HederaConfig = await context.config()
      const number = readEntityNumber(claimRewardsRecipient)
      return { type: 'transfer', recipient: { number }, amount: 1n }
    }
  }
  if (asset.type === 'erc20' && assetReference) {
    const evmAddress = toEvmAddress(recipient)
    if (!evmAddress) throw new Error(`${recipient} is no address`)
    return { type: 'call', contract: assetReference, recipient: evmAddress, amount, gas }
  }
  const read = readRecipient(recipient)
  if (isProblem(read)) throw new Error(`${recipient} is no address`)
  return {
    type: 'transfer',
    recipient: read,
    amount,
    ...(assetReference && { token: readEntityNumber(assetReference) }),
  }
}
