import type { ReactNode } from 'react'
import { getAccountCurrency, getParentAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getDecimalSeparator } from '#core/display/number-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { AmountField } from '#design/norva/amounts/amount-field.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogForm } from '#design/norva/surfaces/dialog/dialog-form.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { usePastedFigure } from '#design/older/form/use-pasted-figure.ts'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { useLongWait } from '#renderer/shell/loading/long-wait.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PerpsRatioButtons } from './perps-ratio-buttons.tsx'

export type PerpsFormProps = {
  /** Of its texts. */
  prefix: 'perpsDeposit' | 'perpsWithdraw'
  /** As it was typed, in whole units. */
  text: string
  ticker: string
  decimalPlaces: number
  maxAmount: BigNumber
  /** The one that pays, or that gets the money. */
  account: AccountLike | undefined
  /** Says what will arrive, if there is an offer. */
  quoted: string | undefined
  isLoading: boolean
  /** Why there is none. */
  error: string | undefined
  provider: string
  canReview: boolean
  onType(text: string): void
  onPickAccount(): void
  onReview(): void
}

/** How much goes to the exchange or comes back, and where the money is in the wallet. */
export function PerpsForm(props: PerpsFormProps) {
  const { prefix, text, ticker, decimalPlaces, maxAmount, account, provider, canReview } = props
  const { t } = useTranslation()
  const amount = new BigNumber(text || 0)
  const isTooMuch = account !== undefined && amount.gt(maxAmount)
  const { refusal, handlers } = usePastedFigure({ code: ticker, magnitude: decimalPlaces })
  const unreadable = useErrorText(refusal)
  const error = unreadable || (isTooMuch ? t(`${prefix}.formErrors.notEnoughBalance`) : props.error)
  const wait = useLongWait(props.isLoading)
  const take = (amount: BigNumber) => {
    handlers.onInput() // whatever was refused before
    props.onType(amount.toFixed())
  }
  return (
    <DialogForm onSubmit={() => canReview && props.onReview()}>
      <DialogBody className="flex flex-col items-center gap-24">
        <AmountField
          autoFocus
          aria-label={t(`${prefix}.title`)}
          aria-invalid={error !== undefined || undefined}
          value={text}
          currencyText={ticker}
          maxDecimalLength={decimalPlaces}
          decimalSign={getDecimalSeparator(useDisplayLocale())}
          onValueChange={props.onType}
          {...handlers}
        />
        <div className="flex min-h-40 flex-col items-center gap-4 text-center" aria-live="polite">
          {props.isLoading ? (
            <Skeleton className="h-20 w-176" />
          ) : (
            props.quoted && <p className="body-2">{props.quoted}</p>
          )}
          {error ? (
            <p className="body-3 text-error">{error}</p>
          ) : (
            amount.gt(0) && (
              <p className="body-3 text-muted">
                {wait || t(`${prefix}.inputSubText`, { provider })}
              </p>
            )
          )}
        </div>
        <PerpsRatioButtons
          value={amount}
          maxValue={maxAmount}
          decimalPlaces={decimalPlaces}
          onChange={take}
          onMax={take}
        />
        <PerpsAccountRow {...props} isShort={isTooMuch && prefix === 'perpsDeposit'} />
      </DialogBody>
      <DialogFooter>
        <ActionButton isFull size="lg" type="submit" disabled={!canReview}>
          {t(`${prefix}.review`)}
        </ActionButton>
      </DialogFooter>
    </DialogForm>
  )
}

type RowProps = Pick<PerpsFormProps, 'prefix' | 'account' | 'ticker' | 'onPickAccount'> & {
  isShort: boolean
}

function PerpsAccountRow({ prefix, account, ticker, onPickAccount, isShort }: RowProps) {
  const { t } = useTranslation()
  return (
    <ListItem className="bg-muted-transparent" onClick={onPickAccount}>
      {account && (
        <ListItemLeading>
          <CryptoCurrencyIcon currency={getAccountCurrency(account)} size={40} />
        </ListItemLeading>
      )}
      <ListItemContent>
        <ListItemTitle>
          {t(`${prefix}.selectCurrencyTitle`, { currencyTicker: ticker })}
        </ListItemTitle>
        <ListItemDescription className={cn((!account || isShort) && 'text-error')}>
          {account ? <Holdings account={account} /> : t(`${prefix}.selectCurrencyNoAccount`)}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ChevronRight size={20} />
      </ListItemTrailing>
    </ListItem>
  )
}

function Holdings({ account }: { account: AccountLike }): ReactNode {
  // All token accounts of one currency have the same name.
  const parent = getParentAccount(account, useAppSelector(accountsSelector))
  const name = useAccountName(parent ?? account)
  return (
    <>
      {name}
      <CounterValue
        prefix=" · "
        placeholder=""
        currency={getAccountCurrency(account)}
        value={account.spendableBalance}
      />
    </>
  )
}
