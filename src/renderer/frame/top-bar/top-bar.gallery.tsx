import { TopBarActionButton } from '#design/norva/controls/top-bar-action-button.tsx'
import { Bell, Refresh } from '#design/norva/icons/icon-set.tsx'
import { SearchPlaceholderCarousel } from './search/search-placeholder-carousel.tsx'
import { SearchSkeletonList } from './search/search-skeleton-list.tsx'

export const Buttons = () => (
  <div className="flex gap-12">
    <TopBarActionButton label="notifications" icon={Bell} isInteractive tooltip="Notifications" />
    <TopBarActionButton label="notifications" icon={Bell} isInteractive={false} />
    <TopBarActionButton label="update" icon={Refresh} isInteractive cta="Restart" />
  </div>
)

export const Placeholder = () => (
  <div className="relative h-48 w-400 rounded-sm bg-muted">
    <SearchPlaceholderCarousel visible cycling />
  </div>
)

export const Loading = () => (
  <div className="grid w-full grid-cols-2 gap-32">
    <SearchSkeletonList count={3} />
    <SearchSkeletonList count={2} density="default" />
  </div>
)
