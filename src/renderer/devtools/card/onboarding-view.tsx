import { tryPausedServices } from '#core/network/service-pauses.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Switch } from '#design/norva/controls/switch.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import type { CardStepId } from '#packages/pay/flow-pay-card/card-steps.ts'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { resetMockState, setMockStateValue } from '#renderer/devtools/request-mocking/card-state.ts'
import { hasNoCard } from '#renderer/screens/card-pieces/session/use-card-status.ts'
import { useCardLinkedWallets } from '#renderer/screens/pay/card/assets/use-card-wallets.ts'
import { useCardOnboardingSteps } from '#renderer/screens/pay/card/steps/use-card-onboarding-steps.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { describeFailure, ErrorText, isMocking, RefreshButton, Section } from './blocks.tsx'

/** The answer from which each step is read. Nothing answers the first purchase. */
const mockKeys: Partial<Record<CardStepId, Parameters<typeof setMockStateValue>[0]>> = {
  'create-account': 'accountVerified',
  'choose-card-type': 'hasCard',
  'top-up-card': 'walletFunded',
}

export function OnboardingView() {
  const dispatch = useAppDispatch()
  const funds = useCardLinkedWallets()
  const { steps, user, isKnown } = useCardOnboardingSteps(funds)
  const userQuery = cardApi.useGetCardUserQuery()
  const cardQuery = cardApi.useGetCardStatusQuery()
  const doneCount = steps.filter(({ isDone }) => isDone).length
  const error = userQuery.error ?? (hasNoCard(cardQuery) ? undefined : cardQuery.error)

  /** The last good answer would outlive a failure. */
  function refresh() {
    tryPausedServices()
    dispatch(cardApi.util.resetApiState())
  }

  return (
    <>
      <RefreshButton
        isFetching={userQuery.isFetching || cardQuery.isFetching || funds.isFetching}
        onClick={refresh}
      />
      <Section title="Card onboarding">
        <progress aria-label="Steps done" value={doneCount} max={steps.length} />
        {error && <ErrorText error={describeFailure(error)} />}
        {steps.map(({ id, isDone }) => {
          const key = mockKeys[id]
          return (
            <div key={id} className="flex items-center gap-8 border-t border-muted pt-8">
              <span className={isDone ? 'text-success' : 'text-muted'}>
                {isDone ? 'done' : 'open'}
              </span>
              {id}
              {key && (
                <Switch
                  className="ms-auto"
                  aria-label={id}
                  disabled={!isMocking()}
                  selected={isDone}
                  onChange={isOn => {
                    setMockStateValue(key, isOn)
                    refresh()
                  }}
                />
              )}
            </div>
          )
        })}
      </Section>
      <Section title="Mocked answers">
        {isMocking() ? (
          <>
            A step is set by mocking the endpoint it is read from, so the answer holds until it is
            cleared. The purchase step has no toggle: nothing answers it yet.
            <ActionButton
              size="sm"
              appearance="gray"
              className="self-start"
              onClick={() => {
                resetMockState()
                refresh()
              }}
            >
              Use the real answers
            </ActionButton>
          </>
        ) : (
          <span className="text-warning">
            Request mocking is off, so the endpoint steps cannot be set. Restart the app with
            ENABLE_REQUEST_MOCKING set to "true".
          </span>
        )}
      </Section>
      <Section title="Derived response">
        <RawValue title={isKnown ? 'complete' : 'incomplete'} value={{ user, steps }} />
      </Section>
    </>
  )
}
