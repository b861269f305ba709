import { useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import {
  endCardSession,
  openCardSession,
  selectCardSession,
} from '#packages/pay/card-api/card-session.slice.ts'
import { sampleCardTokens } from '#packages/pay/card-api/samples/sample-session.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { describeFailure, ErrorText, isMocking, Section } from './blocks.tsx'

export function CardSessionSection() {
  const dispatch = useAppDispatch()
  const { tokens } = useAppSelector(selectCardSession)
  const [isBusy, setBusy] = useState(false)
  const [lastResult, setLastResult] = useState<{ failed: boolean; message: string }>()

  function change(action: ReturnType<typeof openCardSession | typeof endCardSession>) {
    dispatch(cardApi.util.resetApiState()) // it knows somebody else
    dispatch(action)
    setLastResult(undefined)
  }
  async function fetchUser() {
    setBusy(true)
    const { getCardUser } = cardApi.endpoints
    const { data, error } = await dispatch(
      getCardUser.initiate(undefined, { forceRefetch: true, subscribe: false }),
    )
    setLastResult({
      failed: Boolean(error),
      message: error ? describeFailure(error) : JSON.stringify(data),
    })
    setBusy(false)
  }

  return (
    <Section title="Card session">
      <span className="flex items-center gap-8">
        {tokens ? (
          <>
            <Tag size="sm" appearance="success" label="Signed in" />
            access {previewToken(tokens.accessToken)}
          </>
        ) : (
          <Tag size="sm" appearance="gray" label="No session" />
        )}
      </span>
      <div className="flex flex-wrap gap-8">
        <ActionButton
          size="sm"
          appearance="accent"
          disabled={isBusy || !isMocking() || tokens !== null}
          onClick={() => change(openCardSession(sampleCardTokens))}
        >
          Sign in with a mock session
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="gray"
          disabled={isBusy || tokens === null}
          onClick={() => change(endCardSession())}
        >
          Sign out current session
        </ActionButton>
        <ActionButton size="sm" appearance="gray" disabled={isBusy} onClick={fetchUser}>
          {isMocking() ? '[mock] Get user' : 'Get user'}
        </ActionButton>
      </div>
      {!isMocking() && (
        <span className="text-muted">
          Start the app with ENABLE_REQUEST_MOCKING=true to sign in without the provider.
        </span>
      )}
      {lastResult?.failed && <ErrorText error={lastResult.message} />}
      {lastResult && !lastResult.failed && (
        <span className="wrap-anywhere text-muted">{lastResult.message}</span>
      )}
    </Section>
  )
}

/** Never the whole token. */
export const previewToken = (token: string) =>
  `${token.slice(0, Math.min(9, Math.max(0, token.length - 1)))}…`
