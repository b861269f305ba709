import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { IconCollection } from '#design/norva/icons/icon-collection.ts'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { AwarenessClampedText } from './awareness-clamped-text.tsx'
import type { AwarenessFeatureItem } from './awareness-content.ts'
import { AwarenessPicture } from './awareness-picture.tsx'

export type AwarenessMessageProps = {
  title: string
  subtitle: string
  imageUrlLight: string
  imageUrlDark: string
  primaryButtonLabel: string
  primaryButtonLink: string
  secondaryButtonLabel: string
  secondaryButtonLink: string
  onPrimaryClick(): void
  onSecondaryClick(): void
}

/** Something new, with what it brings point by point. */
export function AwarenessFeatureIntroLayout({
  items,
  ...message
}: AwarenessMessageProps & { items: AwarenessFeatureItem[] }) {
  return (
    <>
      <DialogBody className="gap-24 *:shrink-0">
        <AwarenessPicture hasPlace {...message} />
        <Words {...message} titleLines={2} />
        <ul className="flex flex-col gap-16">
          {items.map((item, index) => (
            <Item key={`${item.title}-list-item-${index.toString()}`} {...item} />
          ))}
        </ul>
      </DialogBody>
      <Buttons {...message} />
    </>
  )
}

export const AwarenessPromptLayout = (message: AwarenessMessageProps) => (
  <>
    <DialogBody scrollbarWidth="auto" className="gap-24 *:shrink-0">
      <AwarenessPicture hasPlace {...message} />
      <Words {...message} titleLines={1} className="text-center" />
    </DialogBody>
    <Buttons {...message} />
  </>
)

type WordsProps = { title: string; subtitle: string; titleLines: 1 | 2; className?: string }

const Words = ({ title, subtitle, titleLines, className }: WordsProps) => (
  <div className={cn('flex flex-col gap-8', className)}>
    <AwarenessClampedText
      text={title}
      maxLines={titleLines}
      className={titleLines === 1 ? 'heading-4-semi-bold' : 'heading-3-semi-bold'}
    />
    <AwarenessClampedText text={subtitle} maxLines={3} className="body-1 text-muted" />
  </div>
)

function Item({ icon, title, subtitle }: AwarenessFeatureItem) {
  const Icon = IconCollection[icon]
  return (
    <li className="flex items-start gap-12">
      {Icon && <Icon size={24} />}
      <div className="min-w-0">
        <AwarenessClampedText text={title} maxLines={1} className="body-2-semi-bold" />
        <AwarenessClampedText text={subtitle} maxLines={2} className="body-3 text-muted" />
      </div>
    </li>
  )
}

function Buttons(message: AwarenessMessageProps) {
  const { primaryButtonLabel, primaryButtonLink, onPrimaryClick } = message
  const { secondaryButtonLabel, secondaryButtonLink, onSecondaryClick } = message
  return (
    <DialogFooter className="flex-col gap-12">
      {primaryButtonLabel && primaryButtonLink && (
        <ActionButton
          isFull
          size="lg"
          data-testid="generic-awareness-modal-primary-button"
          onClick={onPrimaryClick}
        >
          {primaryButtonLabel}
        </ActionButton>
      )}
      {secondaryButtonLabel && secondaryButtonLink && (
        <ActionButton
          isFull
          size="lg"
          appearance="gray"
          data-testid="generic-awareness-modal-secondary-button"
          onClick={onSecondaryClick}
        >
          {secondaryButtonLabel}
        </ActionButton>
      )}
    </DialogFooter>
  )
}
