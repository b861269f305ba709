import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { ModalData } from '#renderer/shell/store/modals.slice.ts'
import { DisclaimerFooter, DisclaimerStep } from './disclaimer-step.tsx'

type Props = ModalData['MODAL_CANTON_ONBOARD_ACCOUNT']

/** Gives the account its party on the network, or gives it back. */
export default function OnboardModal({ account, source, onDone }: Props) {
  return (
    <StakingDialog<CantonTransaction>
      name="MODAL_CANTON_ONBOARD_ACCOUNT"
      account={account}
      source={source}
      analytics={{
        action: 'onboard',
        currency: 'canton',
        closed: 'CloseModalCantonOnboarding',
        result: 'Canton Onboarding Flow',
      }}
      texts="canton.onboarding"
      start={{ mode: 'onboard' }}
      steps={[{ id: 'disclaimer', component: DisclaimerStep, footer: DisclaimerFooter }]}
      opensAccount
      {...(onDone && { onDone })}
    />
  )
}
