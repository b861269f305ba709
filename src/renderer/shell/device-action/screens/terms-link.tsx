import type { ReactNode } from 'react'
import { openURL } from '#renderer/shell/websites/open-url.ts'

/** A link within a sentence. */
export const TermsLink = ({ url, children }: { url: string; children?: ReactNode }) => (
  <button type="button" className="cursor-pointer underline" onClick={() => openURL(url)}>
    {children}
  </button>
)
