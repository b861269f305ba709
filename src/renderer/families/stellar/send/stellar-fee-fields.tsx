import { useState } from 'react'
import type { StellarTransaction } from '#coins/stellar/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CurrencyAmountInput } from '#design/older/form/currency-amount-input.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { SendFeeModeSelector } from '#renderer/screens/classic-send/amount/send-fee-mode-selector.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

type Props = StepFieldsProps & { transaction: StellarTransaction }

/** The fee that most pay just now, or one of the user's own. */
export default function StellarFeeFields(props: Props) {
  const { transaction, status, onChange } = props
  const { t } = useTranslation()
  const account = getMainAccount(props.account, props.parentAccount)
  const bridge = useAccountBridge<StellarTransaction>(account)
  const { fees, customFees, congestion } = transaction
  const [isCustom, setCustom] = useState(customFees !== undefined)
  const demand = congestion && t(`families.stellar.networkCongestionLevel.${congestion}`)

  function changeMode(isNext: boolean) {
    setCustom(isNext)
    if (!isNext) onChange(bridge.updateTransaction(transaction, { customFees: undefined }))
  }

  return (
    <Box flow={3}>
      <SendFeeModeSelector isAdvanceMode={isCustom} setAdvanceMode={changeMode} />
      {isCustom && (
        <CurrencyAmountInput
          aria-label={t('newSendFlow.customFees.fees')}
          unit={account.currency.units[0]}
          value={fees}
          loading={!fees}
          error={status.errors.fees}
          warning={status.warnings.fees}
          onChange={typed => onChange(bridge.updateTransaction(transaction, { fees: typed }))}
        />
      )}
      {demand && (
        <Text fontSize={3} color="neutral.c70">
          {demand}
        </Text>
      )}
    </Box>
  )
}
