import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { tokensByIssuer } from '#core/generic-bridge/token-hooks.ts'
import type { Account } from '#core/model/account.ts'
import type { Asset, GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import {
  type CantonOffer,
  countCoins,
  findOffer,
  getTokenName,
  readCantonAccount,
} from '../account.ts'
import { fingerprintOf, isPartyOfKey, toUnnamedParty } from '../address.ts'
import { type CantonConfig, isNativeInstrument } from '../config.ts'
import { findParties } from '../node/gateway.ts'
import type { CantonTransaction } from '../transaction.ts'
import { type CantonIntentData, DEFAULT_WINDOW } from './intent.ts'

export const cantonBridgeHooks = (currency: CryptoCurrency): GenericBridgeHooks => ({
  newTransaction: () => ({ mode: 'send', expireInSeconds: DEFAULT_WINDOW }),
  modes: {
    onboard: ['CREATE', 'none'],
    accept: ['IN', 'none'],
    reject: ['NONE', 'none'],
    withdraw: ['UNLOCK', 'none'],
  },
  accountIdFromPublicKey: true,
  addressLookup: {
    getAddresses: async ({ publicKey }) => [await findParty(currency.id, publicKey)],
    keyControlsAccount: (publicKey, { freshAddress }) => isPartyOfKey(freshAddress, publicKey),
  },
  buildAccountShape: (account, info) =>
    info.type === 'canton' ? (readCantonAccount(info, account) as Partial<Account>) : undefined,
  buildIntentData: (transaction, account) => buildData(transaction as CantonTransaction, account),
  describeOptimisticOperation(mode, account, transaction) {
    const { recipient, fees, subAccountId } = transaction
    if (mode === 'accept') return describeAccepted(findOffer(account, transaction), currency)
    return mode === 'send' && recipient === account.freshAddress && fees
      ? { type: 'FEES', value: fees, ...(subAccountId && { subOperations: [] }) }
      : undefined
  },
  ...tokensByIssuer(currency.id),
  getAssetFromToken: toAsset,
})

const toAsset = (token: TokenCurrency): Asset => ({
  type: token.tokenType,
  assetReference: getTokenName(token),
  assetOwner: token.contractAddress,
})

/** What it brings is known by now. Tokens have no place in the coin's history. */
function describeAccepted(
  offer: CantonOffer | undefined,
  { id: currencyId }: CryptoCurrency,
): Partial<Operation> | undefined {
  if (!offer) return undefined
  const { sender, receiver, amount, instrument_id: id, instrument_admin: admin } = offer
  const isNative = isNativeInstrument(getCurrencyConfiguration<CantonConfig>(currencyId), id, admin)
  return isNative
    ? { senders: [sender], recipients: [receiver], value: new BigNumber(amount) }
    : { type: 'NONE' }
}

/** The network may name whom it likes: money for another party would be somebody else's. */
async function findParty(currencyId: string, publicKey: string): Promise<string> {
  const parties = await findParties(createCoinApiContext(currencyId), fingerprintOf(publicKey))
  const party = parties.find(({ is_onboarded }) => is_onboarded) ?? parties[0]
  if (!party) return toUnnamedParty(publicKey)
  if (!isPartyOfKey(party.party_id, publicKey)) {
    throw new UntrueChainData('The network has named the party of another key')
  }
  return party.party_id
}

function buildData(transaction: CantonTransaction, account: Account): CantonIntentData {
  const { expireInSeconds = DEFAULT_WINDOW, pickingStrategy, subAccountId } = transaction
  const holder = subAccountId ? subAccountById(account, subAccountId) : account
  return {
    type: 'canton',
    offer: findOffer(account, transaction),
    expireInSeconds,
    pickingStrategy,
    coinCount: holder ? countCoins(holder, account) : 0,
  }
}
