import { track } from '#core/analytics/track.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { getPageOfAddress } from './page-of-address.ts'

export type StakingSuggestionFooterProps = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  closeModal(): void
}

const PROVIDER = 'Taliso'

export function StakingSuggestionFooter({ account, ...props }: StakingSuggestionFooterProps) {
  return account ? <Answers {...props} account={account} /> : null
}

function Answers(props: StakingSuggestionFooterProps & { account: AccountLike }) {
  const { account, parentAccount = null, closeModal } = props
  const { t } = useTranslation()
  const family = getFamilyUiModule(getFamilyOfAccount(account, parentAccount))
  const actions = family?.accountHeaderManageActions?.({ account, parentAccount })
  const stake = actions?.find(({ key }) => key === 'Stake')

  const report = (button: string) =>
    void track('button_clicked2', {
      button,
      page: getPageOfAddress(),
      flow: 'stake',
      currency: account.type === 'Account' ? account.currency.name : undefined,
      provider: PROVIDER,
      modal: 'receive',
    })

  function skip() {
    report('skip')
    closeModal()
  }

  function start() {
    if (stake) report('stake')
    closeModal()
    stake?.onClick()
  }

  return (
    <>
      <StepButton isSecondary onClick={skip}>
        {t('receive.steps.staking.footer.dismiss')}
      </StepButton>
      <StepButton onClick={start}>
        {t('receive.steps.staking.footer.stake', { provider: PROVIDER })}
      </StepButton>
    </>
  )
}
