import { useEffect, useEffectEvent, useState } from 'react'
import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { isOutage, toReadingError } from '#core/network/network-errors.ts'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { getAvailableAccountsById } from '#exchange/available-accounts.ts'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { DraftProps } from './perps-form-dialog.tsx'
import { PERPS_CURRENCY_ID, PERPS_PROVIDER } from './perps-quotes.ts'

/** Until the user has stopped typing, in milliseconds. */
const PAUSE = 400
/** An offer is replaced before it ends, which is after 20 seconds. */
const REFRESH = 15_000

type Question = {
  accounts: readonly Account[]
  account: AccountLike
  amount: BigNumber
  counterValueCurrency: string
}
type Answer<Quote> = { question: string; quote?: Quote | undefined; error?: Error }

/** What a deposit and a withdrawal have in common: an amount, an account, and an offer for them. */
export function usePerpsForm<Quote>(
  o: DraftProps & {
    /** In whole units; what the account holds, if it is not given. */
    maxAmount?: BigNumber
    askQuote(question: Question): Promise<Quote | undefined>
  },
) {
  const { text, accountId } = o.draft
  const accounts = useAppSelector(accountsSelector)
  const counterValueCurrency = useAppSelector(counterValueCurrencySelector).ticker
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const [answer, setAnswer] = useState<Answer<Quote>>()

  const available = getAvailableAccountsById(PERPS_CURRENCY_ID, accounts)
  const account = available.find(({ id }) => id === accountId) ?? available[0]
  const unit = account && getAccountUnit(account)
  const amount = new BigNumber(text || 0)
  const maxAmount =
    o.maxAmount ?? account?.spendableBalance.shiftedBy(-(unit?.magnitude ?? 0)) ?? new BigNumber(0)
  const isPossible = account !== undefined && amount.gt(0) && amount.lte(maxAmount)
  const question = isPossible ? `${amount.toFixed()} ${account.id}` : undefined

  const ask = useEffectEvent(async () =>
    account ? o.askQuote({ accounts, account, amount, counterValueCurrency }) : undefined,
  )
  useEffect(() => {
    if (!question) return
    let isLatest = true
    let isAsking = false
    async function load(question: string) {
      // A slow answer would take the place of a newer one.
      if (isAsking) return
      isAsking = true
      const answer = await ask().then(
        quote => ({ question, quote }),
        thrown => ({ question, error: toReadingError(thrown) }),
      )
      isAsking = false
      if (isLatest) setAnswer(answer)
    }
    const timer = setTimeout(load, PAUSE, question)
    const refreshing = setInterval(load, REFRESH, question)
    return () => {
      isLatest = false
      clearTimeout(timer)
      clearInterval(refreshing)
    }
  }, [question])

  const current = question !== undefined && answer?.question === question ? answer : undefined
  const outage = useErrorText(isOutage(current?.error) ? current.error : undefined)
  return {
    accounts,
    account,
    amount,
    text,
    maxAmount,
    quote: current?.quote,
    error: current?.error,
    /** Says so when nobody has answered: there may well be an offer. */
    outage: outage || undefined,
    /** There is an answer, and it is no offer. */
    isUnavailable: current !== undefined && !current.quote,
    isLoading: question !== undefined && !current,
    ticker: 'USDC',
    decimalPlaces: unit?.magnitude ?? 6,
    provider: getProviderName(PERPS_PROVIDER),
    onType: (text: string) => o.onDraft({ text }),
    onPickAccount: () =>
      openAssetAndAccount({
        currencies: [PERPS_CURRENCY_ID],
        areCurrenciesFiltered: true,
        useCase: 'perpetuals',
        onSuccess: ({ id }) => o.onDraft({ accountId: id }),
      }),
  }
}
