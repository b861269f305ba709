import { RestovaUpsellTrigger } from '#renderer/engagement/upsell/restova-upsell-trigger.tsx'
import { hasOnlyPelloAModels } from '#renderer/engagement/upsell/upsell-eligibility.ts'
import EmbeddedAppScreen from '#renderer/screens/platform/catalogue/embedded-app-screen.tsx'
import { usedDeviceModelIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** The backup service's own app, or word that the user's only device is too small for it. */
export default function RestovaPage() {
  const modelIds = useAppSelector(usedDeviceModelIdsSelector)
  return hasOnlyPelloAModels(modelIds) ? <RestovaUpsellTrigger /> : <EmbeddedAppScreen />
}
