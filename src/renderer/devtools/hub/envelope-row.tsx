import { useState } from 'react'
import { ArrowDown, ArrowUp } from '#design/norva/icons/icon-set.tsx'
import type { Envelope } from './hub-transport.ts'

const MOST_SIGNS = 50
const MOST_PAYLOAD = 500

export function EnvelopeRow({ envelope, isOwn }: { envelope: Envelope; isOwn: boolean }) {
  const [isExpanded, setExpanded] = useState(false)
  const Arrow = isOwn ? ArrowUp : ArrowDown
  return (
    <button
      type="button"
      aria-expanded={isExpanded}
      className="flex w-full cursor-pointer items-start gap-8 text-start font-mono body-4 outline-focus focus-visible:outline-2"
      onClick={() => setExpanded(!isExpanded)}
    >
      <Arrow size={12} className={isOwn ? 'text-active' : 'text-muted'} />
      <span className="min-w-0 whitespace-pre-wrap wrap-anywhere">
        {isExpanded ? describeWhole(envelope) : describeShort(envelope)}
      </span>
    </button>
  )
}

export function describeShort({ seq, kind, id, payload }: Envelope): string {
  const text = `#${seq} ${kind} ${id} ${JSON.stringify(payload)}`
  return text.length > MOST_SIGNS ? `${text.slice(0, MOST_SIGNS)}…` : text
}

export function describeWhole(envelope: Envelope): string {
  const { length = 0 } = JSON.stringify(envelope.payload, null, 2) ?? ''
  const payload = length > MOST_PAYLOAD ? 'Output too big to display' : envelope.payload
  return JSON.stringify({ ...envelope, payload }, null, 2)
}
