import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Eye, EyeOff } from '#design/norva/icons/icon-set.tsx'
import { setDiscreetMode } from '#renderer/shell/store/settings/settings.slice.ts'
import { discreetModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Hides every amount in the wallet from those who look on. */
export function DiscreetModeSwitch() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isDiscreet = useAppSelector(discreetModeSelector)
  return (
    <IconButton
      tooltip
      size="sm"
      appearance="no-background"
      icon={isDiscreet ? EyeOff : Eye}
      aria-label={t(isDiscreet ? 'portfolio.showAmounts' : 'portfolio.hideAmounts')}
      onClick={() => dispatch(setDiscreetMode(!isDiscreet))}
    />
  )
}
