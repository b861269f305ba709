import { useMemo } from 'react'
import { firstValueFrom, from } from 'rxjs'
import { z } from 'zod'
import { perpsSigningHandlers } from '#coins/evm/device-app/perps/perps-signing-handlers.ts'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { prepareMessageToSign } from '#core/transactions/message-to-sign.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import { listChosenAccounts } from '#renderer/screens/platform/manifests/discover.slice.ts'
import {
  describeAsker,
  openModalForApp,
} from '#renderer/screens/platform/questions/open-for-app.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { type AppAccount, accountsOfApp } from '#wallet-api/handlers/app-accounts.ts'
import type { WalletApiRequestHandlers } from '#wallet-api/server/wallet-api-server.ts'
import { createPendingRequestTracker } from '#wallet-api/signing/pending-requests.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import type { AskUser } from '#wallet-api/types/ui-hooks.ts'
import {
  closePerpsDeposit,
  openPerpsDeposit,
  type PerpsDeposit,
} from './deposit/perps-deposit-dialog.tsx'
import { runDeposit, type SentDeposit } from './deposit/run-deposit.ts'
import { PERPS_PROVIDER, type PerpsWithdrawQuote, toTypedData } from './perps-quotes.ts'
import { openPerpsTransactionSigned } from './perps-transaction-signed-dialog.tsx'
import { closePerpsSign, openPerpsSign } from './sign/perps-sign-dialog.tsx'
import { closePerpsWithdraw, openPerpsWithdraw } from './withdraw/perps-withdraw-dialog.tsx'

const depositSchema = z.object({ accountId: z.string() })
const withdrawSchema = z.object({
  accountId: z.string(),
  /** What the exchange can pay out, in whole units. */
  maxAmount: z.string().regex(/^\d{1,20}(\.\d{1,18})?$/),
})

type SignedWithdrawal = { swapId: string; quoteId: string | undefined; signature: string }

/** What the app of the perpetual exchange may ask beside all others. */
export function usePerpsHandlers(manifest: KovaAppManifest): WalletApiRequestHandlers {
  const store = useAppStore()
  return useMemo(() => createPerpsHandlers(store, manifest), [store, manifest])
}

function createPerpsHandlers(store: AppStore, manifest: KovaAppManifest): WalletApiRequestHandlers {
  const listAccounts = () =>
    accountsOfApp(manifest, listChosenAccounts(store.getState(), manifest.id))
  /** The one whose address the trading account has. */
  const findOwner = (id: string) => {
    const owner = resolveWalletApiAccountId(listAccounts(), id)
    if (!owner) throw new Error(`accountId ${id} unknown`)
    return owner
  }
  return {
    'custom.perps.deposit'({ params }, { config }) {
      const owner = findOwner(depositSchema.parse(params).accountId)
      return config.page.ask(createDepositQuestion(store), { owner })
    },
    'custom.perps.withdraw'({ params }, { config }) {
      const { accountId, maxAmount } = withdrawSchema.parse(params)
      return config.page.ask(createWithdrawQuestion(store), {
        owner: findOwner(accountId),
        maxAmount: new BigNumber(maxAmount),
      })
    },
    'custom.perps.signActions': (request, { config }) =>
      config.page.askForDevice(signActions, {
        request,
        accounts: [...new Set(listAccounts().map(({ mainAccount }) => mainAccount))],
      }),
  }
}

function createDepositQuestion(store: AppStore): AskUser<{ owner: AppAccount }, SentDeposit> {
  return ({ owner, manifest, signal, onSuccess, onError }) => {
    const request = trackRequest<PerpsDeposit>(signal, closePerpsDeposit)
    openPerpsDeposit({
      asker: describeAsker(manifest),
      receiverAccount: owner.account,
      onReview: request.settle,
      onCancel: request.cancel,
    })
    const run = async () => {
      const deposit = await request.answer
      const sent = await runDeposit(store, { manifest, signal }, deposit, owner.account)
      openPerpsTransactionSigned({
        receiveCurrencyTicker: getAccountCurrency(owner.account).ticker,
        swapId: sent.swapId,
        provider: PERPS_PROVIDER,
      })
      return sent
    }
    run().then(onSuccess, onError)
  }
}

type Withdrawal = { owner: AppAccount; maxAmount: BigNumber }

/** The app hands the signature to the exchange, which pays out. */
function createWithdrawQuestion(store: AppStore): AskUser<Withdrawal, SignedWithdrawal> {
  return ({ owner, maxAmount, manifest, signal, onSuccess, onError }) => {
    const request = trackRequest<PerpsWithdrawQuote>(signal, closePerpsWithdraw)
    openPerpsWithdraw({
      asker: describeAsker(manifest),
      sourceAccount: owner.account,
      maxAmount,
      onReview: request.settle,
      onCancel: request.cancel,
    })
    const run = async () => {
      const { payload, quoteId, expiry } = await request.answer
      if (!payload || expiry < Date.now()) throw new Error('The quote has expired')
      const account = owner.mainAccount
      const message = await prepareMessageToSign(account, toTypedData(payload))
      const signature = await new Promise<string>((resolve, reject) =>
        openModalForApp(store, { manifest, signal }, 'MODAL_SIGN_MESSAGE', {
          account,
          message,
          onConfirmationHandler: resolve,
          onFailHandler: reject,
          onClose: () => reject(new Error('Signature interrupted by user')),
        }),
      )
      return { swapId: payload.swapId, quoteId, signature }
    }
    run().then(onSuccess, onError)
  }
}

type ActionsToSign = {
  request: { params?: unknown }
  accounts: Parameters<typeof perpsSigningHandlers>[0]['accounts']
}

const signActions: AskUser<ActionsToSign, unknown> = question => {
  const { request, accounts, manifest, signal, onSuccess, onError } = question
  const handlers = perpsSigningHandlers({
    accounts,
    signOnDevice: (appName, job) =>
      new Promise((resolve, reject) => {
        signal.addEventListener('abort', closePerpsSign, { once: true })
        openPerpsSign({
          asker: describeAsker(manifest),
          appName,
          signFactory: ({ deviceId, deviceName: matchDeviceByName }) =>
            firstValueFrom(
              withDevice(deviceId, { matchDeviceByName })(transport => from(job(transport))),
            ),
          onSuccess: signatures => resolve(signatures as Awaited<ReturnType<typeof job>>),
          onError: reject,
          onCancel: () => reject(new Error('Canceled by user')),
        })
      }),
  })
  handlers['custom.perps.signActions']?.(request).then(onSuccess, onError)
}

/** One form is open at a time, and closes with the app. */
function trackRequest<Value extends object>(signal: AbortSignal, close: () => void) {
  const tracker = createPendingRequestTracker<Value>()
  const answer = tracker.begin()
  const end = () => {
    tracker.cancel()
    close()
  }
  signal.addEventListener('abort', end, { once: true })
  return {
    answer,
    cancel: () => tracker.cancel(),
    settle(value: Value) {
      signal.removeEventListener('abort', end)
      close()
      const id = tracker.getId()
      if (id) tracker.settle(id, value)
    },
  }
}
