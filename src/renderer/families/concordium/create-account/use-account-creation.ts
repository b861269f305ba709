import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readConfig } from '#coins/concordium/config.ts'
import {
  openAccount,
  proposeAccount,
  signProposal,
} from '#coins/concordium/onboarding/create-account.ts'
import type { AccountProposal } from '#coins/concordium/onboarding/credential.ts'
import {
  type IdentityAppSession,
  isLinkOver,
  leaveIdentityApp,
  pairIdentityApp,
} from '#coins/concordium/onboarding/identity-app.ts'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import { useWhenGone } from '#renderer/shell/modals/use-when-gone.ts'

export type CreationStep =
  /** The identity app takes the link. */
  | { id: 'pair'; uri?: string }
  /** The user says there which identity the account is for. */
  | { id: 'confirm' }
  | { id: 'sign'; proposal: AccountProposal; isAsking?: boolean }
  | { id: 'open'; proposal: AccountProposal; signature: string }

/** From the identity app to an account on the chain. */
export function useAccountCreation(account: Account, onOpened: (account: Account) => void) {
  const [step, setStep] = useState<CreationStep>({ id: 'pair' })
  const [error, setError] = useState<Error>()
  const session = useRef<IdentityAppSession>(undefined)
  const isGone = useRef(false)
  useWhenGone(() => {
    isGone.current = true
    void leaveIdentityApp()
  })

  async function attempt(job: () => Promise<void>): Promise<void> {
    setError(undefined)
    try {
      await job()
    } catch (thrown) {
      if (isGone.current) return
      log('concordium-onboarding', 'no account was created', toError(thrown))
      setError(toError(thrown))
    }
  }

  async function pair(): Promise<void> {
    setStep({ id: 'pair' })
    const { uri, approval } = await pairIdentityApp(readConfig(account.currency.id).networkType)
    setStep({ id: 'pair', uri })
    try {
      session.current = await approval()
    } catch (error) {
      // Many have to install the app first.
      if (isLinkOver(error) && !isGone.current) return pair()
      throw error
    }
    await confirm(session.current)
  }

  async function confirm(session: IdentityAppSession): Promise<void> {
    setStep({ id: 'confirm' })
    setStep({ id: 'sign', proposal: await proposeAccount(session, account) })
  }

  async function open(proposal: AccountProposal, signature: string): Promise<void> {
    setStep({ id: 'open', proposal, signature })
    const opened = await openAccount(account, proposal, signature)
    if (!isGone.current) onOpened(opened)
  }

  const start = useEffectEvent(() => attempt(pair))
  const isStarted = useRef(false)
  useEffect(() => {
    // Once, though development draws everything twice: each pairing has a link of its own.
    if (isStarted.current) return
    isStarted.current = true
    void start()
  }, [])

  return {
    step,
    error,

    sign(deviceId: string): void {
      if (step.id !== 'sign') return
      const { proposal } = step
      setStep({ ...step, isAsking: true })
      void attempt(async () => open(proposal, await signProposal(account, proposal, deviceId)))
    },

    retry: () =>
      attempt(async () => {
        if (step.id === 'sign') return setStep({ id: 'sign', proposal: step.proposal })
        // What the chain has refused once it refuses again: the identity app has to make another one.
        const isRefused = isErrorNamed(error, 'TalisoAPI4xx', 'TransactionExpired')
        if (step.id === 'open' && !isRefused) return open(step.proposal, step.signature)
        return session.current?.isOpen() ? confirm(session.current) : pair()
      }),
  }
}
