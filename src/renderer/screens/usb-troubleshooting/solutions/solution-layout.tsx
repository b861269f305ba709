import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Illustration } from '#renderer/screens/onboarding/pieces/illustration.tsx'
import { BulletStepRow } from '../bullet-step-row.tsx'

type Props = {
  number: number
  title: string
  icon: Icon
  steps: ReactNode[]
  children?: ReactNode
}

export function SolutionLayout({ number, title, icon, steps, children }: Props) {
  const { t } = useTranslation()
  return (
    <div className="flex items-center gap-40">
      <div className="flex min-w-0 flex-1 flex-col gap-24">
        <div className="flex flex-col gap-8">
          <span className="body-2-semi-bold text-muted">
            {t('connectTroubleshooting.solution', { number })}
          </span>
          <h1 className="heading-2-semi-bold text-balance">{title}</h1>
        </div>
        <h2 className="body-1-semi-bold">{t('connectTroubleshooting.followSteps')}</h2>
        <ol className="flex flex-col gap-16">
          {steps.map((desc, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the steps of a solution never change
            <BulletStepRow key={index} step={{ icon: index + 1, desc }} />
          ))}
        </ol>
        {children}
      </div>
      <Illustration icon={icon} size={240} />
    </div>
  )
}
