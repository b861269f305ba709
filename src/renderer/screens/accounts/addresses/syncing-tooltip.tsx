import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
  type TooltipPlacement,
} from '#design/norva/controls/tooltip.tsx'

type Props = { isSyncing: boolean; side: TooltipPlacement; children: ReactNode }

/** Says why a button is disabled for now. The button stays the same one, and so keeps the focus. */
export function SyncingTooltip({ isSyncing, side, children }: Props) {
  const { t } = useTranslation()
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        {/* A disabled button notices no pointer. */}
        <span className="block">{children}</span>
      </KitTooltipTrigger>
      {isSyncing && (
        <KitTooltipContent side={side}>
          {t('cryptoAddresses.editName.syncingTooltip')}
        </KitTooltipContent>
      )}
    </KitTooltip>
  )
}
