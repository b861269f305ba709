import type { ReactNode } from 'react'
import type { Account } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { findValidatorPage, openPage } from './open-validator-page.ts'

type Props = { account: Account; address: string; className?: string; children: ReactNode }

/** Leads to the page that shows a validator, where there is one. */
export function ValidatorLink({ account, address, className = 'min-w-0', children }: Props) {
  const page = findValidatorPage(account, address)
  if (!page) return <span className={className}>{children}</span>
  return (
    <Link asChild className={className}>
      <button type="button" onClick={() => openPage(page)}>
        {children}
      </button>
    </Link>
  )
}
