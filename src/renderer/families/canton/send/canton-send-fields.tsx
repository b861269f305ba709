import { getCantonResources } from '#coins/canton/account.ts'
import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { Box } from '#design/older/layout/box.tsx'
import { MemoField } from '#renderer/screens/classic-send/family/memo-field.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { useStoredAccount } from '#renderer/shell/store/accounts/use-stored-account.ts'
import { ManyCoinsBanner } from '../coins/many-coins-banner.tsx'
import { OnboardBanner } from '../onboarding/onboard-banner.tsx'
import { TransferWindowSelect } from './transfer-window-select.tsx'

type Props = StepFieldsProps & { transaction: CantonTransaction }

/** In the classic send dialog. */
export default function CantonSendFields(props: Props) {
  const { account, parentAccount = null, transaction, status, onChange } = props
  const main = useStoredAccount(getMainAccount(account, parentAccount))
  const bridge = useAccountBridge<CantonTransaction>(account, parentAccount)
  const isLost = !getCantonResources(main)?.isOnboarded || !!status.errors.topologyChange
  return (
    <Box flow={3}>
      <MemoField {...props} />
      <TransferWindowSelect
        seconds={transaction.expireInSeconds}
        onChange={expireInSeconds =>
          onChange(bridge.updateTransaction(transaction, { expireInSeconds }))
        }
      />
      {isLost ? (
        <OnboardBanner account={main} />
      ) : (
        status.warnings.tooManyUtxos && (
          <ManyCoinsBanner account={account} parentAccount={parentAccount} />
        )
      )}
    </Box>
  )
}
