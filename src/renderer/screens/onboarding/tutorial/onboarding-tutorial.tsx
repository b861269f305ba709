import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import { useWalletSyncDrawer } from '#renderer/screens/wallet-sync/flows/use-wallet-sync-drawer.ts'
import { useRestovaOnboardingStatus } from '#renderer/shell/restova/use-restova-onboarding-status.ts'
import { focusHeading } from '#renderer/shell/routes/focus-heading.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useFinishOnboarding } from '../container/use-finish-onboarding.ts'
import { DeviceNotice, findSurprise } from '../device/device-notice.tsx'
import { DeviceNow } from '../device/device-now.tsx'
import { OtherRoadNotice } from '../device/other-road-notice.tsx'
import { useFollowedDevice } from '../device/use-followed-device.ts'
import { openHelpDrawer } from '../drawers/open-help-drawer.ts'
import { OnboardingTopBar } from '../pieces/onboarding-top-bar.tsx'
import { OnboardingQuiz } from '../quiz/onboarding-quiz.tsx'
import {
  ExistingRecoveryPhrase,
  HideRecoveryPhrase,
  HowToGetStarted,
  ImportYourRecoveryPhrase,
  NewRecoveryPhrase,
  NewRecoveryPhraseHowTo,
  PinCode,
  PinCodeHowTo,
} from './screens/advice-screens.tsx'
import { EnableSync, SecureYourCrypto, WelcomeToWallet } from './screens/crypto-screens.tsx'
import { GenuineCheckScreen } from './screens/genuine-check-screen.tsx'
import { RestovaHowTo } from './screens/restova-how-to.tsx'
import { TutorialSplit } from './tutorial-content.tsx'
import { TutorialContext, type TutorialState, useTutorial } from './tutorial-context.ts'
import {
  findOtherRoad,
  screensWithPromise,
  screensWithTask,
  type TutorialScreenId,
} from './tutorial-flows.ts'
import { TutorialProgressBar } from './tutorial-progress-bar.tsx'
import { TutorialStepLayout } from './tutorial-step-layout.tsx'
import { useFirstAccount } from './use-first-account.ts'
import { useDeviceSteps, useTutorialWay } from './use-tutorial-way.ts'

const contents: Record<TutorialScreenId, () => ReactNode> = {
  howToGetStarted: HowToGetStarted,
  pinCode: PinCode,
  pinCodeHowTo: PinCodeHowTo,
  newRecoveryPhrase: NewRecoveryPhrase,
  newRecoveryPhraseHowTo: NewRecoveryPhraseHowTo,
  existingRecoveryPhrase: ExistingRecoveryPhrase,
  importYourRecoveryPhrase: ImportYourRecoveryPhrase,
  restovaHowTo: RestovaHowTo,
  hideRecoveryPhrase: HideRecoveryPhrase,
  quiz: Quiz,
  genuineCheck: GenuineCheckScreen,
  secureYourCrypto: SecureYourCrypto,
  welcome: WelcomeToWallet,
  enableSync: EnableSync,
}

type Props = {
  useCase: OnboardingUseCase
  deviceModelId: DeviceModelId
  onUseCaseChange(useCase: OnboardingUseCase): void
}

/** Guides through the set-up of a device without a touchscreen, and goes on as the device does. */
export function OnboardingTutorial({ useCase, deviceModelId, onUseCaseChange }: Props) {
  const way = useTutorialWay({ useCase, onUseCaseChange })
  useRestovaOnboardingStatus(useCase === 'restova' ? 'restova_seed' : undefined)
  const { screen } = way
  const [isPinPromised, setPinPromised] = useState(false)
  const [isPhrasePromised, setPhrasePromised] = useState(false)
  const [connectedDevice, setConnectedDevice] = useState<Device | null>(null)
  const [genuineId, setGenuineId] = useState<string | null>(null)
  const followed = useFollowedDevice({ isNeeded: screen === 'genuineCheck' || way.isDeviceDone })
  const { device, step } = followed
  // What is plugged in afterwards may be another device.
  const isGenuine = genuineId !== null && (!device || device.deviceId === genuineId)
  const surprise = way.isDeviceDone ? undefined : findSurprise({ ...followed, useCase })
  const otherRoad = surprise || way.isDeviceDone || !step ? undefined : findOtherRoad(useCase, step)
  const isOffTheWay = surprise !== undefined || otherRoad !== undefined
  const isPromiseOpen = !(screen === 'pinCode' ? isPinPromised : isPhrasePromised)
  useDeviceSteps(isOffTheWay || way.isDeviceDone ? undefined : step, step =>
    way.follow(step, { isHeld: isPromiseOpen && screensWithPromise.includes(screen) }),
  )
  const modelId = device?.modelId ?? deviceModelId

  const { recordOnboarding } = useFinishOnboarding()
  const record = useEffectEvent(() => recordOnboarding(connectedDevice ?? device))
  useEffect(() => {
    if (way.isDeviceDone) record()
  }, [way.isDeviceDone])

  const state: TutorialState = {
    flow: useCase,
    deviceModelId: modelId,
    seedConfiguration: seedConfigurations[useCase],
    userChosePinCodeHimself: isPinPromised,
    toggleUserChosePinCodeHimself: () => setPinPromised(!isPinPromised),
    userUnderstandConsequences: isPhrasePromised,
    toggleUserUnderstandConsequences: () => setPhrasePromised(!isPhrasePromised),
    connectedDevice,
    setConnectedDevice,
    isGenuine,
    onGenuineCheckPassed: () => setGenuineId(device?.deviceId ?? null),
    handleHelp: () => openHelpDrawer(screen),
    goOn: () => way.goOn(step),
  }
  const isDeviceShown = !way.isDeviceDone && !['quiz', 'genuineCheck'].includes(screen)
  const isCheckAwaited = screen === 'genuineCheck' && !isGenuine && !followed.isReady
  const Content = contents[screen]
  // The button that was pressed may have gone, or the device has gone on by itself.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of them brings another heading
  useEffect(focusHeading, [screen, isCheckAwaited, isOffTheWay])

  return (
    <TutorialContext value={state}>
      <div className="flex min-h-screen flex-col">
        <OnboardingTopBar leading={!way.isDeviceDone && <LeaveButton />} />
        <main className="mx-auto flex w-[1120px] max-w-full grow flex-col px-40 pt-16 pb-40">
          {isOffTheWay ? (
            <div className="my-auto">
              {surprise && (
                <DeviceNotice
                  surprise={surprise}
                  modelId={modelId}
                  onChangeUseCase={useCase => way.changeUseCase(useCase)}
                />
              )}
              {otherRoad && (
                <OtherRoadNotice
                  chosen={useCase}
                  taken={otherRoad}
                  onChangeUseCase={useCase => way.changeUseCase(useCase, step)}
                />
              )}
            </div>
          ) : (
            <Step way={way} isWaiting={way.isWaitingFor(step)}>
              {isDeviceShown || isCheckAwaited ? (
                <TutorialSplit
                  aside={
                    <DeviceNow
                      modelId={modelId}
                      isConnected={device !== null}
                      isLocked={followed.isLocked}
                      state={followed.state}
                      useCase={isCheckAwaited || screensWithTask.includes(screen) ? useCase : null}
                    />
                  }
                >
                  {isCheckAwaited ? <FinishOnDevice /> : <Content key={screen} />}
                </TutorialSplit>
              ) : (
                <Content key={screen} />
              )}
            </Step>
          )}
        </main>
      </div>
    </TutorialContext>
  )
}

