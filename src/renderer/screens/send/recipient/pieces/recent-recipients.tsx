import { useTranslation } from '#core/display/use-translation.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import {
  findContactForAddress,
  type SendContact,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AddressRow } from './address-row.tsx'

const SHOWN = 3

type Props = {
  networkId: string
  /** They are listed by their names. */
  contacts: readonly SendContact[]
  onSelect(address: string): void
}

/** Whom the user paid last on this network. */
export function RecentRecipients({ networkId, contacts, onSelect }: Props) {
  const { t } = useTranslation()
  const recents = useAppSelector(state => walletStateSelector(state).recentAddresses[networkId])
  const others = recents?.filter(
    ({ address }) => !findContactForAddress(contacts, address, networkId),
  )
  if (!others?.length) return null
  return (
    <section data-testid="send-recent-recipients">
      <Subheader>
        <SubheaderRow>
          <SubheaderTitle>{t('newSendFlow.matched.recent')}</SubheaderTitle>
        </SubheaderRow>
      </Subheader>
      {others.slice(0, SHOWN).map(({ address, ensName, lastUsed }) => (
        <AddressRow
          key={address}
          address={address}
          name={ensName}
          date={new Date(lastUsed)}
          onSelect={() => onSelect(address)}
        />
      ))}
    </section>
  )
}
