import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { CheckBox } from '#design/older/buttons/check-box.tsx'
import { FormInput } from '#design/older/form/form-input.tsx'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

type Props = {
  account: Account
  editedName?: string | undefined
  isChecked: boolean
  isDisabled: boolean
  autoFocusInput?: boolean | undefined
  hideAmount?: boolean | undefined
  onToggle?: ((account: Account) => void) | undefined
  /** Without it the name is fixed. */
  onEditName?: ((account: Account, name: string) => void) | undefined
}

const LONGEST_NAME = 50

export function SelectableAccountRow(props: Props) {
  const { account, isChecked, isDisabled, onToggle, onEditName } = props
  const { t } = useTranslation()
  const storedName = useAccountName(account)
  const name = props.editedName ?? storedName
  const unit = useAccountUnit(account)
  return (
    <Box
      horizontal
      alignItems="center"
      gap={12}
      p={3}
      borderRadius={1}
      bg="neutral.c30"
      data-testid={namedTestId('account-row', name)}
    >
      <CryptoIcon talisoId={account.currency.id} ticker={account.currency.ticker} size={32} />
      <Box grow>
        {onEditName ? (
          <FormInput
            aria-label={t('addAccounts.accountName')}
            value={name}
            maxLength={LONGEST_NAME}
            autoFocus={props.autoFocusInput}
            containerProps={{ height: 36 }}
            onChange={text => onEditName(account, text)}
          />
        ) : (
          <Ellipsis ff="Inter|SemiBold" fontSize={4} color="neutral.c100">
            {name}
          </Ellipsis>
        )}
      </Box>
      {!props.hideAmount && (
        <FormattedAmount
          val={account.balance}
          unit={unit}
          showCode
          ff="Inter|Medium"
          fontSize={4}
          color="neutral.c80"
        />
      )}
      <CheckBox
        aria-label={name}
        isChecked={isChecked}
        disabled={isDisabled}
        onChange={() => onToggle?.(account)}
      />
    </Box>
  )
}
