import { useState } from 'react'
import { ActionButton } from '../../controls/action-button.tsx'
import { ShieldCheck } from '../../icons/icon-set.tsx'
import { Spot } from '../../media/spot.tsx'
import { Banner } from './banner.tsx'
import {
  ContentBanner,
  ContentBannerContent,
  ContentBannerDescription,
  ContentBannerTitle,
} from './content-banner.tsx'
import { MediaBanner, MediaBannerDescription, MediaBannerTitle } from './media-banner.tsx'

const long =
  'Your device runs an older version of its software. Update it, so that it can show what it signs in words that you can read, and so that it knows the coins that have come since. '

export const Banners = () => (
  <div className="flex w-480 flex-col gap-12">
    <Banner title="The network is slow" description="Amounts may be out of date." />
    <Banner appearance="success" title="Account added" onClose={() => {}} />
    <Banner
      appearance="warning"
      title="An update is ready"
      description={long.repeat(3)}
      primaryAction={<ActionButton size="sm">Update</ActionButton>}
      secondaryAction={
        <ActionButton size="sm" appearance="no-background">
          Later
        </ActionButton>
      }
      onClose={() => {}}
    />
    <Banner appearance="error" description="The device refused the transaction." />
  </div>
)

export const ContentBanners = () => (
  <div className="flex w-480 flex-col gap-12">
    <ContentBanner onClose={() => {}}>
      <Spot icon={ShieldCheck} />
      <ContentBannerContent>
        <ContentBannerTitle>Back up your recovery phrase</ContentBannerTitle>
        <ContentBannerDescription>{long}</ContentBannerDescription>
      </ContentBannerContent>
    </ContentBanner>
  </div>
)

const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 3"><path fill="#88a" d="M0 0h4v3H0z"/><circle cx="2" cy="1.5" r="1" fill="#edc"/></svg>',
)}`

export function MediaBanners() {
  const [presses, setPresses] = useState(0)
  const words = (
    <>
      <MediaBannerTitle>Swap without fees</MediaBannerTitle>
      <MediaBannerDescription>Pressed {presses} times</MediaBannerDescription>
    </>
  )
  return (
    <div className="flex w-480 flex-col gap-12">
      <MediaBanner
        imageUrl={picture}
        onClick={() => setPresses(presses + 1)}
        onClose={() => setPresses(0)}
      >
        {words}
      </MediaBanner>
      <MediaBanner imageUrl="data:,none">{words}</MediaBanner>
    </div>
  )
}
