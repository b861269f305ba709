import { ActionButton } from '#design/norva/controls/action-button.tsx'

type Action = { text: string; onClick(): void; disabled?: boolean }
type Props = { primaryAction: Action; secondaryAction?: Action | undefined }

/** Pinned to the bottom of the drawer. */
export const AddAccountFooter = ({ primaryAction, secondaryAction }: Props) => (
  <div className="flex shrink-0 flex-col gap-12 px-8 pt-16 pb-40">
    <ActionButton
      size="lg"
      isFull
      disabled={primaryAction.disabled}
      onClick={() => primaryAction.onClick()}
    >
      {primaryAction.text}
    </ActionButton>
    {secondaryAction && (
      <ActionButton
        size="lg"
        isFull
        appearance="no-background"
        className="border border-muted"
        onClick={() => secondaryAction.onClick()}
      >
        {secondaryAction.text}
      </ActionButton>
    )}
  </div>
)
