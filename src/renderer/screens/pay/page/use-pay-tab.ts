import { getBaseCurrencyId } from '#packages/contacts/platform-contacts/find-contact.ts'
import type { ContactAddress } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { useOpenSendFlow } from '#renderer/screens/send/entry/opening/use-open-send-flow.ts'
import { SEND_FLOW_SOURCE } from '#renderer/screens/send/flow/steps.ts'
import { usePayBalance } from '../balance/use-pay-balance.ts'
import { useDeposit } from '../deposit/use-deposit.ts'
import { useRequestFlow } from '../request/use-request-flow.ts'
import { useAddressVerificationFlow } from '../verify/use-address-verification-flow.ts'

const source = SEND_FLOW_SOURCE.PAY

/** What can be done on the pay page, apart from the card. */
export function usePayTab() {
  const balance = usePayBalance()
  const { openSend } = useOpenSendFlow()
  const heldIds = balance.holdings.flatMap(({ currencies }) => currencies.map(({ id }) => id))

  const verification = useAddressVerificationFlow()
  const request = useRequestFlow({ openIntro: verification.openIntro })
  const deposit = useDeposit(request.open)

  return {
    balance,
    verification,
    request,
    deposit,
    /** Only with what the user has. */
    pay: heldIds.length > 0 ? () => openSend({ source, currencyIds: heldIds }) : undefined,

    /** On a page about stablecoins, a contact is paid in one where the user has any on that network. */
    payAddress({ currencyId, address }: ContactAddress): void {
      const networkId = getBaseCurrencyId(currencyId)
      const payable = heldIds.filter(id => getBaseCurrencyId(id) === networkId)
      openSend({
        source,
        recipient: address,
        skipRecipientStep: true,
        currencyIds: payable.length > 0 ? payable : [networkId],
      })
    },
  }
}
