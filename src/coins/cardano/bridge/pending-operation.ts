import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import {
  arrangeHistory,
  toTokenAccountOperations,
} from '#core/generic-bridge/reading/account-history.ts'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import type { Operation } from '#core/model/operation.ts'
import { type CardanoAccount, getResources, getXpub, isOwnKey } from '../account.ts'
import { getStakeCredential } from '../address/account-key.ts'
import { getPaymentKey, joinRewardAddress } from '../address/address-text.ts'
import type { SigningCertificate } from '../device-app/device-request.ts'
import { listMovements } from '../history/movements.ts'
import { findStakeEvents } from '../history/stake-events.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import type { IndexedOutput, IndexedTransaction } from '../node/indexer.ts'
import { getAssetIdOfToken } from '../tokens.ts'
import type { LibraryTransaction } from '../transaction/library.ts'
import { toSigningRequest } from '../transaction/signing-request.ts'
import { MEMO_LABEL } from '../transaction.ts'

/** The same as the chain will list it, until it does. */
export function describePendingOperation(
  account: CardanoAccount,
  built: LibraryTransaction,
  memo: string | undefined,
  validUntilHeight: number,
): Operation {
  const resources = getResources(account)
  const { networkId } = getNetworkParameters(account.currency.id)
  const { key } = getStakeCredential(getXpub(account), account.index)
  const record = toRecord(built, memo, key, joinRewardAddress(networkId, key))
  const movements = listMovements(
    record,
    { freshAddress: account.freshAddress, isOwn: key => isOwnKey(resources, key) },
    findStakeEvents(record, key, networkId, 0),
  )
  const tokenAccounts = listTokenAccounts(account)
  const findAccount = (assetId: string) =>
    tokenAccounts.find(({ token }) => getAssetIdOfToken(token) === assetId)
  const history = arrangeHistory(
    toOperations(movements, account),
    account,
    ({ assetReference }) => findAccount(assetReference)?.token,
  )
  const [operation] = history.operations
  if (!operation) throw new Error('cardano: the transaction moves nothing of the account')
  const { inputs } = operation.extra
  const toPending = (one: Operation): Operation => ({
    ...one,
    ...{ blockHeight: null, blockHash: null, validUntilHeight },
    // Who spends them first also ends what is paid in tokens.
    extra: { ...one.extra, ...(inputs && { inputs }) },
  })
  const subOperations = history.tokenOperations.flatMap(({ token, operation }) => {
    const holder = tokenAccounts.find(one => one.token.id === token.id)
    return holder ? toTokenAccountOperations(holder.id, [operation]).map(toPending) : []
  })
  return { ...toPending(operation), ...(subOperations.length > 0 && { subOperations }) }
}

/** What the indexer will tell of it. */
function toRecord(
  built: LibraryTransaction,
  memo: string | undefined,
  stakeKey: string,
  stakeHex: string,
): IndexedTransaction {
  const { certificates, withdrawals } = toSigningRequest(built)
  const listDeposits = (wanted: SigningCertificate['type']) =>
    certificates.flatMap(({ type, params: { deposit = 0 } }) =>
      type === wanted ? [{ stakeHex, deposit }] : [],
    )
  return {
    hash: built.getTransactionHash().toString('hex'),
    ...{ blockHeight: 0, blockHash: '', timestamp: Date.now() },
    inputs: built.getInputs().map(input => ({
      ...toIndexedOutput(input),
      ...{ txId: input.txId, index: input.index },
    })),
    outputs: built.getOutputs().map(toIndexedOutput),
    ...(memo && {
      metadata: { data: [{ label: String(MEMO_LABEL), value: JSON.stringify({ msg: [memo] }) }] },
    }),
    certificate: {
      stakeRegsConway: listDeposits('REGISTRATION'),
      stakeDeRegsConway: listDeposits('DEREGISTRATION'),
    },
    withdrawals: withdrawals.map(({ amount }) => ({
      stakeCredential: { type: 0, key: stakeKey },
      amount,
    })),
  }
}

type LibraryOutput = ReturnType<LibraryTransaction['getOutputs']>[number]

function toIndexedOutput({ address, amount, tokens }: LibraryOutput): IndexedOutput {
  const hex = address.getHex()
  return {
    address: hex,
    paymentKey: getPaymentKey(hex) ?? '',
    value: amount.toFixed(),
    tokens: tokens.map(token => ({ ...token, value: token.amount.toFixed() })),
  }
}
