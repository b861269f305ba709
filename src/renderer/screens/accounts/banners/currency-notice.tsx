import type { ReactNode } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'

type Props = { link?: { text: string; href: string } | '' | undefined; children: ReactNode }

/** What the owner of a currency should know, with the way to more about it. */
export const CurrencyNotice = ({ link, children }: Props) => (
  <Banner
    appearance="warning"
    description={children}
    primaryAction={
      link && (
        <ActionButton appearance="transparent" size="sm" onClick={() => openURL(link.href)}>
          {link.text}
        </ActionButton>
      )
    }
  />
)
