import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

export type SeedStepProps = {
  productName: string
  /** Of the model. */
  deviceIcon: Icon
}

type FrameProps = SeedStepProps & { continueKey: string; children: ReactNode }

/** What the user reads here while the device goes on by itself. */
export function SeedStepFrame({
  productName,
  deviceIcon: Icon,
  continueKey,
  children,
}: FrameProps) {
  const t = useSeedText()
  return (
    <div className="flex flex-col gap-16 text-base">
      {children}
      <p className="flex items-center gap-12 rounded-sm bg-muted p-12 body-2-semi-bold">
        <Icon size={20} className="shrink-0" />
        {t(continueKey, { productName })}
      </p>
    </div>
  )
}

export function useSeedText() {
  const { t } = useTranslation()
  return (key: string, values = {}) => t(`syncOnboarding.manual.seedContent.${key}`, values)
}

type TextProps = { title?: string; icon?: Icon; children: ReactNode }

export const SeedText = ({ title, icon: Icon, children }: TextProps) => (
  <div className="flex items-start gap-12">
    {Icon && <Icon size={20} className="mt-2 shrink-0" />}
    <div className="flex flex-col gap-4">
      {title && <h4 className="body-2-semi-bold">{title}</h4>}
      <p className="body-2 text-muted">{children}</p>
    </div>
  </div>
)
