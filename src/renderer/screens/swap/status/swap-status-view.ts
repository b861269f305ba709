import {
  flattenAccounts,
  getAccountCurrency,
  getMainAccount,
  getParentAccount,
} from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { SwapStatusDetails } from '#exchange/swap-service/swap-status.ts'
import type { SwapStatusAnswer, SwapStatusValue } from '#exchange/types/swap-status.ts'
import { findTransactionUrl } from '#renderer/shell/families/transaction-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

/** Decimals beyond these say nothing and fill the line. */
const MOST_DECIMALS = 8

type WriteAmount = (unit: CryptoOrTokenCurrency['units'][number], amount: BigNumber) => string

export type SwapStatusView = ReturnType<typeof describeSwapStatus>

/** What there is to say of a swap. The component that asks may have to wait for the explorer's address. */
export function describeSwapStatus(o: {
  accounts: readonly Account[]
  swapId: string
  /** Nothing until the first answer. */
  details: SwapStatusDetails | undefined
  latestStatus: SwapStatusAnswer | undefined
  provider: string | undefined
  write: WriteAmount
}) {
  const { accounts, swapId, latestStatus, write } = o
  const details: Partial<SwapStatusDetails> = o.details ?? {}
  const provider = details.provider ?? o.provider
  const sender = findAccount(accounts, details.fromAccountId)
  const { operationHash, receiverAccountId, toCurrency } = details
  const status = latestStatus?.status ?? details.status ?? 'pending'
  const receiveStatus = details.receiveStatus ?? status
  const show = (currency: CryptoOrTokenCurrency | undefined, amount: string | undefined) =>
    formatSwapAmount(currency, amount, write)
  return {
    provider,
    sendCurrency: sender?.currency,
    receiveCurrency: toCurrency,
    receiveAccount: accounts.find(({ id }) => id === receiverAccountId),
    createdAt: details.createdAt,
    // Who has paid out has the payment, even if its chain has not told yet.
    sendStatus: receiveStatus === 'finished' ? receiveStatus : (details.sendStatus ?? status),
    receiveStatus,
    sentAmount: show(sender?.currency, details.sentAmount),
    receivedAmount: show(toCurrency, details.finalAmount ?? details.receivedAmount),
    feesAmount: show(sender?.mainAccount.currency, details.feesAmount),
    explorerUrl: findExplorerUrl({
      provider,
      operationHash,
      swapId,
      payer: sender?.mainAccount,
    }),
  }
}

function findAccount(accounts: readonly Account[], id: string | undefined) {
  const account = flattenAccounts(accounts).find(account => account.id === id)
  if (!account) return undefined
  const mainAccount = getMainAccount(account, getParentAccount(account, accounts))
  return { mainAccount, currency: getAccountCurrency(account) }
}

export function formatSwapAmount(
  currency: CryptoOrTokenCurrency | undefined,
  amount: string | undefined,
  write: WriteAmount,
): string | undefined {
  const [unit] = currency?.units ?? []
  if (!unit || !amount) return undefined
  const shown = new BigNumber(amount)
    .shiftedBy(-unit.magnitude)
    .decimalPlaces(MOST_DECIMALS, BigNumber.ROUND_DOWN)
  return write(unit, shown.shiftedBy(unit.magnitude))
}

export type LegDisplay = 'success' | 'error' | 'unknown' | 'pending'

export function toSwapDisplayStatus(status: SwapStatusValue): LegDisplay {
  if (status === 'finished') return 'success'
  if (status === 'expired' || status === 'refunded') return 'error'
  return status === 'unknown' ? 'unknown' : 'pending'
}

type Payment = {
  provider: string | undefined
  swapId: string
  operationHash: string | undefined
  payer: Account | undefined
}

/**
 * Providers whose own explorer follows both sides of a swap. Its address is the page
 * "explorer:<name>" of `PAGE_URLS`.
 */
const providerExplorers: Record<
  string,
  { site: string; getPath(payment: Payment): string | undefined }
> = {
  lifi: { site: 'lifi', getPath: ({ operationHash: hash }) => hash && `tx/${hash}` },
  thorswap: { site: 'thorchain', getPath: ({ operationHash: hash }) => hash && `tx/${hash}` },
  nearintents: { site: 'swap-tracker', getPath: ({ operationHash: hash }) => hash && `tx/${hash}` },
  swapsxyz: { site: 'swapsxyz', getPath: ({ swapId }) => `transactions/${swapId}` },
  moonpay_trade: { site: 'swapsxyz', getPath: ({ swapId }) => `transactions/${swapId}` },
  okx: {
    site: 'okx',
    getPath: ({ operationHash: hash, payer }) =>
      hash && payer && `fi/explorer/${payer.currency.id}/tx/${hash}`,
  },
}

/** The chain's own explorer where the provider's is not known. */
function findExplorerUrl(payment: Payment): string | undefined {
  const { provider, operationHash: hash, payer } = payment
  if (!provider) return undefined
  const explorer = Object.hasOwn(providerExplorers, provider)
    ? providerExplorers[provider]
    : undefined
  const site = explorer && getPageUrl(`explorer:${explorer.site}`)
  if (explorer && site) {
    const path = explorer.getPath(payment)
    return path && `${site}/${path}`
  }
  if (!hash || !payer) return undefined
  // Of a long history, only a part may be there.
  const stored = [...payer.pendingOperations, ...payer.operations].find(one => one.hash === hash)
  return findTransactionUrl(payer.currency, stored ?? { hash, type: 'OUT', extra: {} })
}
