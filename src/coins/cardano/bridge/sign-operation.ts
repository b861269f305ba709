import { ed25519 } from '@noble/curves/ed25519.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { keepReviewedAmount, requireReviewedFee } from '#core/bridge-builders/reviewed-amounts.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { PreviousTransactionPending, ReviewedPaymentChanged } from '#core/errors/coin-errors.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import type { ReviewedAmounts } from '#core/model/transaction.ts'
import { type CardanoAccount, getXpub } from '../account.ts'
import { derivePublicKey } from '../address/account-key.ts'
import { formatCardanoPath, parseCardanoPath } from '../address/path.ts'
import { getCardanoConfig } from '../config.ts'
import { getTransactions } from '../node/indexer.ts'
import { type CardanoSignature, cardanoSigner } from '../signer.ts'
import { buildTransaction } from '../transaction/build-transaction.ts'
import { readBuiltAmounts } from '../transaction/built-amounts.ts'
import { addWitness, type LibraryTransaction } from '../transaction/library.ts'
import { toSigningRequest } from '../transaction/signing-request.ts'
import type { CardanoTransaction } from '../transaction.ts'
import { describePendingOperation } from './pending-operation.ts'
import { prepareTransaction } from './prepare-transaction.ts'

/** Blocks: more than can come before the transaction's last slot. */
const LIFETIME = 450

export const signOperation: AccountBridge<CardanoTransaction, CardanoAccount>['signOperation'] = ({
  account,
  transaction,
  deviceId,
  reviewed,
}) =>
  streamJob<SignOperationEvent>(async (emit, signal) => {
    if (account.pendingOperations.length > 0) throw new PreviousTransactionPending()
    // The height of an old account is of no use.
    const [prepared, { blockHeight, time }] = await Promise.all([
      prepareTransaction(account, transaction),
      getTransactions(getCardanoConfig(account.currency), []),
    ])
    requireReviewedStake(transaction, prepared)
    const built = buildReviewed(account, prepared, reviewed, time)
    const hash = built.getTransactionHash().toString('hex')
    const paths = [...built.getRequiredWitnesses().values()].flatMap(path =>
      path ? [formatCardanoPath(path)] : [],
    )

    emit({ type: 'device-signature-requested' })
    const { txHashHex, witnesses } = await cardanoSigner.context(
      deviceId,
      async signer => {
        const { publicKey } = await signer.getAddress(account.freshAddressPath)
        if (publicKey !== account.xpub) throw new WrongDeviceForAccount()
        return signer.sign(toSigningRequest(built), paths)
      },
      account.currency,
      signal,
    )
    emit({ type: 'device-signature-granted' })
    if (txHashHex !== hash) throw new Error('cardano: the device has signed something else')
    for (const witness of witnesses) addChecked(built, witness, account, hash)

    const operation = describePendingOperation(
      account,
      built,
      transaction.memo,
      blockHeight + LIFETIME,
    )
    const signature = built.buildTransaction().payload
    emit({ type: 'signed', signedOperation: { operation, signature } })
  })

/** An epoch may have ended since: nobody's vote is given away, and no deposit paid, unseen. */
function requireReviewedStake(seen: CardanoTransaction, latest: CardanoTransaction): void {
  const describe = ({ delegation }: CardanoTransaction) =>
    delegation && [delegation.status, delegation.deposit, delegation.hasVote, delegation.rewards]
  if (seen.delegation !== undefined && String(describe(seen)) !== String(describe(latest))) {
    throw new ReviewedPaymentChanged()
  }
}

/** Of "everything", only what the user has seen leaves the account. */
function buildReviewed(
  account: CardanoAccount,
  transaction: CardanoTransaction,
  reviewed: ReviewedAmounts | undefined,
  time: number,
): LibraryTransaction {
  const built = buildTransaction(account, transaction, time)
  const { amount: most, fees } = readBuiltAmounts(built, account, transaction)
  const amount = transaction.useAllAmount ? keepReviewedAmount(most, reviewed) : most
  if (amount.lt(most)) {
    return buildReviewed(account, { ...transaction, useAllAmount: false, amount }, reviewed, time)
  }
  requireReviewedFee(fees, reviewed)
  return built
}

function addChecked(
  built: LibraryTransaction,
  { path, witnessSignatureHex }: CardanoSignature,
  account: CardanoAccount,
  hash: string,
): void {
  const publicKey = derivePublicKey(getXpub(account), parseCardanoPath(path))
  if (!ed25519.verify(hexToBytes(witnessSignatureHex), hexToBytes(hash), publicKey)) {
    throw new Error(`cardano: the signature of ${path} is false`)
  }
  addWitness(built, publicKey, witnessSignatureHex)
}
