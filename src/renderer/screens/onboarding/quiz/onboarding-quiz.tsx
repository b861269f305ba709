import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  CheckmarkCircle,
  Desktop,
  Information,
  Lock,
  Note,
  Trophy,
} from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Illustration } from '../pieces/illustration.tsx'

type QuizStep = {
  title: string
  Illustration: ReactNode
  CorrectAnswerIllustration: ReactNode
  IncorrectAnswerIllustration: ReactNode
  choices: { label: string; correct: boolean }[]
  correctAnswerTitle: string
  incorrectAnswerTitle: string
  correctAnswerExplanation: string
  incorrectAnswerExplanation: string
}

const questions = [
  { icon: Note, correct: '2' },
  { icon: Desktop, correct: '2' },
  { icon: Lock, correct: '1' },
]

type Props = {
  isOpen: boolean
  /** Every answer was right. */
  onWin(): void
  onLose(): void
  onClose?(): void
}

/** Three questions, so that nobody learns by a loss what the recovery phrase is. */
export function OnboardingQuiz(props: Props) {
  const { t } = useTranslation()
  if (!props.isOpen) return null
  return (
    <section aria-label={t('onboarding.quizz.heading')} className="flex grow flex-col gap-16">
      <h2 className="body-2-semi-bold text-muted">{t('onboarding.quizz.heading')}</h2>
      <RunningQuiz {...props} steps={getSteps(t)} />
    </section>
  )
}

function RunningQuiz({ steps, onWin, onLose, onClose }: Props & { steps: QuizStep[] }) {
  const { t } = useTranslation()
  /** Whether each answer so far was right. */
  const [answers, setAnswers] = useState<boolean[]>()
  const [isResultShown, setResultShown] = useState(false)
  if (!answers) return <QuizStartScreen onStart={() => setAnswers([])} onClose={onClose} />

  const index = isResultShown ? answers.length - 1 : answers.length
  const step = steps[index]
  if (!step) return null

  function answer(correct: boolean) {
    setAnswers([...(answers ?? []), correct])
    setResultShown(true)
  }
  function goOn() {
    if (index < steps.length - 1) return setResultShown(false)
    if (answers?.every(Boolean)) onWin()
    else onLose()
  }

  if (!isResultShown) {
    return (
      <Panel picture={step.Illustration} title={step.title}>
        <div className="flex flex-col gap-8">
          {step.choices.map(({ label, correct }) => (
            <button
              key={label}
              type="button"
              className="w-full cursor-pointer rounded-sm border border-muted p-16 text-start body-1 outline-focus transition-colors hover:bg-base-transparent-hover focus-visible:outline-2"
              onClick={() => answer(correct)}
            >
              {label}
            </button>
          ))}
        </div>
      </Panel>
    )
  }
  const isCorrect = answers[index]
  return (
    <Panel
      picture={isCorrect ? step.CorrectAnswerIllustration : step.IncorrectAnswerIllustration}
      title={isCorrect ? step.correctAnswerTitle : step.incorrectAnswerTitle}
    >
      <p className="body-1 text-muted">
        {isCorrect ? step.correctAnswerExplanation : step.incorrectAnswerExplanation}
      </p>
      <ActionButton className="self-start" onClick={goOn}>
        {t(index < steps.length - 1 ? 'onboarding.quizz.buttons.next' : 'common.continue')}
      </ActionButton>
    </Panel>
  )
}

type StartProps = { onStart(): void; onClose?: (() => void) | undefined }

export function QuizStartScreen({ onStart, onClose }: StartProps) {
  const { t } = useTranslation()
  return (
    <div className="flex grow flex-col items-center justify-center gap-24 rounded-lg bg-accent p-40 text-center text-on-accent">
      <Spot icon={Trophy} size={72} className="bg-base text-base" />
      <h1 className="heading-2-semi-bold text-balance">{t('onboarding.quizz.title')}</h1>
      <p className="w-400 max-w-full body-1">{t('onboarding.quizz.descr')}</p>
      <div className="flex gap-8">
        <ActionButton appearance="gray" icon={Trophy} onClick={onStart}>
          {t('onboarding.quizz.buttons.start')}
        </ActionButton>
        {onClose && (
          <ActionButton appearance="transparent" className="text-on-accent" onClick={onClose}>
            {t('onboarding.quizz.buttons.skip')}
          </ActionButton>
        )}
      </div>
    </div>
  )
}

type PanelProps = { picture: ReactNode; title: string; children: ReactNode }

const Panel = ({ picture, title, children }: PanelProps) => (
  <div aria-live="polite" className="flex grow items-center gap-40">
    <div className="flex min-w-0 flex-1 flex-col gap-24">
      <h1 className="heading-2-semi-bold text-balance">{title}</h1>
      {children}
    </div>
    {picture}
  </div>
)

function getSteps(t: (key: string) => string): QuizStep[] {
  return questions.map(({ icon, correct }, index) => {
    const text = (key: string) => t(`onboarding.quizz.questions.${index + 1}.${key}`)
    return {
      title: text('text'),
      Illustration: <Illustration icon={icon} />,
      CorrectAnswerIllustration: <Illustration icon={CheckmarkCircle} tone="success" />,
      IncorrectAnswerIllustration: <Illustration icon={Information} tone="error" />,
      choices: ['1', '2'].map(number => ({
        label: text(`answers.${number}`),
        correct: number === correct,
      })),
      correctAnswerTitle: text('results.success.title'),
      incorrectAnswerTitle: text('results.fail.title'),
      correctAnswerExplanation: text('results.success.text'),
      incorrectAnswerExplanation: text('results.fail.text'),
    }
  })
}
