import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  Coins,
  Lock,
  RecoveryKey,
  ShieldCheck,
  TalisoDevices,
} from '#design/norva/icons/icon-set.tsx'
import { palette } from '#design/palette.ts'
import { Illustration } from '../pieces/illustration.tsx'
import { StepperModal } from '../pieces/stepper-modal.tsx'

const screens: { id: string; icon: Icon }[] = [
  { id: 'accessYourCoins', icon: Coins },
  { id: 'ownYourPrivateKey', icon: RecoveryKey },
  { id: 'stayOffline', icon: Lock },
  { id: 'validateTransactions', icon: ShieldCheck },
  { id: 'setUpPelloWallet', icon: TalisoDevices },
]

/** The same in both schemes. */
const { purple, constant } = palette.light

type Props = { isOpen: boolean; onDone(): void; onClose(): void }

/** What a device is for, to those who have never had one. */
export function PedagogyModal({ isOpen, onDone, onClose }: Props) {
  const { t } = useTranslation()
  const steps = screens.map(({ id, icon }, index) => ({
    title: t(`onboarding.pedagogy.screens.${id}.title`),
    description: t(`onboarding.pedagogy.screens.${id}.description`),
    bgColor: purple[500],
    AsideRight: (
      <span style={{ color: constant[950] }}>
        <Illustration icon={icon} tone="none" />
      </span>
    ),
    ...(index === screens.length - 1 && {
      continueLabel: t('onboarding.pedagogy.screens.setUpPelloWallet.CTA'),
    }),
  }))
  return (
    <StepperModal
      title={t('onboarding.pedagogy.heading')}
      steps={steps}
      isOpen={isOpen}
      onFinish={onDone}
      onClose={onClose}
    />
  )
}
