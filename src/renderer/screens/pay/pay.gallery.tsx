import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { CryptoIconStack } from '#design/norva/media/crypto-icon-stack.tsx'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { ExecutorHeader } from '#renderer/screens/device-intents/executor/executor-header.tsx'
import { BankTransferIntroDialog } from './deposit/bank-transfer-intro-dialog.tsx'
import { ActionTiles } from './page/action-tiles.tsx'
import { DottedQrCode } from './request/dotted-qr-code.tsx'
import type { VerifyAddressJobState } from './verify/verify-address-job.ts'
import { VerifyAddressIntentView } from './verify/verify-address-view.tsx'

const ignore = () => {}
const account = makeTestAccount('0x9858EfFD232B4033E47d90003D41EC34EcaEda94')

const ends: (VerifyAddressJobState | undefined)[] = [
  undefined,
  { type: 'verifying' },
  { type: 'verified' },
  { type: 'cancelled', retry: ignore },
  { type: 'mismatch' },
  { type: 'unsupported' },
]

export const AddressCheck = () => (
  <div className="flex flex-wrap gap-24">
    {ends.map(jobState => (
      <div
        key={jobState?.type ?? 'start'}
        className="relative isolate w-400 overflow-hidden rounded-2xl bg-canvas-sheet p-24"
      >
        <DialogStatusBackgroundProvider>
          <ExecutorHeader onClose={ignore}>
            <VerifyAddressIntentView
              jobState={jobState}
              extraProps={{ account }}
              onClose={ignore}
            />
          </ExecutorHeader>
        </DialogStatusBackgroundProvider>
      </div>
    ))}
  </div>
)

export const Actions = () => (
  <div className="flex flex-col gap-24">
    <ActionTiles deposit={ignore} request={ignore} pay={ignore} isBalanceKnown />
    <ActionTiles deposit={ignore} request={ignore} pay={undefined} isBalanceKnown />
    <ActionTiles deposit={ignore} request={ignore} pay={undefined} isBalanceKnown={false} />
  </div>
)

export const Pieces = () => (
  <div className="flex items-center gap-24">
    <DottedQrCode value={account.freshAddress} />
    <CryptoIconStack
      size={24}
      items={['bitcoin', 'ethereum', 'solana', 'ripple', 'polygon'].map(id => ({
        talisoId: id,
        ticker: id,
      }))}
    />
  </div>
)

/** It is offered once there is a page for bank transfers. */
export const BankTransfer = () => (
  <BankTransferIntroDialog isOpen logIn={ignore} createAccount={ignore} onClose={ignore} />
)
