import { createAsyncCache } from '#core/async/async-cache.ts'
import {
  InvalidAddress,
  NotEnoughBalanceBecauseDestinationNotCreated,
  NotEnoughSpendableBalance,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  keepFound,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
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
import { findParties } from '../node/gateway.ts'
import type { CantonIntent } from './intent.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: CantonIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  if (intent.type === 'onboard') return checkIntent(intent, balances, customFees)
  const topologyChange = (await isOnboarded(context, intent.sender))
    ? undefined
    : new TopologyChangeError()
  if (intent.type !== 'send') {
    return checkIntent(intent, balances, customFees, {
      topologyChange,
      transaction: findOfferError(intent),
    })
  }
  const status = keepToLedger(
    checkIntent(intent, balances, customFees, {
      recipient: findRecipientError(intent),
      topologyChange,
    }),
    intent,
  )
  const amount = status.errors.amount ?? (await findAmountError(context, intent, balances, status))
  return {
    ...status,
    errors: keepFound({ ...status.errors, amount }),
    warnings: keepFound({ ...status.warnings, tooManyUtxos: findUtxoWarning(intent) }),
  }
}

/** The screens ask at every key. */
const isOnboarded = createAsyncCache(
  async (context: CoinApiContext, party: string) => {
    const parties = await findParties(context, getFingerprint(party))
    return parties.some(({ party_id, is_onboarded }) => party_id === party && is_onboarded)
  },
  ({ currencyId }, party) => `${currencyId} ${party}`,
  { ttl: 20_000 },
)

/** The account itself may be meant: so it joins its coins. */
function findRecipientError({ recipient, asset }: CantonIntent): Error | undefined {
  if (!recipient) return new RecipientRequired()
  if (isValidCantonAddress(recipient)) return undefined
  return new InvalidAddress(undefined, { currencyName: asset.name ?? '' })
}

/** The ledger has fewer decimals than the wallet: "everything" leaves what it cannot hold. */
function keepToLedger(status: IntentStatus, { useAllAmount }: CantonIntent): IntentStatus {
  const rest = status.amount % SMALLEST_AMOUNT
  if (rest === 0n) return status
  if (!useAllAmount) {
    return { ...status, errors: { amount: new CantonAmountTooFine(), ...status.errors } }
  }
  return { ...status, amount: status.amount - rest, totalSpent: status.totalSpent - rest }
}

async function findAmountError(
  context: CoinApiContext,
  { asset, recipient, sender }: CantonIntent,
  balances: Balance[],
  { amount, totalSpent }: IntentStatus,
): Promise<Error | undefined> {
  if (asset.type !== 'native' || recipient === sender) return undefined
  const reserve = BigInt((await readCantonConfig(context)).minReserve)
  const minimum = writeAssetAmount(asset, reserve)
  if (totalSpent > readFunds({ asset }, balances).held - reserve) {
    return new NotEnoughSpendableBalance(undefined, { minimumAmount: minimum })
  }
  return recipient && amount < reserve
    ? new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount: minimum })
    : undefined
}

const MANY = 10
const TOO_MANY = 24

function findUtxoWarning({ recipient, sender, data }: CantonIntent): Error | undefined {
  const isJoining = recipient === sender
  const isChecked = isValidCantonAddress(recipient) && !recipient.includes(CANTON_MAX_HEX_VALUE)
  const count = data?.utxoCount ?? 0
  if (isJoining || !isChecked || count <= MANY) return undefined
  return count > TOO_MANY
    ? new TooManyUtxosCritical()
    : new TooManyUtxosWarning('families.canton.tooManyUtxos.warning')
}

/** Only who has made an offer can still do something with it after its end. */
function findOfferError({ type, data }: CantonIntent): Error | undefined {
  if (!data?.offer) return new TransferOfferGoneError()
  const isOver = data.offer.expires_at_micros / 1000 <= Date.now()
  return isOver && type !== 'withdraw' ? new TransferOfferExpiredError() : undefined
}
