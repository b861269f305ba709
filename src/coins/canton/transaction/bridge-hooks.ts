import { subAccountById } from '#core/accounts/account-parts.ts'
import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { Asset, GenericBridgeHooks } from '#core/model/coin-api.ts'
import { getCantonResources, getInstrumentKey, readCantonAccount } from '../account.ts'
import { fingerprintOf, isPartyOfKey, toUnnamedParty } from '../address.ts'
import type { CantonConfig } from '../config.ts'
import { findParties } from '../node/gateway.ts'
import type { CantonTransaction } from '../transaction.ts'
import { type CantonIntentData, DEFAULT_WINDOW, getInstrument } from './intent.ts'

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
  buildAccountShape: (_account, info) =>
    info.type === 'canton' ? (readCantonAccount(info) as Partial<Account>) : undefined,
  buildIntentData: (transaction, account) =>
    buildData(transaction as CantonTransaction, account, getCurrencyConfiguration(currency.id)),
  describeOptimisticOperation: (mode, { freshAddress }, { recipient, fees, subAccountId }) =>
    mode === 'send' && recipient === freshAddress && fees
      ? { type: 'FEES', value: fees, ...(subAccountId && { subOperations: [] }) }
      : undefined,
  getTokenFromAsset: async ({ assetReference, assetOwner }) =>
    assetReference && assetOwner
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(assetOwner, currency.id, assetReference)
      : undefined,
  getAssetFromToken: toAsset,
})

const toAsset = ({ tokenType, tokenIdentifier, contractAddress, name }: TokenCurrency): Asset => ({
  type: tokenType,
  assetReference: tokenIdentifier ?? name,
  assetOwner: contractAddress,
})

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

function buildData(
  {
    withdrawId,
    expireInSeconds = DEFAULT_WINDOW,
    pickingStrategy,
    subAccountId,
  }: CantonTransaction,
  account: Account,
  { nativeInstrumentId }: CantonConfig,
): CantonIntentData {
  const { pendingTransferProposals = [], instrumentUtxoCounts = {} } =
    getCantonResources(account) ?? {}
  const token = subAccountId ? subAccountById(account, subAccountId)?.token : undefined
  const instrument = getInstrument(token ? toAsset(token) : { type: 'native' }, nativeInstrumentId)
  return {
    type: 'canton',
    offer: pendingTransferProposals.find(({ contractId }) => contractId === withdrawId),
    expireInSeconds,
    pickingStrategy,
    utxoCount: instrumentUtxoCounts[getInstrumentKey(instrument)] ?? 0,
  }
}
