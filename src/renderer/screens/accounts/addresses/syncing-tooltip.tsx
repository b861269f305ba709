import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
  type TooltipPlacement,
} from '#design/norva/controls/tooltip.tsx'

type Props = { isSyncing: boolean; side: TooltipPlacement; children: ReactNode }

/** Says why a button is disabled for now. */
export function SyncingTooltip({ isSyncing, side, children }: Props) {
  const { t } = useTranslation()
  if (!isSyncing) return children
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        {/* A disabled button notices no pointer. */}
        <span className="block">{children}</span>
      </KitTooltipTrigger>
      <KitTooltipContent side={side}>
        {t('cryptoAddresses.editName.syncingTooltip')}
      </KitTooltipContent>
    </KitTooltip>
  )
}
