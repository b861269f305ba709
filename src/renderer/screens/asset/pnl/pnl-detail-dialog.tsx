import { TrackPage } from '#core/analytics/track-components.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { discreetModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type PnlDetailRow = {
  title: string
  description: string
  value: string
  /** In percentage points. */
  percentage?: number | undefined
}

export type PnlDetail = {
  title: string
  description: string
  items: PnlDetailRow[]
  disclaimer: string
}

type Props = PnlDetail & { open: boolean; onOpenChange(isOpen: boolean): void }

/** What lies behind the figures of the cards. */
export function PnlDetailDialog({ open, onOpenChange, ...detail }: Props) {
  const { title, description, items, disclaimer } = detail
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <TrackPage category="Detailed PnL" refreshSource={false} />
        <DialogHeader
          density="expanded"
          title={title}
          description={description}
          onClose={() => onOpenChange(false)}
        />
        <DialogBody>
          <dl className="flex flex-col gap-24">
            {items.map(row => (
              <DetailRow key={row.title} {...row} />
            ))}
          </dl>
          <p className="mt-24 body-4 text-muted">{disclaimer}</p>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

const DetailRow = ({ title, description, value, percentage }: PnlDetailRow) => (
  <div className="flex items-start justify-between gap-16">
    <dt className="min-w-0">
      <div className="body-2-semi-bold">{title}</div>
      <div className="mt-4 body-3 wrap-anywhere text-muted">{description}</div>
    </dt>
    <dd className="flex shrink-0 flex-col items-end gap-4">
      <span className="body-2-semi-bold tabular-nums">{value}</span>
      {percentage !== undefined && <Percentage value={percentage} />}
    </dd>
  </div>
)

function Percentage({ value }: { value: number }) {
  const isDiscreet = useAppSelector(discreetModeSelector)
  return isDiscreet ? (
    <span className="body-3 text-muted">***</span>
  ) : (
    <Trend size="sm" value={value} />
  )
}
