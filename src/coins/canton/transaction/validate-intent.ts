import { createAsyncCache } from '#core/async/async-cache.ts'
import {
  InvalidAddress,
  NotEnoughBalanceBecauseDestinationNotCreated,
  NotEnoughSpendableBalance,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import {
  checkIntent,
  keepFound,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { MANY_COINS, TOO_MANY_COINS } from '../account.ts'
import { CANTON_MAX_HEX_VALUE, getFingerprint, isValidCantonAddress } from '../address.ts'
import { readCantonConfig, SMALLEST_AMOUNT } from '../config.ts'
import {
  CantonAmountTooFine,
  TooManyUtxosCritical,
  TooManyUtxosWarning,
  TopologyChangeError,
  TransferOfferExpiredError,
  TransferOfferGoneError,
} from '../errors.ts'
import { findParties, type PartyRecord } from '../node/gateway.ts'
import type { CantonIntent } from './intent.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: CantonIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  if (intent.type === 'onboard') return checkIntent(intent, balances, customFees)
  const topologyChange = await findTopologyChange(context, intent)
  if (intent.type !== 'send') {
    return checkIntent(intent, balances, customFees, {
      topologyChange,
      transaction: findOfferError(intent),
    })
  }
  const problems = { recipient: findRecipientError(intent), topologyChange }
  const reserve = await readReserve(context, intent)
  const status = keepToLedger(checkIntent(intent, balances, customFees, problems), intent, reserve)
  const amount = status.errors.amount ?? findAmountError(intent, balances, status, reserve)
  return {
    ...status,
    errors: keepFound({ ...status.errors, amount }),
    warnings: keepFound({ ...status.warnings, tooManyUtxos: findUtxoWarning(intent) }),
  }
}

/** The screens ask at every key. Only a good answer is kept: the user may be opening the account now. */
const checkOnboarded = createAsyncCache(
  async (context: CoinApiContext, party: string) => {
    const parties = await findParties(context, getFingerprint(party))
    const isOnboarded = ({ party_id, is_onboarded }: PartyRecord) =>
      party_id === party && is_onboarded
    if (!parties.some(isOnboarded)) throw new TopologyChangeError()
  },
  ({ currencyId }, party) => `${currencyId} ${party}`,
  { ttl: 20_000 },
)

async function findTopologyChange(
  context: CoinApiContext,
  { sender }: CantonIntent,
): Promise<Error | undefined> {
  try {
    await checkOnboarded(context, sender)
    return undefined
  } catch (error) {
    if (isErrorNamed(error, 'TopologyChangeError')) return error
    throw error
  }
}

/** The account itself may be meant: so it joins its coins. */
function findRecipientError({ recipient, asset }: CantonIntent): Error | undefined {
  if (!recipient) return new RecipientRequired()
  if (isValidCantonAddress(recipient)) return undefined
  return new InvalidAddress(undefined, { currencyName: asset.name ?? '' })
}

/** How many coins must stay in the account. Who joins them moves none. */
async function readReserve(
  context: CoinApiContext,
  { asset, recipient, sender }: CantonIntent,
): Promise<bigint> {
  if (asset.type !== 'native' || recipient === sender) return 0n
  return BigInt((await readCantonConfig(context)).minReserve)
}

/** "Everything" leaves what must stay, and what the ledger cannot hold: it has fewer decimals. */
function keepToLedger(
  status: IntentStatus,
  { useAllAmount }: CantonIntent,
  reserve: bigint,
): IntentStatus {
  const rest = status.amount % SMALLEST_AMOUNT
  if (!useAllAmount) {
    return rest === 0n
      ? status
      : { ...status, errors: { amount: new CantonAmountTooFine(), ...status.errors } }
  }
  const most = positive(status.amount - reserve)
  const amount = most - (most % SMALLEST_AMOUNT)
  return { ...status, amount, totalSpent: status.totalSpent - status.amount + amount }
}

function findAmountError(
  { asset, recipient }: CantonIntent,
  balances: Balance[],
  { amount, totalSpent }: IntentStatus,
  reserve: bigint,
): Error | undefined {
  if (reserve === 0n) return undefined
  const minimum = writeAssetAmount(asset, reserve)
  if (amount === 0n || totalSpent > readFunds({ asset }, balances).held - reserve) {
    return new NotEnoughSpendableBalance(undefined, { minimumAmount: minimum })
  }
  return recipient && amount < reserve
    ? new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount: minimum })
    : undefined
}

function findUtxoWarning({ recipient, sender, data }: CantonIntent): Error | undefined {
  const isJoining = recipient === sender
  const isChecked = isValidCantonAddress(recipient) && !recipient.includes(CANTON_MAX_HEX_VALUE)
  const count = data?.coinCount ?? 0
  if (isJoining || !isChecked || count < MANY_COINS) return undefined
  return count >= TOO_MANY_COINS
    ? new TooManyUtxosCritical()
    : new TooManyUtxosWarning('families.canton.tooManyUtxos.warning')
}

/** Only who has made an offer can still do something with it after its end. */
function findOfferError({ type, data }: CantonIntent): Error | undefined {
  if (!data?.offer) return new TransferOfferGoneError()
  const isOver = data.offer.expires_at_micros / 1000 <= Date.now()
  return isOver && type !== 'withdraw' ? new TransferOfferExpiredError() : undefined
}
