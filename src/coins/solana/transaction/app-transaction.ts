import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { encodeTokenAccountId } from '#core/accounts/account-id.ts'
import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import { type SolanaTransaction, textMemoPatch } from '../transaction.ts'
import { solanaTransactionIntents as intents } from './transaction-intents.ts'

type UiState = {
  subAccountId?: string
  memo?: string
  delegate?: { voteAccAddress: string }
  stakeAccAddr?: string
  voteAccAddr?: string
  tokenId?: string
}

/** What embedded apps ask the wallet to sign. */
type AppTransaction = {
  amount: BigNumber
  recipient: string
  model: { kind: string; uiState?: UiState }
}

type Patch = Partial<SolanaTransaction>
type BuildPatch = (state: UiState, request: AppTransaction, account: AccountLike) => Patch

const send: BuildPatch = ({ subAccountId, memo }) => ({
  mode: 'send',
  ...(subAccountId && { subAccountId }),
  ...(memo && textMemoPatch(memo)),
})

const patches: Record<string, BuildPatch> = {
  transfer: send,
  'token.transfer': send,
  'stake.createAccount': ({ delegate }, { amount }) =>
    intents.stakeIntent(delegate?.voteAccAddress ?? '', amount),
  'stake.delegate': ({ stakeAccAddr = '', voteAccAddr = '' }) =>
    intents.delegateIntent(stakeAccAddr, voteAccAddr),
  'stake.undelegate': ({ stakeAccAddr = '' }) => intents.undelegateIntent(stakeAccAddr),
  'stake.withdraw': ({ stakeAccAddr = '' }, { amount }) =>
    intents.unstakeIntent(stakeAccAddr, amount),
  'stake.split': ({ stakeAccAddr = '' }, { amount }) => intents.splitIntent(stakeAccAddr, amount),
  'token.createATA': ({ tokenId = '' }, _request, account) => {
    const mainAccountId = hasTokenAccountType(account) ? account.parentId : account.id
    return intents.optInIntent(encodeTokenAccountId(mainAccountId, { id: tokenId }))
  },
  'token.approve': ({ subAccountId = '' }, { recipient, amount }) =>
    intents.approveIntent(subAccountId, recipient, amount),
  'token.revoke': ({ subAccountId = '' }) => intents.revokeIntent(subAccountId),
}

export const solanaAppAdapter: WalletApiAdapter = {
  toSignedHex: signature => bytesToHex(base64.decode(signature)),

  getWalletAPITransactionSignFlowInfos({ walletApiTransaction, account }) {
    const request = walletApiTransaction as AppTransaction
    const { model, ...transaction } = request
    const buildPatch = Object.hasOwn(patches, model.kind) && patches[model.kind]
    if (!buildPatch) {
      throw new Error(`Unsupported Solana wallet API transaction: ${model.kind}`)
    }
    const patch = buildPatch(model.uiState ?? {}, request, account)
    const ownId = !patch.subAccountId && hasTokenAccountType(account) && account.id
    return {
      canEditFees: false,
      hasFeesProvided: false,
      kovaTx: {
        ...transaction,
        family: 'solana',
        ...patch,
        ...(ownId && { subAccountId: ownId }),
      },
    }
  },
}
