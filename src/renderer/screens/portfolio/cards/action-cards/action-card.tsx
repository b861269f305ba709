import type { ReactNode } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useImageSource } from '#design/norva/media/use-image-source.ts'

type Action = { label?: string | undefined; action(): void }

type Props = {
  img?: string | undefined
  /** In place of the picture. */
  leftContent?: ReactNode
  title?: string | undefined
  description?: string | undefined
  actions: { primary: Action; dismiss?: Action | undefined }
}

export function ActionCard({ img, leftContent, title, description, actions }: Props) {
  const { primary, dismiss } = actions
  const { source, onError } = useImageSource(img)
  return (
    <div className="flex w-full items-center gap-16 rounded-md bg-surface p-16">
      {source ? (
        <img src={source} alt="" onError={onError} className="size-64 shrink-0 object-contain" />
      ) : (
        leftContent
      )}
      <div className="flex min-w-0 grow flex-col gap-4">
        <p className="truncate body-2-semi-bold text-base">{title}</p>
        <p className="line-clamp-2 body-3 text-muted">{description}</p>
      </div>
      <div className="flex shrink-0 items-center gap-8">
        {dismiss?.label && (
          <ActionButton size="sm" appearance="no-background" onClick={dismiss.action}>
            {dismiss.label}
          </ActionButton>
        )}
        {primary.label && (
          <ActionButton size="md" onClick={primary.action}>
            {primary.label}
          </ActionButton>
        )}
      </div>
    </div>
  )
}
