import { useMemo } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import { parseCurrencyUri } from '#core/coin-modules/currency-uri.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { trimUnseen } from '#core/display/unseen-marks.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ChecksumProblem } from '#core/model/coin-module-descriptor.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import {
  addressesMatch,
  findContactForAddress,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import {
  asksForOtherAsset,
  useAssetName,
} from '#renderer/screens/flow-frame/recipient/other-asset.ts'
import {
  type TypedDomain,
  useTypedDomain,
} from '#renderer/screens/flow-frame/recipient/use-typed-domain.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendContacts } from '../../flow/contacts/send-contacts.ts'
import { type AddressVerdict, useAddressCheck } from './address-check.ts'
import type { AddressErrorType, RecipientSearchResult } from './recipient-search-result.ts'
import { haveSameKeys } from './same-keys.ts'

type LocalResult = Omit<
  RecipientSearchResult,
  'bridgeErrors' | 'bridgeWarnings' | 'isBridgeLoading' | 'hasBridgeValidationResult'
>

export type RecipientSearchAnswer = {
  /** The address that the text stands for, once that is known. */
  address: string
  /** What a payment link asks for beside its address. The amount is one of the network's coin. */
  request: { amount?: BigNumber | undefined; memo?: string | undefined }
  result: LocalResult
  isLoading: boolean
  /** Why nobody could tell what the text stands for. */
  failure: Error | undefined
}

/** Finds out what the user means: an address, a name, a contact or an account of their own. */
export function useRecipientSearch(
  text: string,
  account: AccountLike,
  mainAccount: Account,
): RecipientSearchAnswer {
  const { currency } = mainAccount
  const accounts = useAppSelector(accountsSelector)
  const recents = useAppSelector(state => walletStateSelector(state).recentAddresses[currency.id])
  const { isEnabled, contacts } = useSendContacts()
  const typed = useMemo(() => readTypedText(text, currency), [text, currency])
  const isOtherAsset = !typed.isForOtherCurrency && asksForOtherAsset(typed, account)
  const requestedAsset = useAssetName(typed)
  const domain = useTypedDomain(typed.address, currency)

  const resolution = domain.resolution?.type === 'forward' ? domain.resolution : undefined
  const contact = useMemo(
    () =>
      isEnabled && typed.address
        ? findContactForAddress(contacts, typed.address, currency.id, resolution?.address, {
            matchName: true,
          })
        : undefined,
    [isEnabled, contacts, typed.address, currency.id, resolution?.address],
  )
  const isUnresolved = domain.isName && !resolution && !contact
  const address = isUnresolved ? '' : (resolution?.address ?? contact?.address ?? typed.address)
  const isWrongAsset = typed.isForOtherCurrency || isOtherAsset
  const check = useAddressCheck(
    useAccountBridge(mainAccount),
    currency,
    isWrongAsset ? '' : address,
  )

  const own = accounts.filter(
    ({ freshAddress }) => address && addressesMatch(freshAddress, address),
  )
  const matchedAccounts = own.filter(account => account.currency.id === currency.id)
  const isKnownElsewhere = own.length > matchedAccounts.length
  const hasNoKeysHere =
    own.length > 0 && !own.some(account => haveSameKeys(account.currency, currency, address))
  const isTransactionId = useIsTransactionId(mainAccount, address)
  const finding = judge({
    typed,
    isOtherAsset,
    domain,
    isUnresolved,
    verdict: check?.verdict,
    isKnownElsewhere,
    hasNoKeysHere,
    isTransactionId,
    checksumProblem: findCoinModuleOf(currency)?.findChecksumProblem?.(address),
  })
  const failure = check?.error ?? (isUnresolved ? getLookupFailure(domain) : undefined)
  const status = finding.status === 'valid' && resolution ? 'ens_resolved' : finding.status
  // Whoever has made the mistake once before reads what it is, and not that the address is known.
  const isMistake = hasNoKeysHere || isTransactionId
  return {
    address: isWrongAsset ? '' : address,
    request: isWrongAsset ? {} : typed,
    isLoading: status === 'loading' && !failure,
    failure,
    result: {
      status,
      error: failure ? undefined : finding.error,
      requestedAsset,
      matchedAccounts,
      isTalisoAccount: matchedAccounts.length > 0,
      matchedRecentAddress: isMistake
        ? undefined
        : recents?.find(recent => addressesMatch(recent.address, address)),
      matchedContact: isMistake ? undefined : contact,
      ensName: resolution?.domain,
    },
  }
}

/** On some networks, it looks like an address. */
function useIsTransactionId({ operations, pendingOperations }: Account, text: string): boolean {
  return useMemo(
    () =>
      text !== '' &&
      [...pendingOperations, ...operations].some(({ hash }) => addressesMatch(hash, text)),
    [operations, pendingOperations, text],
  )
}

type Typed = {
  address: string
  isForOtherCurrency: boolean
  currency?: CryptoCurrency | undefined
  tokenAddress?: string | undefined
  isUnknownRequest?: boolean | undefined
  amount?: BigNumber | undefined
  memo?: string | undefined
}

/** Payment links name their currency. */
function readTypedText(text: string, currency: CryptoCurrency): Typed {
  const trimmed = trimUnseen(text)
  const request = parseCurrencyUri(trimmed)
  const { address, amount, memo, isUnknownRequest, tokenAddress } = request
  if (!request.currency && !memo)
    return { address: trimmed, isForOtherCurrency: false, isUnknownRequest }
  const isForOtherCurrency = !!request.currency && request.currency.id !== currency.id
  return { address, isForOtherCurrency, currency: request.currency, tokenAddress, amount, memo }
}

type Facts = {
  typed: Typed
  isOtherAsset: boolean
  domain: TypedDomain
  isUnresolved: boolean
  verdict: AddressVerdict | undefined
  isKnownElsewhere: boolean
  /** It is an account of the user's on another network, whose keys are no use on this one. */
  hasNoKeysHere: boolean
  isTransactionId: boolean
  checksumProblem: ChecksumProblem | undefined
}

function judge({ typed, domain, isUnresolved, verdict, ...facts }: Facts): {
  status: 'idle' | 'loading' | AddressVerdict
  error?: AddressErrorType
} {
  if (!typed.address) return { status: 'idle' }
  if (typed.isForOtherCurrency) return { status: 'invalid', error: 'incompatible_asset' }
  if (facts.isOtherAsset) return { status: 'invalid', error: 'other_asset' }
  if (typed.isUnknownRequest) return { status: 'invalid', error: 'unknown_request' }
  if (isUnresolved) {
    return domain.isPending
      ? { status: 'loading' }
      : { status: 'invalid', error: 'wallet_not_exist' }
  }
  if (facts.hasNoKeysHere) return { status: 'invalid', error: 'incompatible_asset' }
  if (facts.isTransactionId) return { status: 'invalid', error: 'incorrect_format' }
  if (verdict !== 'invalid') return { status: verdict ?? 'loading' }
  if (facts.checksumProblem) return { status: 'invalid', error: facts.checksumProblem }
  if (facts.isKnownElsewhere) return { status: 'invalid', error: 'incompatible_asset' }
  const looksLikeName = typed.address.includes('.')
  return { status: 'invalid', error: looksLikeName ? 'wallet_not_exist' : 'incorrect_format' }
}

/** That a name does not exist is an answer, not a failure. */
function getLookupFailure({ error }: TypedDomain): Error | undefined {
  return isErrorNamed(error, 'NoResolution', 'InvalidDomain') ? undefined : error
}
