import { useEffect, useEffectEvent, useId, useState } from 'react'
import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { StepButton } from '#design/older/steps/step-buttons.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

const TEXTS = 'families.canton.disclaimer'
const bullets = ['party', 'offers', 'coins', 'visibility']

/** What is different here from other networks. The user agrees before the device is asked. */
export function DisclaimerStep({ holdBack }: StakingStepProps<CantonTransaction>) {
  const { t } = useTranslation()
  const open = useOpen()
  const id = useId()
  const [isAgreed, agree] = useState(false)
  const report = useEffectEvent(holdBack)
  useEffect(() => {
    report(!isAgreed)
    return () => report(false)
  }, [isAgreed])
  return (
    <div className="flex flex-col gap-16" data-testid="canton-disclaimer">
      <h3 className="heading-4-semi-bold">{t(`${TEXTS}.title`)}</h3>
      <p className="body-2 text-muted">{t(`${TEXTS}.intro`)}</p>
      <ul className="flex list-disc flex-col gap-8 ps-20 body-2">
        {bullets.map(key => (
          <li key={key}>
            <b className="body-2-semi-bold">{t(`${TEXTS}.bullets.${key}.title`)}</b>
            {' — '}
            {t(`${TEXTS}.bullets.${key}.body`)}
          </li>
        ))}
      </ul>
      <div
        className="flex items-center gap-12 rounded-md bg-surface p-12 body-2"
        data-testid="canton-disclaimer-agree-row"
      >
        <Checkbox id={id} checked={isAgreed} onCheckedChange={agree} />
        <span>
          <label htmlFor={id}>{t(`${TEXTS}.agreeLabel`)}</label>{' '}
          <Link asChild>
            <button
              type="button"
              data-testid="canton-disclaimer-terms-link"
              onClick={open('MODAL_CANTON_TERMS')}
            >
              {t(`${TEXTS}.termsLink`)}
            </button>
          </Link>
        </span>
      </div>
    </div>
  )
}

export function DisclaimerFooter(props: StakingStepProps<CantonTransaction>) {
  const { isReady, nextStepId, transitionTo, closeModal } = props
  const { t } = useTranslation()
  return (
    <>
      <StepButton isSecondary onClick={closeModal} data-testid="canton-disclaimer-cancel">
        {t(`${TEXTS}.cancel`)}
      </StepButton>
      <StepButton
        disabled={!isReady}
        onClick={() => transitionTo(nextStepId)}
        data-testid="canton-disclaimer-agree"
      >
        {t(`${TEXTS}.agree`)}
      </StepButton>
    </>
  )
}
