import { canWithdrawNear, getNearAccountPositions } from '#coins/near/account.ts'
import type { NearTransaction } from '#coins/near/transaction.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Box } from '#design/older/layout/box.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import type { TakeBackParams } from '../modals.ts'
import { PoolAmountFields, TakeBackDialog } from './take-back-dialog.tsx'

const analytics = {
  action: 'unstaking',
  start: 'Unstaking Flow',
  result: 'Unstake NEAR Flow',
  closed: 'CloseModalUnstaking',
}

export default function NearUnstakeModal(params: TakeBackParams) {
  return <TakeBackDialog {...params} mode="unstake" analytics={analytics} step={AmountStep} />
}

function AmountStep(props: StakingStepProps<NearTransaction>) {
  return (
    <Box gap={16}>
      <p className="body-2">{props.text('steps.amount.subtitle')}</p>
      <PoolAmountFields {...props} />
      <p className="body-3 text-muted">{props.text('steps.amount.warning')}</p>
      <WaitsAnew {...props} />
    </Box>
  )
}

/** A pool has one clock for all that leaves it: whoever takes back more starts it again. */
function WaitsAnew({ account, transaction, text, closeModal }: StakingStepProps<NearTransaction>) {
  const open = useOpen()
  const unit = useAccountUnit(account)
  const locale = useDisplayLocale()
  const { recipient: validatorAddress } = transaction
  const position = getNearAccountPositions(account).find(
    ({ validatorId }) => validatorId === validatorAddress,
  )
  if (!position) return null
  const { available, pending } = position
  const write = (amount: typeof pending) =>
    formatCurrencyUnit(unit, amount, { showCode: true, locale })
  if (canWithdrawNear(position)) {
    return (
      <Alert
        type="warning"
        learnMoreIsInternal
        learnMoreLabel={text('steps.amount.withdrawFirst')}
        onLearnMore={() => {
          closeModal()
          open('MODAL_NEAR_WITHDRAW', { account, validatorAddress })()
        }}
      >
        {text('steps.amount.locksAgain', { amount: write(available) })}
      </Alert>
    )
  }
  return pending.gt(0) ? (
    <Alert type="warning">{text('steps.amount.waitsAnew', { amount: write(pending) })}</Alert>
  ) : null
}
