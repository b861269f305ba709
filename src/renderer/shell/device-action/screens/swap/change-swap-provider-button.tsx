import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'

type Props = {
  /** Of the swap form, for the analytics. */
  variant?: string | undefined
  provider?: string | undefined
  sourceCurrency?: Currency | undefined
  targetCurrency?: Currency | undefined
  /** Lets the user pick another provider. */
  onChangeProvider(): void
}

/** For a swap that needs another device than the connected one. */
export function ChangeSwapProviderButton(props: Props) {
  const { variant, provider, sourceCurrency, targetCurrency, onChangeProvider } = props
  const { t } = useTranslation()

  function change() {
    void track('button_clicked', {
      button: 'swap_with_another_provider',
      page: 'Page Swap',
      swapVersion: variant,
      partner: provider,
      sourceCurrency: sourceCurrency?.name,
      targetCurrency: targetCurrency?.name,
    })
    setCurrentRouteName('device action open swap button')
    onChangeProvider()
    setDrawer()
  }

  return (
    <UiButton outline onClick={change}>
      {t('swap.wrongDevice.changeProvider')}
    </UiButton>
  )
}
