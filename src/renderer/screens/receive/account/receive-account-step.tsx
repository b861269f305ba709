import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { AccountSelector } from '#design/wallet/select/account-selector.tsx'
import { getReceiveFlowCategory, type ReceiveStepProps } from '../dialog/receive-steps.ts'
import { canReceive } from '../dialog/use-receive-flow.ts'
import { FamilyReceiveWarning } from './family-receive-warning.tsx'
import { TokenSelector } from './token-selector.tsx'

export function ReceiveAccountStep(props: ReceiveStepProps) {
  const { account, parentAccount, token, receiveTokenMode, eventType, currencyName } = props
  const { t } = useTranslation()
  const mainAccount = account && getMainAccount(account, parentAccount)
  return (
    <Box flow={4}>
      <TrackPage
        category={getReceiveFlowCategory(eventType)}
        name="Step 1"
        currencyName={currencyName}
      />
      {mainAccount && <ServiceStatusWarnings currencies={[mainAccount.currency]} />}
      <Box flow={1}>
        <Label as="span">{t('receive.steps.account.account')}</Label>
        <AccountSelector
          aria-label={t('receive.steps.account.account')}
          autoFocus
          value={receiveTokenMode ? mainAccount : account}
          filter={canReceive}
          withSubAccounts={!receiveTokenMode}
          onChange={props.onChangeAccount}
        />
      </Box>
      {receiveTokenMode && mainAccount && (
        <Box flow={1}>
          <Label htmlFor="receive-token">{t('receive.steps.account.token')}</Label>
          <TokenSelector
            inputId="receive-token"
            network={mainAccount.currency}
            value={token}
            onChange={props.onChangeToken}
          />
        </Box>
      )}
      <FamilyReceiveWarning {...props} />
    </Box>
  )
}
