import type { MouseEvent } from 'react'
import { ownValue } from '#core/collections/own-value.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Bell, Close, Gift, ShieldCheck, TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import {
  ContentBanner,
  ContentBannerContent,
  ContentBannerDescription,
  ContentBannerTitle,
} from '#design/norva/surfaces/banners/content-banner.tsx'
import {
  MediaBanner,
  MediaBannerDescription,
  MediaBannerTitle,
} from '#design/norva/surfaces/banners/media-banner.tsx'
import type { PortfolioCard } from '#renderer/shell/content-cards/dynamic-content.slice.ts'

/** By the names that campaigns use. */
const icons: Record<string, Icon | undefined> = { Gift, ShieldCheck, TalisoDevices }

export type PortfolioContentBannerProps = Pick<
  PortfolioCard,
  'title' | 'description' | 'icon' | 'image_background'
> & { onClick(): void; onClose(): void }

export function PortfolioContentBanner(props: PortfolioContentBannerProps) {
  const { title, description, icon = '', image_background, onClick, onClose } = props
  const { t } = useTranslation()
  const closeLabel = t('portfolio.contentBanner.close')
  const BannerIcon = ownValue(icons, icon) ?? Bell

  if (image_background) {
    return (
      <MediaBanner
        imageUrl={image_background}
        closeAriaLabel={closeLabel}
        onClick={onClick}
        onClose={event => close(event, onClose)}
      >
        {title && <MediaBannerTitle>{title}</MediaBannerTitle>}
        {description && <MediaBannerDescription>{description}</MediaBannerDescription>}
      </MediaBanner>
    )
  }
  return (
    <div className="relative">
      <button
        type="button"
        onClick={onClick}
        className="w-full cursor-pointer rounded-md text-start outline-offset-2 outline-focus focus-visible:outline-2"
      >
        <ContentBanner className="pe-48">
          <BannerIcon size={48} />
          <ContentBannerContent>
            {title && <ContentBannerTitle>{title}</ContentBannerTitle>}
            {description && <ContentBannerDescription>{description}</ContentBannerDescription>}
          </ContentBannerContent>
        </ContentBanner>
      </button>
      <InteractiveIcon
        iconType="stroked"
        icon={Close}
        size={16}
        className="absolute end-8 top-8"
        aria-label={closeLabel}
        onClick={event => close(event, onClose)}
      />
    </div>
  )
}

/** What lies around the button must not open the card. */
function close(event: MouseEvent, onClose: () => void) {
  event.preventDefault()
  event.stopPropagation()
  onClose()
}
