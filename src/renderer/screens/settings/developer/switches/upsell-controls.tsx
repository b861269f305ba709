import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { upsellFrequencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ApplyField } from '../config/apply-field.tsx'
import { SwitchGroup } from './switch-group.tsx'

const texts = 'settings.developer.featuresAndFlowsDevTool.upsell'

/** It comes less often once it has come some times. */
export function UpsellControls() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const flag = useFeature('largeScreenUpsell')
  const { retriesModal } = useAppSelector(upsellFrequencySelector)
  const [typed, setTyped] = useState<string>()

  function count(retriesModal: number, lastSeenAt: number | null) {
    dispatch(updateSettings({ upsellFrequency: { retriesModal, lastSeenAt } }))
    setTyped(undefined)
  }

  return (
    <SwitchGroup title={t(`${texts}.title`)}>
      <ToggleRow
        name="large-screen-upsell-enabled"
        label={t(`${texts}.enabled`)}
        selected={flag.enabled}
        onChange={enabled =>
          dispatch(setOverride({ key: 'largeScreenUpsell', value: { ...flag, enabled } }))
        }
      />
      <div>
        <div className="body-2 text-base">{t(`${texts}.count`)}</div>
        <div className="body-3 text-muted">{t(`${texts}.countExplanation`)}</div>
        <ApplyField
          label={t(`${texts}.count`)}
          testId="large-screen-upsell-count"
          value={typed ?? String(retriesModal)}
          onChange={setTyped}
          canApply={typed !== undefined && /^\d{1,4}$/.test(typed)}
          applyText={t(`${texts}.set`)}
          onApply={() => count(Number(typed), Date.now())}
          onReset={retriesModal > 0 ? () => count(0, null) : undefined}
        />
      </div>
    </SwitchGroup>
  )
}
