import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { appLogger } from '#core/log/app-logger.ts'
import { removePostOnboardingActionCompleted } from '#core/post-onboarding/post-onboarding.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { setStoreValue } from '#renderer/shell/bridge/store-values.ts'
import { RestovaSubscriptionState } from '#renderer/shell/restova/restova-backup.ts'
import {
  restovaStateByIdSelector,
  setDisplayBanner,
  setRestovaState,
} from '#renderer/shell/restova/restova-state.slice.ts'
import { DEFAULT_RESTOVA_APP_ID } from '#renderer/shell/restova/restova-values.ts'
import { appStoresSelector, keepAppStores } from '#renderer/shell/store/app-stores.slice.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { openAppStore } from '#wallet-api/manifests/app-stores.ts'
import { StatusFieldCard } from './field-cards.tsx'
import { SwitchGroup } from './switch-group.tsx'

export function RestovaStateControls() {
  const { t } = useTranslation()
  const { dispatch, getState } = useAppStore()
  const flag = useFeature('restovaServicesDesktop')
  const restovaId = flag.params?.restovaId ?? DEFAULT_RESTOVA_APP_ID
  const current = useAppSelector(state => restovaStateByIdSelector(restovaId)(state))

  function play(subscriptionState: RestovaSubscriptionState) {
    // What the service's own app has told would come first.
    const kept = openAppStore(appStoresSelector(getState()), restovaId)
    if (kept.delete('SUBSCRIPTION_STATE')) dispatch(keepAppStores({ [restovaId]: [...kept] }))
    Promise.all([
      setStoreValue('SUBSCRIPTION_STATE', subscriptionState, restovaId),
      setStoreValue('DISPLAY_BANNER', 'true', restovaId),
    ]).catch(error => appLogger.warn('the state of the backup ends with this page', error))
    dispatch(setDisplayBanner({ restovaId, displayBanner: true }))
    dispatch(setRestovaState({ restovaId, subscriptionState }))
    dispatch(removePostOnboardingActionCompleted({ actionId: 'restova' }))
  }

  return (
    <SwitchGroup title={t('settings.developer.featuresAndFlowsDevTool.restova.title')}>
      {t('settings.developer.featuresAndFlowsDevTool.restova.description')}
      <StatusFieldCard
        label={t('settings.developer.featuresAndFlowsDevTool.restova.title')}
        status={
          current.displayBanner
            ? { label: 'Banner', tone: 'success' }
            : { label: 'No banner', tone: 'gray' }
        }
        value={t(
          `settings.developer.featuresAndFlowsDevTool.restova.states.${current.subscriptionState}`,
        )}
        raw={`${restovaId}: ${current.subscriptionState}`}
      />
      <div className="flex flex-wrap gap-8">
        {Object.values(RestovaSubscriptionState).map(state => (
          <ActionButton
            key={state}
            size="sm"
            appearance={state === current.subscriptionState ? 'accent' : 'transparent'}
            onClick={() => play(state)}
          >
            {t(`settings.developer.featuresAndFlowsDevTool.restova.states.${state}`)}
          </ActionButton>
        ))}
      </div>
    </SwitchGroup>
  )
}
