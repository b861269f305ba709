import type { Account } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'

type Props = { account: Account; validators: readonly string[] }

/** Whole addresses, since the chain knows no names and people compare them with the device. */
export const TargetList = ({ account, validators }: Props) => (
  <ul className="flex flex-col items-end gap-8 body-3">
    {validators.map(address => (
      <li key={address}>
        <Link asChild className="wrap-anywhere text-end body-3">
          <button type="button" onClick={() => openValidatorPage(account, address)}>
            {address}
          </button>
        </Link>
      </li>
    ))}
  </ul>
)