const seedConfigurations: Record<OnboardingUseCase, string> = {
  'setup-device': 'new_seed',
  'recovery-phrase': 'restore_seed',
  restova: 'restore_restova',
  'connect-device': 'already_seeded',
}

type StepProps = {
  way: ReturnType<typeof useTutorialWay>
  /** The next move is the user's, on the device. */
  isWaiting: boolean
  children: ReactNode
}

/** The buttons that go with each screen. */
function Step({ way, isWaiting, children }: StepProps) {
  const { t } = useTranslation()
  const tutorial = useTutorial()
  const { openDrawer } = useWalletSyncDrawer()
  const { leaveOnboarding } = useFinishOnboarding()
  const goOn = way.isLast ? leaveOnboarding : tutorial.goOn
  const addFirstAccount = useFirstAccount(() => {
    if (way.screen === 'secureYourCrypto') goOn()
  })
  const root = 'onboarding.screens.tutorial.screens'

  const buttons: Partial<
    Record<TutorialScreenId, Partial<Parameters<typeof TutorialStepLayout>[0]>>
  > = {
    pinCode: { continueDisabled: !tutorial.userChosePinCodeHimself },
    newRecoveryPhrase: { continueDisabled: !tutorial.userUnderstandConsequences },
    existingRecoveryPhrase: { continueDisabled: !tutorial.userUnderstandConsequences },
    quiz: { hideContinue: true },
    genuineCheck: { hideContinue: !tutorial.isGenuine },
    secureYourCrypto: {
      handleBack: undefined,
      continueLabel: t(`${root}.secureYourCrypto.addAccount`),
      handleContinue: addFirstAccount,
      continueLabelSecondary: t('onboarding.later'),
      handleContinueSecondary: goOn,
    },
    welcome: { handleBack: undefined },
    enableSync: {
      handleBack: undefined,
      continueLabel: t(`${root}.enableSync.turnOn`),
      handleContinue: () => {
        openDrawer()
        goOn()
      },
      continueLabelSecondary: t('onboarding.later'),
      handleContinueSecondary: goOn,
    },
  }

  return (
    <TutorialStepLayout
      ProgressBar={
        <TutorialProgressBar
          steps={way.sections.map(key => ({ key, label: t(`onboarding.progress.${key}`) }))}
          currentIndex={way.sectionIndex}
        />
      }
      handleBack={way.goBack}
      handleContinue={goOn}
      hideContinue={isWaiting}
      waitingFor={
        isWaiting && (
          <span className="flex items-center gap-12 body-2 text-muted">
            <LoadingSpinner size={16} />
            {t('onboarding.goesOnByItself')}
          </span>
        )
      }
      {...buttons[way.screen]}
    >
      {children}
    </TutorialStepLayout>
  )
}

function FinishOnDevice() {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-12">
      <h1 className="heading-1-semi-bold text-balance">{t('onboarding.finishOnDevice.title')}</h1>
      <p className="body-1 text-muted">{t('onboarding.finishOnDevice.description')}</p>
    </div>
  )
}

function Quiz() {
  const { goOn } = useTutorial()
  // Whoever was wrong reads it all once more, and goes on from there.
  const explain = () => openHelpDrawer('quiz', goOn)
  return <OnboardingQuiz isOpen onWin={goOn} onLose={explain} onClose={goOn} />
}

/** The memory brings them back to where they were. */
function LeaveButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <ActionButton
      size="sm"
      appearance="no-background"
      className="-ms-16"
      onClick={() => navigate('/')}
    >
      {t('onboarding.finishLater')}
    </ActionButton>
  )
}
