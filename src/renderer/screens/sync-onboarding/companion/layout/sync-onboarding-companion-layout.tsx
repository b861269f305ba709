import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { DesyncOverlay } from './desync-overlay.tsx'
import { TwoStepCompanion, type TwoStepCompanionProps } from './two-step-companion.tsx'

type Props = TwoStepCompanionProps & {
  isDesyncOverlayOpen: boolean
  /** In milliseconds. */
  desyncOverlayDelay: number
  productName: string
  /** The device as it looks now. Once it is set up, the panels stand alone. */
  device: ReactNode
}

export function SyncOnboardingCompanionLayout(props: Props) {
  const { isDesyncOverlayOpen, desyncOverlayDelay, productName, device, ...panels } = props
  const { t } = useTranslation()
  return (
    <>
      <DesyncOverlay
        isOpen={isDesyncOverlayOpen}
        delay={desyncOverlayDelay}
        productName={productName}
      />
      <main className="flex justify-center gap-40 px-40 pb-40">
        {device && <aside className="sticky top-80 w-[320px] min-w-0 self-start">{device}</aside>}
        <div className="flex w-480 shrink-0 flex-col gap-16">
          <h1 className="mb-8 heading-2-semi-bold text-balance">
            {t('syncOnboarding.manual.titleTwoStep')}
          </h1>
          <TwoStepCompanion {...panels} />
        </div>
      </main>
    </>
  )
}
