import { createAsyncCache } from '#core/async/async-cache.ts'
import { writeTokenTransfer } from '#core/encoding/contract-call.ts'
import { writeProtobuf } from '#core/encoding/protobuf.ts'
import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { isProblem, readRecipient, toEvmAddress } from '../address.ts'
import { HEDERA_ESTIMATION_RECIPIENT } from '../config.ts'
import { fetchRecentAccount, findHolding } from '../node/accounts.ts'
import { estimateGas } from '../node/contracts.ts'
import { fetchExchangeRate, fetchFeeOf, fetchGasPrice } from '../node/prices.ts'
import { buildBody, fetchIssuerFee, getMemo } from './craft-transaction.ts'
import { encodeBody, encodeSigned } from './encode-transaction.ts'

export async function estimateFees(context: CoinApiContext, intent: Intent): Promise<Fees> {
  if (intent.asset.type === 'erc20') return estimateCall(intent)
  const [fee, tokenFee] = await Promise.all([
    estimateNetworkFee(context, intent),
    fetchIssuerFee(intent),
  ])
  return { value: fee + tokenFee, parameters: { tokenFee } }
}

const DEFAULT_GAS = 100_000n
/** In tinybars. */
const DEFAULT_GAS_PRICE = 100n

const addFifth = (amount: bigint) => (amount * 12n + 9n) / 10n

async function estimateCall({ sender, recipient, asset, amount }: Intent): Promise<Fees> {
  const toFees = (gasLimit: bigint, price: bigint): Fees => ({
    value: gasLimit * price,
    parameters: { gasLimit, tokenFee: 0n },
  })
  try {
    const from = (await fetchRecentAccount(sender))?.evm_address
    const to = toEvmAddress(recipient)
    const { assetReference: contract } = asset
    if (!from || !to || !contract) return toFees(DEFAULT_GAS, DEFAULT_GAS_PRICE)
    const data = `0x${writeTokenTransfer(to, amount)}`
    const [gas, price = DEFAULT_GAS_PRICE] = await Promise.all([
      estimateGas({ from, to: contract, data }),
      fetchGasPrice(),
    ])
    return toFees(gas ? addFifth(gas) : DEFAULT_GAS, price)
  } catch {
    // The call may be impossible, which the checks tell.
    return toFees(DEFAULT_GAS, DEFAULT_GAS_PRICE)
  }
}

/** In hundred-millionths of a dollar, for when the mirror node does not know better. */
const usualFees = { update: 22_000n, payment: 10_000n, token: 100_000n, associate: 5_000_000n }

async function findUsualFee(intent: Intent): Promise<bigint> {
  const { type, asset } = intent
  if (type === 'tokenAssociate') return usualFees.associate
  if (type !== 'send' && type !== 'claimReward') return usualFees.update
  const fee = asset.type === 'native' ? usualFees.payment : usualFees.token
  if (type !== 'send') return fee
  const openings = await ifTold(countOpenings(intent))
  return fee + (openings ?? 0n) * usualFees.associate
}

/** A payment may open an account, and make it accept the token: each costs as much as accepting one. */
async function countOpenings({ asset, recipient }: Intent): Promise<bigint> {
  if (isProblem(readRecipient(recipient))) return 0n
  const account = await fetchRecentAccount(recipient)
  const token = asset.type === 'native' ? undefined : asset.assetReference
  const isAccepted = !token || (account && (await findHolding(account.account, token)))
  return (account ? 0n : 1n) + (isAccepted ? 0n : 1n)
}

/** In tinybars, without a rate. */
const FALLBACK_FEE = 2n * 150_200n

/**
 * The mirror node knows whether the payment opens an account, or makes one accept a token: both cost
 * more. Screens ask at every key.
 */
const estimateNetworkFee = createAsyncCache(
  async (context: CoinApiContext, intent: Intent): Promise<bigint> => {
    const [rate, exact] = await Promise.all([
      ifTold(fetchExchangeRate()),
      ifTold(askForFee(context, intent)),
    ])
    if (!rate) return FALLBACK_FEE
    const toTinybars = (tenBillionths: bigint) =>
      (tenBillionths * BigInt(rate.hbar_equivalent)) / BigInt(rate.cent_equivalent) + 1n
    // The rate may change until then; what is too much is not charged.
    return exact === undefined
      ? 2n * toTinybars(100n * (await findUsualFee(intent)))
      : addFifth(toTinybars(exact))
  },
  (_context, intent) => {
    const { type, sender, recipient, asset, valId } = intent
    const { length } = new TextEncoder().encode(getMemo(intent))
    return [type, sender, recipient, asset.assetReference, valId, length].join(' ')
  },
  { ttl: 60_000 },
)

async function askForFee(context: CoinApiContext, intent: Intent): Promise<bigint> {
  const recipient = isProblem(readRecipient(intent.recipient))
    ? HEDERA_ESTIMATION_RECIPIENT
    : intent.recipient
  const settled = { ...intent, recipient, amount: intent.amount || 1n, valId: intent.valId ?? '0' }
  const body = encodeBody(await buildBody(context, settled, 0n))
  const signed = encodeSigned(body, '00'.repeat(32), '00'.repeat(64))
  return fetchFeeOf(writeProtobuf([[5, signed]]))
}
