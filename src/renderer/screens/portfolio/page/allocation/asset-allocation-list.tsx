import { useRef } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ChevronDown, ChevronUp } from '#design/norva/icons/icon-set.tsx'
import { SubheaderTitle } from '#design/norva/surfaces/headers/subheader.tsx'
import { useHasBeenSeen } from '#renderer/screens/asset/shares/use-has-been-seen.ts'
import { AssetAllocationRow, allocationGrid } from './asset-allocation-row.tsx'
import { useAssetAllocationList } from './use-asset-allocation-list.ts'

const columns = ['asset', 'price', 'allocation', 'amount', 'value']

/** How the user's money is spread over the assets. */
export function AssetAllocationList() {
  const { t } = useTranslation()
  const { count, items, isExpanded, toggle } = useAssetAllocationList()
  const rows = useRef<HTMLDivElement>(null)
  const isVisible = useHasBeenSeen(rows)
  return (
    <section ref={rows} className="flex flex-col gap-12 empty:hidden">
      {count > 0 && (
        <>
          <SubheaderTitle>{t('distribution.header', { count })}</SubheaderTitle>
          <div className="rounded-lg bg-surface p-4">
            <div className={`${allocationGrid} h-40 body-3 text-muted`}>
              {columns.map(column => (
                <span key={column} className="nth-[n+4]:text-end">
                  {t(`distribution.columns.${column}`)}
                </span>
              ))}
            </div>
            {items.map(item => (
              <AssetAllocationRow key={item.currency.id} item={item} isVisible={isVisible} />
            ))}
          </div>
          {toggle && (
            <ActionButton
              size="sm"
              appearance="gray"
              className="self-center"
              icon={isExpanded ? ChevronUp : ChevronDown}
              onClick={toggle}
            >
              {t(isExpanded ? 'distribution.showLess' : 'distribution.showAll')}
            </ActionButton>
          )}
        </>
      )}
    </section>
  )
}
