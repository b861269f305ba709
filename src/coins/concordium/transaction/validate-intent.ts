import { utf8ToBytes } from '@noble/hashes/utils.js'
import { toError } from '#core/errors/typed-error.ts'
import { checkIntent, findRecipientError } from '#core/generic-bridge/intent-status.ts'
import { getAssetKey } from '#core/generic-bridge/reading/chain-balances.ts'
import type {
  Asset,
  Balance,
  CoinApiContext,
  Fees,
  Intent,
  IntentStatus,
} from '#core/model/coin-api.ts'
import { isAddress, isSameAccount } from '../address.ts'
import { ESTIMATION_ADDRESS, MEMO_MAX_LENGTH, TOKEN_MAX_DECIMALS } from '../config.ts'
import {
  ConcordiumAccountDenied,
  ConcordiumAccountNotAllowed,
  ConcordiumInvalidTokenTransfer,
  ConcordiumMemoTooLong,
  ConcordiumRecipientAccountNotFound,
  ConcordiumRecipientDenied,
  ConcordiumRecipientNotAllowed,
  ConcordiumRecipientRestrictionsUnverified,
  ConcordiumTokenDecimalsUnsupported,
  ConcordiumTokenPaused,
  ConcordiumTokenRestrictionsUnverified,
} from '../errors.ts'
import { fetchRecentBalance, fetchToken } from '../node/proxy.ts'
import {
  getTokenTransferStatus,
  parseAccountTokenEntries,
  parseTokenModuleState,
  type TokenRestriction,
} from '../node/tokens.ts'
import { getMemo, toPayload } from './craft-transaction.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const { sender, asset } = intent
  // An account has many addresses.
  const recipient = isSameAccount(intent.recipient, sender) ? sender : intent.recipient
  const recipientError = findRecipientError({ ...intent, recipient }, isAddress(recipient))
  const problems = { recipient: recipientError, ...findUnsignable(intent) }
  if (asset.type === 'native') {
    const error = recipientError ?? (await findMissingAccount(context, intent))
    return checkIntent(intent, balances, customFees, { ...problems, recipient: error })
  }
  return checkIntent(intent, balances, customFees, {
    ...problems,
    recipient: recipientError ?? (await findTokenRecipientError(context, intent)),
    sender: findSenderError(asset, balances),
  })
}

/** What the device does not take. */
export function findUnsignable(intent: Intent): Record<string, Error> | undefined {
  const { length } = utf8ToBytes(getMemo(intent) ?? '')
  if (length > MEMO_MAX_LENGTH) {
    return { transaction: new ConcordiumMemoTooLong(undefined, { maxLength: MEMO_MAX_LENGTH }) }
  }
  const amount = intent.asset.type === 'native' ? undefined : findTokenError(intent)
  return amount && { amount }
}

/** Whether the account may pay with the token, as far as the last sync knows. */
function findSenderError(asset: Asset, balances: Balance[]): Error | undefined {
  const held = balances.find(
    balance => balance.asset.type !== 'native' && getAssetKey(balance.asset) === getAssetKey(asset),
  )
  const { paused, transferStatus } = (held?.details ?? {}) as Partial<TokenRestriction>
  if (paused) return new ConcordiumTokenPaused()
  switch (transferStatus) {
    case 'allowed':
      return undefined
    case 'notAllowed':
      return new ConcordiumAccountNotAllowed()
    case 'denied':
      return new ConcordiumAccountDenied()
    default:
      return new ConcordiumTokenRestrictionsUnverified()
  }
}

/** Payments open no accounts: one to nobody fails, and costs its fee. Without an answer, the chain decides. */
async function findMissingAccount(
  { currencyId, logger }: CoinApiContext,
  { recipient, asset }: Intent,
): Promise<Error | undefined> {
  try {
    if (await fetchRecentBalance(currencyId, recipient)) return undefined
    return new ConcordiumRecipientAccountNotFound(undefined, { ticker: asset.unit?.code ?? '' })
  } catch (error) {
    logger('concordium', `nobody tells whether ${recipient} has an account`, error)
    return undefined
  }
}

/** A payment to somebody who may not have the token fails, and costs its fee. */
async function findTokenRecipientError(
  { currencyId }: CoinApiContext,
  { recipient, asset }: Intent,
): Promise<Error | undefined> {
  const { assetReference: tokenId = '', unit } = asset
  const details = { ticker: unit?.code ?? tokenId }
  const token = await fetchToken(currencyId, tokenId)
  const rules = parseTokenModuleState(token?.tokenState.moduleState)
  if (!rules) return new ConcordiumRecipientRestrictionsUnverified(undefined, details)
  if (!rules.allowList && !rules.denyList) return undefined
  const account = await fetchRecentBalance(currencyId, recipient)
  if (!account) return new ConcordiumRecipientAccountNotFound(undefined, details)
  const entries = parseAccountTokenEntries(account.accountTokens ?? [])
  const entry = entries?.find(entry => entry.token.tokenId === tokenId)
  switch (entries && getTokenTransferStatus(rules, entry)) {
    case 'allowed':
      return undefined
    case 'denied':
      return new ConcordiumRecipientDenied(undefined, details)
    case 'notAllowed':
      return new ConcordiumRecipientNotAllowed(undefined, details)
    default:
      return new ConcordiumRecipientRestrictionsUnverified(undefined, details)
  }
}

function findTokenError(intent: Intent): Error | undefined {
  const { magnitude = 0 } = intent.asset.unit ?? {}
  if (magnitude > TOKEN_MAX_DECIMALS) {
    return new ConcordiumTokenDecimalsUnsupported(undefined, {
      decimals: String(magnitude),
      maxDecimals: String(TOKEN_MAX_DECIMALS),
    })
  }
  try {
    toPayload({ ...intent, recipient: ESTIMATION_ADDRESS })
    return undefined
  } catch (error) {
    return new ConcordiumInvalidTokenTransfer(undefined, { reason: toError(error).message })
  }
}
