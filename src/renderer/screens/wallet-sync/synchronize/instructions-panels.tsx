import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'

/** The code stands on white in either scheme: cameras need it. */
export function MobileQRCodePanel({ url }: { url: string | null }) {
  return (
    <>
      <div className="relative flex size-[232px] shrink-0 items-center justify-center self-center overflow-hidden rounded-2xl bg-[#fff]">
        {url ? (
          <div data-testid="walletSync-qr-code" data-url={url}>
            <QRCode data={url} size={192} />
            <span className="absolute inset-0 m-auto flex size-40 items-center justify-center bg-[#fff] text-[#000]">
              <TalisoLogo size={24} />
            </span>
          </div>
        ) : (
          <LoadingSpinner size={32} className="text-[#000]" />
        )}
      </div>
      <Instructions target="mobile" />
    </>
  )
}

export const DesktopInstructionsPanel = () => <Instructions target="desktop" />

function Instructions({ target }: { target: 'mobile' | 'desktop' }) {
  const { t } = useTranslation()
  const texts = `walletSync.synchronize.qrCode.${target}`
  return (
    <div className="flex flex-col gap-16 rounded-md bg-muted p-24">
      <h3 className="body-1-semi-bold text-base">{t(`${texts}.description`)}</h3>
      <NumberedSteps
        steps={[
          { element: t(`${texts}.steps.step1`) },
          { element: t(`${texts}.steps.step2`) },
          { element: <Trans i18nKey={`${texts}.steps.step3`} components={[<strong key="0" />]} /> },
          { element: t(`${texts}.steps.step4`) },
        ]}
      />
    </div>
  )
}

export const NumberedSteps = ({ steps }: { steps: { element: ReactNode }[] }) => (
  <ol className="flex flex-col gap-12">
    {steps.map(({ element }, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they never move
      <li key={index} className="flex gap-12 body-2 text-muted">
        <span className="flex size-20 shrink-0 items-center justify-center rounded-full bg-accent body-4 text-on-accent">
          {index + 1}
        </span>
        <span>{element}</span>
      </li>
    ))}
  </ol>
)
