import type { MouseEvent } from 'react'
import { Link } from '#design/norva/controls/link.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import {
  Subheader,
  SubheaderCount,
  SubheaderRow,
  SubheaderShowMore,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'

type Props = {
  title: string
  /** Shown together with the way to all of them. */
  count?: number | undefined
  onSeeAll?: (() => void) | undefined
  action?: { label: string; onClick(): void } | undefined
}

/** Names a part of a page, and leads to all of which it shows the first. */
export function AssetSectionHeader({ title, count, onSeeAll, action }: Props) {
  function runAction(event: MouseEvent) {
    event.preventDefault()
    event.stopPropagation()
    action?.onClick()
  }
  return (
    <Subheader className="flex-row items-center justify-between gap-16">
      <SubheaderRow onClick={onSeeAll}>
        <SubheaderTitle>{title}</SubheaderTitle>
        {onSeeAll && (
          <>
            {count !== undefined && <SubheaderCount value={count} />}
            <SubheaderShowMore />
          </>
        )}
      </SubheaderRow>
      {action && (
        <Link appearance="accent" size="sm" underline={false} icon={Plus} onClick={runAction}>
          {action.label}
        </Link>
      )}
    </Subheader>
  )
}
