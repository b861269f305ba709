import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Close } from '#design/norva/icons/icon-set.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { useImageSource } from '#design/norva/media/use-image-source.ts'
import { hasContent, type SmallSquareCardModel } from '../category-cards.ts'

export type SmallSquareCardProps = Partial<
  Pick<
    SmallSquareCardModel,
    'title' | 'subDescription' | 'tag' | 'media' | 'mediaType' | 'filledMedia'
  >
> & {
  isDismissable?: boolean | undefined
  onClick?: (() => void) | undefined
  onDismiss?: (() => void) | undefined
}

export function SmallSquareCard(props: SmallSquareCardProps) {
  const { title, subDescription, tag, isDismissable, onClick, onDismiss } = props
  const { t } = useTranslation()
  if (!hasContent(props)) return null
  const Card = onClick ? 'button' : 'div'
  return (
    <div className="relative h-[148px] w-full">
      <Card
        {...(onClick && {
          type: 'button',
          onClick,
          'aria-label': title?.trim() || tag || subDescription || t('contentCards.card'),
        })}
        className={cn(
          'flex size-full flex-col items-center overflow-hidden rounded-md bg-surface text-center',
          onClick &&
            'cursor-pointer outline-offset-2 outline-focus transition-colors hover:bg-surface-hover focus-visible:outline-2 active:bg-surface-pressed',
        )}
      >
        <Media {...props} />
        {(title || subDescription) && (
          <span className="flex w-full grow flex-col justify-center px-8 pb-8">
            <span className="line-clamp-2 body-4-semi-bold text-base">{title}</span>
            {subDescription && <span className="truncate body-4 text-muted">{subDescription}</span>}
          </span>
        )}
      </Card>
      {tag && <Tag size="sm" label={tag} className="pointer-events-none absolute top-8 left-8" />}
      {isDismissable && onDismiss && (
        <InteractiveIcon
          iconType="stroked"
          icon={Close}
          size={16}
          className="absolute top-8 right-8"
          aria-label={t('contentCards.dismiss')}
          onClick={onDismiss}
        />
      )}
    </div>
  )
}

function Media({ media, mediaType = 'image', filledMedia = false }: SmallSquareCardProps) {
  const { source, onError } = useImageSource(mediaType === 'video' ? undefined : media)
  return (
    <span className="flex h-[88px] shrink-0 items-end justify-center">
      {source && (
        <img
          src={source}
          alt=""
          loading="lazy"
          onError={onError}
          className={cn('size-72', filledMedia ? 'object-cover' : 'object-contain')}
        />
      )}
    </span>
  )
}
