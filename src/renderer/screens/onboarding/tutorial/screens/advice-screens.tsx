import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  Clock,
  Coffee,
  EyeOff,
  PelloFolded,
  PenEdit,
  Question,
} from '#design/norva/icons/icon-set.tsx'
import {
  DeviceBackspaceGlyph,
  DeviceCheckGlyph,
  IllustratedRow,
  TutorialCheckbox,
  TutorialColumn,
  TutorialParagraph,
  TutorialTitle,
} from '../tutorial-content.tsx'
import { useTutorial } from '../tutorial-context.ts'

const root = 'onboarding.screens.tutorial.screens'

/** The texts below the screen's own name, or another's. */
function useTexts(screen: string) {
  const { t } = useTranslation()
  return (key: string) => t(`${root}.${screen}.${key}`)
}

export function HowToGetStarted() {
  const text = useTexts('howToGetStarted')
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      <IllustratedRow icon={Clock} text={text('rules.1')} />
      <IllustratedRow icon={PenEdit} text={text('rules.2')} />
      <IllustratedRow icon={Coffee} text={text('rules.3')} />
    </TutorialColumn>
  )
}

export function PinCode() {
  const text = useTexts('pinCode')
  const { userChosePinCodeHimself, toggleUserChosePinCodeHimself } = useTutorial()
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      <TutorialParagraph>{text('paragraph')}</TutorialParagraph>
      <TutorialCheckbox checked={userChosePinCodeHimself} onToggle={toggleUserChosePinCodeHimself}>
        {text('disclaimer')}
      </TutorialCheckbox>
      <HelpButton>{text('help')}</HelpButton>
    </TutorialColumn>
  )
}

export function PinCodeHowTo() {
  const text = useTexts('pinCodeHowTo')
  const title = useTexts('pinCode')('title')
  return (
    <TutorialColumn>
      <TutorialTitle>{title}</TutorialTitle>
      <IllustratedRow
        bullet="1"
        text={text('setUp.title')}
        subText={<TextWithKeys i18nKey={`${root}.pinCodeHowTo.setUp.descr`} />}
      />
      <IllustratedRow bullet="2" text={text('confirm.title')} subText={text('confirm.descr')} />
    </TutorialColumn>
  )
}

export function NewRecoveryPhrase() {
  return <RecoveryPhraseAdvice screen="newRecoveryPhrase" />
}

export function ExistingRecoveryPhrase() {
  return <RecoveryPhraseAdvice screen="existingRecoveryPhrase" />
}

function RecoveryPhraseAdvice({ screen }: { screen: string }) {
  const text = useTexts(screen)
  const { userUnderstandConsequences, toggleUserUnderstandConsequences } = useTutorial()
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      <TutorialParagraph>{text('paragraph1')}</TutorialParagraph>
      <TutorialParagraph>{text('paragraph2')}</TutorialParagraph>
      <TutorialCheckbox
        checked={userUnderstandConsequences}
        onToggle={toggleUserUnderstandConsequences}
      >
        {text('disclaimer')}
      </TutorialCheckbox>
      <HelpButton>{text('help')}</HelpButton>
    </TutorialColumn>
  )
}

export function NewRecoveryPhraseHowTo() {
  const text = useTexts('newRecoveryPhraseHowTo')
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      {['1', '2'].map(step => (
        <IllustratedRow
          key={step}
          bullet={step}
          text={text(`${step}.title`)}
          subText={text(`${step}.descr`)}
        />
      ))}
    </TutorialColumn>
  )
}

export function ImportYourRecoveryPhrase() {
  const text = useTexts('importYourRecoveryPhrase')
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      <TutorialParagraph>{text('paragraph1')}</TutorialParagraph>
      <TutorialParagraph>{text('paragraph2')}</TutorialParagraph>
    </TutorialColumn>
  )
}

export function HideRecoveryPhrase() {
  const text = useTexts('hideRecoveryPhrase')
  return (
    <TutorialColumn>
      <TutorialTitle>{text('title')}</TutorialTitle>
      <TutorialParagraph>{text('paragraph')}</TutorialParagraph>
      <IllustratedRow icon={PelloFolded} text={text('keepItOffline')} />
      <IllustratedRow icon={EyeOff} text={text('neverShowToAnyone')} />
      <HelpButton>{text('buttons.learn')}</HelpButton>
    </TutorialColumn>
  )
}

function HelpButton({ children }: { children: ReactNode }) {
  const { handleHelp } = useTutorial()
  return (
    <ActionButton
      size="sm"
      appearance="gray"
      icon={Question}
      className="flex-row-reverse"
      onClick={handleHelp}
    >
      {children}
    </ActionButton>
  )
}

/** Keys of the device stand in the text as they look there. */
export const TextWithKeys = ({ i18nKey }: { i18nKey: string }) => (
  <Trans
    i18nKey={i18nKey}
    components={{ check: <DeviceCheckGlyph />, backspace: <DeviceBackspaceGlyph /> }}
  />
)
