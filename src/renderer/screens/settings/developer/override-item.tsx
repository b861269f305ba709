import { createContext, type ReactNode, useContext, useMemo, useState } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'

const statuses = { all: 'bg-success-strong', some: 'bg-warning-strong', none: 'bg-error-strong' }
export type OverrideStatus = keyof typeof statuses

type OpenItem = { openName: string | null; setOpenName(name: string | null): void }
const OpenItemContext = createContext<OpenItem>({ openName: null, setOpenName() {} })

/** At most one of the items in it is open at a time. */
export function OverrideList({ children }: { children: ReactNode }) {
  const [openName, setOpenName] = useState<string | null>(null)
  const value = useMemo(() => ({ openName, setOpenName }), [openName])
  return (
    <OpenItemContext value={value}>
      <ul className="flex flex-col pt-8">{children}</ul>
    </OpenItemContext>
  )
}

type OverrideItemProps = {
  name: string
  status?: OverrideStatus
  /** Stand beside the name. */
  tags?: ReactNode
  /** Stand at the right. */
  actions?: ReactNode
  /** Drawn while the item is open. */
  children: ReactNode
}

export function OverrideItem({ name, status, tags, actions, children }: OverrideItemProps) {
  const { openName, setOpenName } = useContext(OpenItemContext)
  const isOpen = openName === name
  return (
    <li>
      <div className="flex min-h-40 items-center gap-8">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-label={name}
          className="flex min-w-0 grow cursor-pointer items-center gap-8 rounded-xs py-8 text-start body-2 text-base outline-focus focus-visible:outline-2"
          onClick={() => setOpenName(isOpen ? null : name)}
        >
          {status && <span className={cn('size-10 shrink-0 rounded-full', statuses[status])} />}
          <span className="truncate">{name}</span>
          {tags}
        </button>
        {actions}
      </div>
      {isOpen && <div className="ps-20">{children}</div>}
    </li>
  )
}

export function statusOf(values: readonly { enabled: boolean }[]): OverrideStatus {
  if (values.every(({ enabled }) => enabled)) return 'all'
  return values.some(({ enabled }) => enabled) ? 'some' : 'none'
}
