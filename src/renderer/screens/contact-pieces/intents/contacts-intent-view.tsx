import { useTranslation } from '#core/display/use-translation.ts'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import {
  ContinueOnDeviceState,
  IntentLoadingState,
} from '#renderer/screens/device-intents/executor/device-prompts.tsx'
import type { IntentViewProps } from '#renderer/screens/device-intents/executor/executor-request.ts'
import type { ContactsIntentJobState } from './contacts-intent-job.ts'

const pendingKeys = {
  'rename-contact': 'contacts.deviceIntents.renameContact.pending.title',
  'edit-external-address': 'contacts.deviceIntents.editExternalAddress.pending.title',
  'register-external-address': 'contacts.deviceIntents.registerExternalAddress.pending.title',
}

const invalidData = {
  id: 'invalid-data',
  preset: 'error',
  texts: 'contacts.deviceIntents.errors.invalidData',
} as const

const ends = {
  'existing-group-verification-failed': {
    id: 'wrong-device',
    preset: 'info',
    texts: 'contacts.deviceIntents.errors.wrongDevice',
  },
  'invalid-input': invalidData,
  'unsupported-operation': invalidData,
  failed: { id: 'error', preset: 'error', texts: 'deviceIntentExecutor.errors.intentError' },
} as const

const versionIds = {
  osVersionTooLow: 'os-version-too-low',
  appVersionTooLow: 'app-version-too-low',
}

/** The screens of one job. A rename asks the device's system, all others an app. */
export function createContactsIntentView(
  intent: keyof typeof pendingKeys,
  tooOld: keyof typeof versionIds,
) {
  const id = (name: string) => `contacts-${intent}-${name}`
  const texts = `contacts.deviceIntents.errors.${tooOld}`
  const allEnds = {
    ...ends,
    'app-version-too-low': { id: versionIds[tooOld], preset: 'error', texts },
  } as const

  return ({
    jobState = { type: 'pending' },
    onClose,
  }: Omit<IntentViewProps<ContactsIntentJobState>, 'extraProps'>) => {
    const { t } = useTranslation()
    const close = { label: t('common.close'), onPress: onClose, testID: id('close') }
    switch (jobState.type) {
      case 'pending':
      case 'partial-result':
      case 'completed':
        return <IntentLoadingState title={t(pendingKeys[intent])} testID={id('pending')} />
      case 'awaiting-device-confirmation':
        return <ContinueOnDeviceState {...jobState} testID={id('continue-on-device')} />
      case 'device-rejected': {
        const { retry } = jobState
        return (
          <StatusContent
            preset="info"
            size="hug"
            testID={id('rejected')}
            title={t('deviceIntentExecutor.initialization.retryable.userRefused.title')}
            primaryCta={close}
            secondaryCta={
              retry && { label: t('common.retry'), onPress: retry, testID: id('retry') }
            }
          />
        )
      }
      default: {
        const end = allEnds[jobState.type]
        if (!end) {
          const name = intent.replaceAll('-', ' ')
          throw new Error(`Unhandled ${name} intent state: ${JSON.stringify(jobState)}`)
        }
        const isWrongDevice = end.id === 'wrong-device'
        const cancel = { ...close, label: t('common.cancel'), testID: id('wrong-device-cancel') }
        return (
          <StatusContent
            preset={end.preset}
            size="hug"
            testID={id(end.id)}
            title={t(`${end.texts}.title`)}
            description={t(`${end.texts}.description`)}
            primaryCta={isWrongDevice ? cancel : close}
          />
        )
      }
    }
  }
}
