import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import { openProductTour } from '#renderer/engagement/tours/open-product-tour.ts'
import { ReleaseTourDialog } from '#renderer/engagement/tours/release-tour.tsx'
import { isQ2TourVariant, isReleaseTourEnabled } from '#renderer/engagement/tours/release-tours.ts'
import {
  setHasSeenQ2Tour,
  setHasSeenQ3Tour,
  setProductTourCompleted,
} from '#renderer/shell/store/settings/settings.slice.ts'
import {
  productTourCompletedSelector,
  productTourQ2DoneSelector,
  releaseTourQ3DoneSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SwitchGroup } from './switch-group.tsx'

export function ProductTourControls() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isCompleted = useAppSelector(productTourCompletedSelector)
  return (
    <SwitchGroup title={t('settings.developer.featuresAndFlowsDevTool.productTour.title')}>
      <ToggleRow
        name="wallet-feature-product-tour"
        label={t('settings.developer.featuresAndFlowsDevTool.productTour.label')}
        description={
          isCompleted
            ? t('settings.developer.featuresAndFlowsDevTool.productTour.completed')
            : t('settings.developer.featuresAndFlowsDevTool.productTour.notCompleted')
        }
        selected={isCompleted}
        onChange={isOn => dispatch(setProductTourCompleted(isOn))}
      />
      <ActionButton
        size="sm"
        appearance="accent"
        className="self-start"
        onClick={() => dispatch(openProductTour())}
      >
        {t('settings.developer.featuresAndFlowsDevTool.productTour.open')}
      </ActionButton>
    </SwitchGroup>
  )
}

const q3Variants = ['q3_a', 'q3_b', 'q3_b2'] as const
type Q3Variant = (typeof q3Variants)[number]

/** Switched off, the flag keeps its variant. */
function useReleaseTourFlag() {
  const dispatch = useAppDispatch()
  const flag = useFeature('releaseTour')
  const show = (variant: 'q2' | Q3Variant) =>
    dispatch(
      setOverride({
        key: 'releaseTour',
        value: { ...flag, enabled: true, params: { ...flag.params, variant } },
      }),
    )
  const hide = () =>
    dispatch(setOverride({ key: 'releaseTour', value: { ...flag, enabled: false } }))
  return { flag, show, hide }
}

export function Q2TourControls() {
  const dispatch = useAppDispatch()
  const { flag, show, hide } = useReleaseTourFlag()
  const hasSeen = useAppSelector(productTourQ2DoneSelector)
  const isEnabled = isQ2TourVariant(flag)
  return (
    <SwitchGroup title="Q2 Tour">
      <ToggleRow
        name="release-tour-q2-enabled"
        label="Q2 release tour"
        description="Toggles releaseTour enabled with variant q2."
        selected={isEnabled}
        onChange={isOn => (isOn ? show('q2') : hide())}
      />
      <SeenRow
        name="release-tour-q2-has-seen"
        label="Has Seen Q2 Tour"
        selected={hasSeen}
        onChange={isOn => dispatch(setHasSeenQ2Tour(isOn))}
      />
      <OpenTour disabled={hasSeen || !isEnabled} />
    </SwitchGroup>
  )
}

export function Q3TourControls() {
  const dispatch = useAppDispatch()
  const { flag, show, hide } = useReleaseTourFlag()
  const hasSeen = useAppSelector(releaseTourQ3DoneSelector)
  const isEnabled = isReleaseTourEnabled(flag)
  const [chosen, setChosen] = useState<Q3Variant>('q3_a')
  const variant = q3Variants.find(one => isEnabled && one === flag.params?.variant) ?? chosen
  return (
    <SwitchGroup title="Q3 Tour">
      <ToggleRow
        name="release-tour-q3-enabled"
        label="Q3 release tour"
        description="Toggles releaseTour enabled. Variant is chosen below."
        selected={isEnabled}
        onChange={isOn => (isOn ? show(variant) : hide())}
      />
      <span className="body-2 text-base">Variant</span>
      <SegmentedControl<Q3Variant>
        aria-label="Q3 release tour variant"
        tabLayout="fit"
        selectedValue={variant}
        onSelectedChange={variant => {
          setChosen(variant)
          if (isEnabled) show(variant)
        }}
      >
        {q3Variants.map(variant => (
          <SegmentedControlButton key={variant} value={variant}>
            {variant}
          </SegmentedControlButton>
        ))}
      </SegmentedControl>
      <SeenRow
        name="release-tour-q3-has-seen"
        label="Has Seen Q3 Tour"
        selected={hasSeen}
        onChange={isOn => dispatch(setHasSeenQ3Tour(isOn))}
      />
      <OpenTour disabled={hasSeen || !isEnabled} />
    </SwitchGroup>
  )
}

type SeenRowProps = {
  name: string
  label: string
  selected: boolean
  onChange(isOn: boolean): void
}

const SeenRow = (props: SeenRowProps) => (
  <ToggleRow
    description={
      props.selected
        ? 'User has already seen the tour. Toggle to reset.'
        : 'User has not seen the tour yet.'
    }
    {...props}
  />
)

/** Shows the tour that the flag names. */
function OpenTour({ disabled }: { disabled: boolean }) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <ActionButton
        size="sm"
        appearance="accent"
        className="self-start"
        disabled={disabled}
        onClick={() => setOpen(true)}
      >
        {t('settings.developer.walletFeaturesDevTool.openDrawer')}
      </ActionButton>
      {isOpen && <ReleaseTourDialog onDone={() => setOpen(false)} />}
    </>
  )
}
