import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  CheckmarkCircleFill,
  ChevronRight,
  Coins,
  CreditCard,
  Pay,
  UserCheck,
} from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { StepProgressIndicator } from '#design/norva/status/step-progress-indicator.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { CardStep, CardStepId } from '#packages/pay/flow-pay-card/card-steps.ts'
import { trackCardOnboardingWidgetToggled } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { CardWalletsModel } from '../assets/use-card-wallets.ts'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { markCardOnboardingCompleted, selectCardSteps } from './card-steps.slice.ts'
import { useCardMilestones } from './use-card-milestones.ts'
import { useCardOnboardingSteps } from './use-card-onboarding-steps.ts'

const icons: Record<CardStepId, Icon> = {
  'create-account': UserCheck,
  'choose-card-type': CreditCard,
  'top-up-card': Coins,
  'first-purchase': Pay,
}

type Props = { funds: CardWalletsModel; topUp: (() => void) | undefined }

/** Leads from the new account to the first purchase. Nothing while the issuer does not tell how far. */
export function CardOnboardingWidget({ funds, topUp }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { hasCompletedOnboarding } = useAppSelector(selectCardSteps)
  const { steps, user, card, isKnown } = useCardOnboardingSteps(funds)
  useCardMilestones(isKnown ? card : undefined, steps)
  const openAccount = useOpenHostedPage('account')
  const chooseCard = useOpenHostedPage('order')
  const [isOpen, setOpen] = useState(false)

  const active = steps.find(({ isDone }) => !isDone)
  const completedCount = steps.filter(({ isDone }) => isDone).length
  const isHidden = hasCompletedOnboarding && active?.id !== 'choose-card-type'
  if (!isKnown || isHidden) return null

  function toggle(isNowOpen: boolean): void {
    const isDone = (id: CardStepId) => steps.some(step => step.id === id && step.isDone)
    void trackCardOnboardingWidgetToggled({
      opened: isNowOpen,
      page: 'Pay',
      cardClaimed: isDone('choose-card-type'),
      addedToOsWallet: false,
      cardTopUp: isDone('top-up-card'),
      firstPurchaseCompleted: isDone('first-purchase'),
    })
    setOpen(isNowOpen)
  }
  const isChecked = user?.verificationState === 'PENDING'
  const actions: Partial<Record<CardStepId, (() => void) | undefined>> = {
    'create-account': isChecked ? undefined : openAccount,
    'choose-card-type': chooseCard,
    'top-up-card': topUp,
  }

  /** Its window would cover what a step opens. */
  const closeAnd = (act: (() => void) | undefined) =>
    act &&
    (() => {
      toggle(false)
      act()
    })

  return (
    <>
      <ListItem
        data-testid="card-onboarding-widget"
        className="bg-surface px-12"
        onClick={() => toggle(true)}
      >
        <ListItemLeading>
          <StepProgressIndicator currentStep={completedCount} totalSteps={steps.length} />
        </ListItemLeading>
        <ListItemContent>
          <ListItemTitle>{t('payTab.cardOnboarding.title')}</ListItemTitle>
          <ListItemDescription>
            {t(`payTab.cardOnboarding.steps.${active?.id ?? 'done'}.title`)}
          </ListItemDescription>
        </ListItemContent>
        <ListItemTrailing>
          <ChevronRight size={16} className="text-muted" />
        </ListItemTrailing>
      </ListItem>
      <Dialog open={isOpen} onOpenChange={toggle}>
        <DialogContent aria-describedby={undefined} data-testid="card-onboarding-dialog">
          <DialogHeader
            title={t('payTab.cardOnboarding.dialog.title')}
            onClose={() => toggle(false)}
          />
          <DialogBody className="px-16">
            {steps.map(step => (
              <CardOnboardingStepRow
                key={step.id}
                step={step}
                isActive={step === active}
                isChecked={step.id === 'create-account' && isChecked}
                act={closeAnd(actions[step.id])}
              />
            ))}
          </DialogBody>
          <DialogFooter>
            <ActionButton
              size="lg"
              isFull
              appearance={active ? 'gray' : 'base'}
              onClick={() => {
                dispatch(markCardOnboardingCompleted())
                toggle(false)
              }}
            >
              {t('payTab.cardOnboarding.dialog.gotIt')}
            </ActionButton>
          </DialogFooter>
        </DialogContent>
      </Dialog>
    </>
  )
}

type RowProps = {
  step: CardStep
  isActive: boolean
  /** The issuer is still checking who the user is. */
  isChecked: boolean
  act: (() => void) | undefined
}

function CardOnboardingStepRow({ step: { id, isDone }, isActive, isChecked, act }: RowProps) {
  const { t } = useTranslation()
  const StepIcon = isDone ? CheckmarkCircleFill : icons[id]
  const description = isDone
    ? 'payTab.cardOnboarding.dialog.stepComplete'
    : `payTab.cardOnboarding.steps.${id}.${isChecked ? 'checked' : 'description'}`
  return (
    <ListItem disabled={!isDone && !isActive} onClick={isActive ? act : undefined}>
      <ListItemLeading>
        <StepIcon size={20} className={isDone ? 'text-success' : undefined} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{t(`payTab.cardOnboarding.steps.${id}.title`)}</ListItemTitle>
        <ListItemDescription className="whitespace-normal">{t(description)}</ListItemDescription>
      </ListItemContent>
      {isActive && act && (
        <ListItemTrailing>
          <ChevronRight size={16} className="text-muted" />
        </ListItemTrailing>
      )}
    </ListItem>
  )
}
