import { useState } from 'react'
import { type ListedEvent, listShownEvents, useAnalyticsEvents } from './event-list.ts'

type Props = { showExtraProps: boolean; hideSyncEvents: boolean }

export function AnalyticsEventList({ showExtraProps, hideSyncEvents }: Props) {
  const events = useAnalyticsEvents()
  return (
    <div className="flex w-[300px] flex-col gap-4">
      {listShownEvents(events, hideSyncEvents).map(({ event, isLast }) => (
        <EventRow key={event.id} event={event} isLast={isLast} showExtraProps={showExtraProps} />
      ))}
    </div>
  )
}

type RowProps = { event: ListedEvent; isLast: boolean; showExtraProps: boolean }

function EventRow({ event, isLast, showExtraProps }: RowProps) {
  const [isOpen, setOpen] = useState(false)
  const { eventName, eventProperties, eventPropertiesWithoutExtra, date, deliveryStatus } = event
  const hasExtra = showExtraProps || isOpen
  return (
    <button
      type="button"
      className={`flex cursor-pointer flex-col rounded-sm bg-white p-8 text-start ${isLast ? 'border border-black' : 'opacity-80'}`}
      onClick={() => setOpen(!isOpen)}
    >
      <b className="wrap-anywhere">{eventName}</b>
      <span className={deliveryStatus === 'enqueued' ? '' : 'text-error'}>
        {date.toLocaleTimeString()} {deliveryStatus}
      </span>
      <span className="font-mono whitespace-pre-wrap wrap-anywhere">
        {JSON.stringify(hasExtra ? eventProperties : eventPropertiesWithoutExtra, null, 1)}
      </span>
    </button>
  )
}
