import { useState } from 'react'
import { ActionButton } from '../../norva/controls/action-button.tsx'
import { HorizontalScroller } from './horizontal-scroller.tsx'
import { LottieLoaderBackground } from './lottie-loader-background.tsx'
import { PageHeader } from './page-header.tsx'
import { SteppedDialog } from './stepped-dialog.tsx'

export const PageHeaders = () => (
  <div className="flex flex-col gap-16">
    <PageHeader title="Accounts" />
    <PageHeader
      title="Savings"
      extra="Bitcoin"
      onBack={() => {}}
      trailing={<ActionButton size="sm">Send</ActionButton>}
    />
  </div>
)

export function Scrollers() {
  const [count, setCount] = useState(12)
  return (
    <div className="flex w-560 flex-col gap-16">
      <HorizontalScroller data-testid="scroller">
        <div className="flex w-fit gap-8">
          {Array.from({ length: count }, (_, index) => (
            <div key={index.toString()} className="h-80 w-128 rounded-md bg-muted p-12 body-2">
              {index + 1}
            </div>
          ))}
        </div>
      </HorizontalScroller>
      <ActionButton size="sm" appearance="gray" onClick={() => setCount(count === 12 ? 3 : 12)}>
        Fewer or more
      </ActionButton>
    </div>
  )
}

export function SteppedDialogs() {
  const [step, setStep] = useState<'choose' | 'confirm'>()
  const [closings, setClosings] = useState(0)
  const next = (
    <ActionButton isFull onClick={() => setStep('confirm')}>
      Continue
    </ActionButton>
  )
  return (
    <>
      <ActionButton appearance="gray" size="sm" onClick={() => setStep('choose')}>
        Closed {closings} times
      </ActionButton>
      <SteppedDialog
        isOpen={step !== undefined}
        currentStep={step ?? 'choose'}
        height="fixed"
        onBack={() => setStep('choose')}
        onClose={() => {
          setClosings(count => count + 1)
          // The owner takes its time.
          setTimeout(() => setStep(undefined), 100)
        }}
        defaultOptions={{
          dialogHeaderProps: { title: 'Choose an account' },
          dialogFooter: next,
          dialogFooterClassName: 'bg-linear-to-t from-canvas-sheet to-canvas-sheet-transparent',
        }}
        screens={{
          choose: {
            content: Array.from({ length: 20 }, (_, index) => (
              <p key={index.toString()} className="py-12">
                Account {index + 1}
              </p>
            )),
          },
          confirm: {
            content: <p>All is ready.</p>,
            options: {
              hasBackButton: true,
              dialogHeaderProps: { title: 'Confirm' },
              dialogFooter: undefined,
            },
          },
        }}
      />
    </>
  )
}

export const LoaderBackground = () => (
  <div className="relative isolate h-400 w-560">
    <LottieLoaderBackground />
    <p className="p-24">The page is at work.</p>
  </div>
)
