import { useMemo } from 'react'
import { useSelector } from 'react-redux'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { type WalletStateRoot, walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { useAccounts, useAccountUnit, useHidesEmptyTokenAccounts } from '../../host/host.ts'
import { FormattedAmount } from '../../older/form/formatted-amount.tsx'
import { Box } from '../../older/layout/box.tsx'
import {
  type AccountChoice,
  type AccountFilters,
  listAccountChoices,
} from '../../older/select/account-choices.ts'
import { SelectInput, type SelectInputProps } from '../../older/select/select-input.tsx'
import { Ellipsis } from '../../older/text-pieces/ellipsis.tsx'
import { CryptoCurrencyIcon } from '../currency/crypto-currency-icon.tsx'
import { DerivationModeTag } from '../currency/derivation-mode-tag.tsx'

export type AccountSelectorProps = AccountFilters &
  Pick<
    SelectInputProps<AccountChoice>,
    'id' | 'autoFocus' | 'isDisabled' | 'placeholder' | 'small' | 'error' | 'aria-label'
  > & {
    value: AccountLike | null | undefined
    /** A token account comes with the account that holds it. */
    onChange(account: AccountLike, parentAccount?: Account): void
  }

/** Chooses one of the wallet's accounts, by name or currency. */
export function AccountSelector(props: AccountSelectorProps) {
  const { value, onChange, filter, withSubAccounts, subAccountFilter, ...rest } = props
  const { enforceHideEmptySubAccounts, ...select } = rest
  const { t } = useTranslation()
  const accounts = useAccounts()
  const hidesEmpty = useHidesEmptyTokenAccounts()
  const names = useSelector((state: WalletStateRoot) => walletStateSelector(state).accountNames)
  const choices = useMemo(
    () =>
      listAccountChoices(accounts, {
        filter,
        withSubAccounts,
        subAccountFilter,
        enforceHideEmptySubAccounts: enforceHideEmptySubAccounts || hidesEmpty,
      }),
    [accounts, filter, withSubAccounts, subAccountFilter, enforceHideEmptySubAccounts, hidesEmpty],
  )
  const getName = ({ account }: AccountChoice) => selectAccountName(names, account)
  const render = (choice: AccountChoice, isInList: boolean) => (
    <AccountLine {...choice} name={getName(choice)} isIndented={isInList} />
  )

  return (
    <SelectInput
      placeholder={t('common.selectAccount')}
      noOptionsMessage={({ inputValue }) =>
        t('common.selectAccountNoOption', { accountName: inputValue })
      }
      {...select}
      options={choices}
      value={
        value
          ? (choices.find(({ account }) => account.id === value.id) ?? { account: value })
          : null
      }
      onChange={choice => choice && onChange(choice.account, choice.parentAccount)}
      getOptionValue={({ account }) => account.id}
      getOptionLabel={choice => {
        const { name, ticker } = getAccountCurrency(choice.account)
        return [getName(choice), name, ticker].join(' ')
      }}
      renderOption={({ data }) => render(data, true)}
      renderValue={({ data }) => render(data, false)}
    />
  )
}

type AccountLineProps = AccountChoice & { name: string; isIndented: boolean }

function AccountLine({ account, parentAccount, name, isIndented }: AccountLineProps) {
  const unit = useAccountUnit(account)
  return (
    <Box horizontal alignItems="center" gap={8} pl={isIndented && parentAccount ? 24 : 0}>
      <CryptoCurrencyIcon currency={getAccountCurrency(account)} size={20} />
      <Ellipsis>{name}</Ellipsis>
      <DerivationModeTag account={account} margin={0} />
      <Box grow />
      <FormattedAmount val={account.balance} unit={unit} showCode color="neutral.c70" />
    </Box>
  )
}
