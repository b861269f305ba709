import { getAleoResources } from '#coins/aleo/account.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { BalanceTypeOption } from '#renderer/screens/send/coin-control/balance-type/balance-type-screen.tsx'
import { useBalanceTypeOptions } from '#renderer/screens/send/coin-control/balance-type/use-balance-type-options.ts'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { usePrivateSync } from '../private-balance/use-private-sync.ts'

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
  const mainAccount = getMainAccount(account, parentAccount)
  const { progress, isRunning, error, start } = usePrivateSync(mainAccount)

  function choose(id: string) {
    onChange(bridge.updateTransaction(transaction, config.buildSelectionPatch(id)))
    // Nobody can send what the wallet has not found yet.
    if (id === 'private' && getAleoResources(mainAccount)) void start()
  }

  return (
    <div className="flex flex-col gap-8">
      <Label as="span">{t('aleo.account.title')}</Label>
      <div>
        {useBalanceTypeOptions(account, parentAccount, config).map(option => (
          <BalanceTypeOption
            key={option.id}
            option={option}
            isSelected={option.id === selectedId}
            onSelect={() => choose(option.id)}
          />
        ))}
      </div>
      {selectedId === 'private' && error && <ErrorBanner error={error} mb={0} />}
      {selectedId === 'private' && isRunning && (
        <p className="body-3 text-muted" role="status">
          {t('aleo.account.syncButton.running', { progress })}
        </p>
      )}
    </div>
  )
}
