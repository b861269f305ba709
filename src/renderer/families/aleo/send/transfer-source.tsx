import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import { Label } from '#design/older/text-pieces/label.tsx'
import { BalanceTypeOption } from '#renderer/screens/send/coin-control/balance-type/balance-type-screen.tsx'
import { useBalanceTypeOptions } from '#renderer/screens/send/coin-control/balance-type/use-balance-type-options.ts'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

/** In the older send dialog: which of the two balances is spent. */
export default function TransferSource(props: StepFieldsProps) {
  const { currency } = getMainAccount(props.account, props.parentAccount)
  const config = sendFeatures.getBalanceTypeConfig(currency)
  return config && <Choice {...props} config={config} />
}

function Choice(props: StepFieldsProps & { config: BalanceTypeConfig }) {
  const { account, parentAccount, transaction, onChange, config } = props
  const { t } = useTranslation()
  const bridge = useAccountBridge(account, parentAccount)
  const selectedId = config.getSelectedOptionId(transaction)
  return (
    <div className="flex flex-col gap-8">
      <Label as="span">{t('aleo.account.title')}</Label>
      <div>
        {useBalanceTypeOptions(account, parentAccount, config).map(option => (
          <BalanceTypeOption
            key={option.id}
            option={option}
            isSelected={option.id === selectedId}
            onSelect={() =>
              onChange(bridge.updateTransaction(transaction, config.buildSelectionPatch(option.id)))
            }
          />
        ))}
      </div>
    </div>
  )
}
