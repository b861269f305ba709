import { useState } from 'react'
import { type CantonOffer, getCantonResources } from '#coins/canton/account.ts'
import { useInterval } from '#core/async/use-interval.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useDiscreetMode } from '#design/host/host.ts'
import {
  type PositionAction,
  PositionsTable,
} from '#renderer/screens/staking/positions/positions-table.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useFrequentSync } from '../use-frequent-sync.ts'
import type { OfferAction } from './offer-modal.tsx'
import { getOfferTimeRemaining } from './offer-time.ts'
import { useOfferAmount } from './use-offer-amount.ts'

const PAUSE = 10_000

const TEXTS = 'families.canton.pendingTransactions'

/** Payments that wait until their recipient accepts them. */
export function PendingOffers({ account }: { account: Account }) {
  const offers = getCantonResources(account)?.pendingTransferProposals ?? []
  const [now, setNow] = useState(Date.now)
  useInterval(() => setNow(Date.now()), offers.length > 0 ? 1000 : null)
  // Others answer, too, and what the user has just answered must not ask again.
  useFrequentSync(account, offers.length > 0 ? PAUSE : null, 10)
  const isOutgoing = ({ sender }: CantonOffer) => sender === account.freshAddress
  return (
    <>
      <OfferTable
        account={account}
        direction="incoming"
        now={now}
        offers={offers.filter(offer => !isOutgoing(offer))}
      />
      <OfferTable
        account={account}
        direction="outgoing"
        now={now}
        offers={offers.filter(isOutgoing)}
      />
    </>
  )
}

type TableProps = {
  account: Account
  direction: 'incoming' | 'outgoing'
  offers: CantonOffer[]
  now: number
}

/** Those that end first come first. */
function OfferTable({ account, direction, offers, now }: TableProps) {
  const { t } = useTranslation()
  const open = useOpen()
  const writeAmount = useOfferAmount(account, useDiscreetMode())
  const isIncoming = direction === 'incoming'
  const ordered = offers.toSorted((a, b) => a.expires_at_micros - b.expires_at_micros)

  const listActions = (contractId: string, isExpired: boolean): PositionAction[] => {
    const act = (action: OfferAction): PositionAction => ({
      key: action,
      label: t(`${TEXTS}.actions.${action}`),
      disabled: action === 'accept' && isExpired,
      onClick: open('MODAL_CANTON_OFFER', { account, contractId, action }),
    })
    return isIncoming ? [act('accept'), ...(isExpired ? [] : [act('reject')])] : [act('withdraw')]
  }

  return (
    <PositionsTable
      title={t(`${TEXTS}.${direction}.title`, { count: offers.length })}
      tooltip={t(`${TEXTS}.${direction}.tooltip`)}
      columns={[
        t(`${TEXTS}.${isIncoming ? 'from' : 'to'}`),
        t(`${TEXTS}.amount`),
        t(`${TEXTS}.expiresIn`),
      ]}
      rows={ordered.map(offer => {
        const { contractId, sender, receiver, expires_at_micros } = offer
        const { timeRemaining, isExpired } = getOfferTimeRemaining(expires_at_micros, false, now)
        return {
          key: contractId,
          validator: { name: shortAddress(isIncoming ? sender : receiver) },
          cells: [writeAmount(offer), isExpired ? t(`${TEXTS}.expired`) : timeRemaining],
          actions: listActions(contractId, isExpired),
          rowTestId: `canton-offer-${direction}`,
        }
      })}
    />
  )
}
