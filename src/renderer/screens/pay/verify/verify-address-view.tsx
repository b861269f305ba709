import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Check, ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { SpotNumber } from '#design/norva/surfaces/tiles/spot-number.tsx'
import { DeviceAtWork } from '#renderer/screens/device-intents/connection/ensure-app-ready-state-view.tsx'
import { IntentLoadingState } from '#renderer/screens/device-intents/executor/device-prompts.tsx'
import type { IntentViewProps } from '#renderer/screens/device-intents/executor/executor-request.ts'
import { FamilyAddressNotice } from '#renderer/screens/receive/account/family-receive-warning.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import type { VerifyAddressJobState } from './verify-address-job.ts'

const texts = 'payTab.request.verifyAddress'
const testId = 'pay-card-verify-address'

type Props = IntentViewProps<VerifyAddressJobState, { account: Account }>

/** The screens of the check that runs on the device. */
export function VerifyAddressIntentView({ jobState, extraProps, onClose }: Props) {
  const { t } = useTranslation()
  const { account } = extraProps
  const close = {
    label: t(`${texts}.device.closeCta`),
    onPress: onClose,
    testID: `${testId}-close-cta`,
  }
  if (!jobState) return <IntentLoadingState title={t(`${texts}.device.loading`)} />
  switch (jobState.type) {
    case 'verifying':
      return isKeyOnly(account) ? <KeyCheck account={account} /> : <Comparison account={account} />
    case 'verified':
      return (
        <StatusContent
          preset="spot"
          spotProps={{ icon: Check, appearance: 'success' }}
          size="hug"
          backgroundTone="success"
          testID={`${testId}-verified`}
          {...(isKeyOnly(account)
            ? { title: t('currentAddress.messageIfKeyVerified') }
            : {
                title: t(`${texts}.successTitle`),
                description: t(`${texts}.successDescription`),
              })}
          primaryCta={{
            label: t(`${texts}.gotItCta`),
            onPress: onClose,
            testID: `${testId}-got-it-cta`,
          }}
        />
      )
    case 'cancelled':
      return (
        <StatusContent
          preset="info"
          size="hug"
          testID={`${testId}-cancelled`}
          title={t(`${texts}.device.cancelledTitle`)}
          description={t(`${texts}.device.cancelledDescription`)}
          primaryCta={{
            label: t(`${texts}.device.retryCta`),
            onPress: jobState.retry,
            testID: `${testId}-retry-cta`,
          }}
          secondaryCta={close}
        />
      )
    default:
      return (
        <StatusContent
          preset="error"
          size="hug"
          testID={`${testId}-${jobState.type}`}
          title={t(`${texts}.device.${jobState.type}Title`)}
          description={t(`${texts}.device.${jobState.type}Description`)}
          primaryCta={close}
        />
      )
  }
}

const findFamily = (account: Account) => getFamilyUiModule(getFamilyOfAccount(account))

/** Then the device has no address to compare with. */
export const isKeyOnly = (account: Account) => findFamily(account)?.isAddressFromNetwork ?? false

/** Where the device shows its key, the family says what to do with it. */
function KeyCheck({ account }: { account: Account }) {
  const { t } = useTranslation()
  const ShownKey = findFamily(account)?.StepReceiveFundsDeviceAnimation
  return (
    <DeviceAtWork>
      {ShownKey ? (
        <ShownKey account={account} />
      ) : (
        <IntentLoadingState title={t(`${texts}.device.loading`)} />
      )}
    </DeviceAtWork>
  )
}

const steps = ['nextStepKeepDisplayed', 'nextStepPaste', 'nextStepCheckMatch']

/** While the device waits for an answer, the only way on is to give it. */
function Comparison({ account }: { account: Account }) {
  const { t } = useTranslation()
  return (
    <DeviceAtWork>
      <StatusContent
        preset="spot"
        spotProps={{ icon: ShieldCheck, size: 56 }}
        size="hug"
        backgroundTone="info"
        testID={`${testId}-next-steps`}
        title={t(`${texts}.compareTitle`)}
        content={
          <div className="flex flex-col gap-16 rounded-lg bg-surface p-16 text-start">
            <WholeAddress address={account.freshAddress} data-testid={`${testId}-address`} />
            <FamilyAddressNotice account={account} />
            <p className="body-3 text-muted">{t(`${texts}.nextStepsLabel`)}</p>
            <ol className="flex flex-col gap-12">
              {steps.map((step, index) => (
                <li key={step} className="flex items-center gap-12 body-2">
                  <SpotNumber value={index + 1} size={32} />
                  {t(`${texts}.${step}`)}
                </li>
              ))}
            </ol>
          </div>
        }
      />
    </DeviceAtWork>
  )
}
