import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink, Globe } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

type Props = {
  title: string
  description: string
  action: { label: string; onOpenLearnMore(): void } | undefined
}

export const AppUnavailableNotice = ({ title, description, action }: Props) => (
  <main className="flex h-screen items-center justify-center bg-canvas p-24">
    <div className="flex max-w-[376px] flex-col items-center gap-24 text-center">
      <Spot icon={Globe} size={72} />
      <div className="flex flex-col gap-8">
        <h1 className="heading-3 text-balance text-base">{title}</h1>
        <p className="body-2 text-balance text-muted">{description}</p>
      </div>
      {action && (
        <ActionButton
          size="lg"
          appearance="gray"
          icon={ExternalLink}
          onClick={action.onOpenLearnMore}
        >
          {action.label}
        </ActionButton>
      )}
    </div>
  </main>
)
