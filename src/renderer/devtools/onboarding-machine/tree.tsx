import { type ReactNode, useState } from 'react'
import { ChevronDown, ChevronRight } from '#design/norva/icons/icon-set.tsx'
import type { TreeRow } from './plain-value.ts'

export function Tree({ label, rows }: { label: ReactNode; rows: readonly TreeRow[] }) {
  const [isOpen, setOpen] = useState(false)
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <div className="flex flex-col gap-4 body-3">
      <button
        type="button"
        aria-expanded={isOpen}
        className="flex cursor-pointer items-center gap-4 text-start outline-focus focus-visible:outline-2"
        onClick={() => setOpen(!isOpen)}
      >
        <Chevron size={16} />
        {label}
      </button>
      {isOpen && (
        <div className="flex flex-col gap-4 ps-20">
          {rows.length === 0 && '—'}
          {rows.map(row =>
            row.children ? (
              <Tree key={row.label} label={<RowText {...row} />} rows={row.children} />
            ) : (
              <RowText key={row.label} {...row} />
            ),
          )}
        </div>
      )}
    </div>
  )
}

const RowText = ({ label, value }: TreeRow) => (
  <span className="min-w-0 wrap-anywhere">
    <span className="text-muted">{label}</span> <code>{value}</code>
  </span>
)
