import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Unlink } from '#design/norva/icons/icon-set.tsx'
import { Illustration } from '#renderer/screens/onboarding/pieces/illustration.tsx'

type Props = { onStart(): void; onBack(): void }

export function EntryStep({ onStart, onBack }: Props) {
  const { t } = useTranslation()
  const root = 'connectTroubleshooting.steps.entry'
  const report = (event: string, act: () => void) => () => {
    void track(`USBTroubleshooting Intro - ${event}`)
    act()
  }
  return (
    <div className="flex flex-col items-center gap-32 text-center">
      <Illustration icon={Unlink} size={160} />
      <div className="flex w-480 max-w-full flex-col gap-8">
        <h1 className="heading-2-semi-bold text-balance">{t(`${root}.title`)}</h1>
        <p className="body-1 text-balance text-muted">{t(`${root}.desc`)}</p>
      </div>
      <div className="flex gap-8">
        <ActionButton appearance="gray" onClick={report('Back', onBack)}>
          {t(`${root}.back`)}
        </ActionButton>
        <ActionButton onClick={report('Start', onStart)}>{t(`${root}.cta`)}</ActionButton>
      </div>
    </div>
  )
}
