import { deepLinkProtocols } from '#core/browser/allowed-url.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { useDeepLinkHandler } from '#renderer/shell/deep-links/use-deep-link-handler.ts'
import { closeInformationCenter } from '#renderer/shell/store/ui.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

type Props = {
  label?: string | undefined
  /** An absolute address. */
  href: string
  utmCampaign?: string | undefined
}

/** Leads into the wallet, or out of it. Both ways tell which campaign it was. */
export function AnnouncementLink({ label, href, utmCampaign }: Props) {
  const dispatch = useAppDispatch()
  const { handler } = useDeepLinkHandler()
  const url = new URL(href)
  url.searchParams.set('utm_medium', 'announcement')
  if (utmCampaign) url.searchParams.set('utm_campaign', utmCampaign)
  const isWithin = deepLinkProtocols.includes(url.protocol)

  function open() {
    if (!isWithin) return openURL(url.href)
    handler(url.href, false)
    dispatch(closeInformationCenter())
  }
  return (
    <Link appearance="accent" size="sm" isExternal={!isWithin} className="mt-12" onClick={open}>
      {label || href}
    </Link>
  )
}
