import type { ReactNode } from 'react'
import type { Account } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { openValidatorPage } from './open-validator-page.ts'

type Props = { account: Account; address: string; className?: string; children: ReactNode }

/** Leads to what the chain's explorer tells of an address. */
export const ValidatorLink = ({ account, address, className = 'min-w-0', children }: Props) => (
  <Link asChild className={className}>
    <button type="button" onClick={() => openValidatorPage(account, address)}>
      {children}
    </button>
  </Link>
)
