import { useContext } from 'react'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { UpdaterContext } from './updater-provider.tsx'

const topBarStatuses = ['update-available', 'download-progress', 'error', 'check-success']
const bannerStatuses = [...topBarStatuses, 'checking', 'downloading-update']

/** When to tell of an update, and what the user can do about it. */
export function useUpdaterBanner() {
  const context = useContext(UpdaterContext)
  const downloadUrl = useLocalizedWebsiteUrl(getPageUrl('download'))

  function getActionHandler(status: string): (() => void) | undefined {
    if (status === 'check-success') return context?.quitAndInstall
    if (context && status === 'error' && downloadUrl) return () => openURL(downloadUrl)
    return undefined
  }

  return {
    context,
    isBannerVisible: !!context?.version && bannerStatuses.includes(context.status),
    isTopBarVisible: !!context && topBarStatuses.includes(context.status),
    getActionHandler,
  }
}
