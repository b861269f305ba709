import type { Account } from '#core/model/account.ts'
import { ValidatorLink } from '#renderer/screens/staking/positions/validator-link.tsx'

type Props = { account: Account; validators: readonly string[] }

/** Whole addresses, since the chain knows no names and people compare them with the device. */
export const TargetList = ({ account, validators }: Props) => (
  <ul className="flex flex-col items-end gap-8 body-3">
    {validators.map(address => (
      <li key={address}>
        <ValidatorLink
          account={account}
          address={address}
          className="wrap-anywhere text-end body-3"
        >
          {address}
        </ValidatorLink>
      </li>
    ))}
  </ul>
)
