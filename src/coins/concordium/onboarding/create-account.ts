import { decodeAccountId } from '#core/accounts/account-id.ts'
import { delay } from '#core/async/retry.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Account } from '#core/model/account.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { type ConcordiumAccount, makeConcordiumResources } from '../account.ts'
import { ConcordiumCredentialPending, ConcordiumTooManyAccounts } from '../errors.ts'
import { askProxy, fetchAccountsOfKey } from '../node/proxy.ts'
import { concordiumSigner } from '../signer.ts'
import { explainExpiry } from '../transaction/broadcast.ts'
import {
  type AccountProposal,
  listCredentialPieces,
  readAccountProposal,
  serializeSignedCredential,
} from './credential.ts'
import type { IdentityAppSession } from './identity-app.ts'

/** The account's key is known before the account. */
const keyOf = ({ id }: Account): string => decodeAccountId(id).xpubOrAddress

/** Throws `ConcordiumForeignCredential` for an account that would not be the device's own. */
export async function proposeAccount(
  session: IdentityAppSession,
  account: Account,
): Promise<AccountProposal> {
  const publicKey = keyOf(account)
  return readAccountProposal(await session.requestAccount(publicKey), publicKey)
}

/** The device has to have its app open. */
export function signProposal(
  account: Account,
  { credential, expiry }: AccountProposal,
  deviceId: string,
): Promise<string> {
  const { currency, freshAddressPath: path } = account
  return concordiumSigner.context(
    deviceId,
    async signer => {
      const { publicKey } = await signer.getAddress(path)
      if (publicKey !== keyOf(account)) throw new WrongDeviceForAccount()
      return signer.signCredentialDeployment(path, listCredentialPieces(credential, expiry))
    },
    currency,
  )
}

const WAITS = 60
const PAUSE = 2000

/** What the proxy has, it may refuse now. */
const taken = new WeakSet<AccountProposal>()

/** Gives the account as the wallet keeps it, once the chain has it. */
export async function openAccount(
  account: Account,
  proposal: AccountProposal,
  signature: string,
): Promise<Account> {
  const { address, credential, expiry } = proposal
  const currencyId = account.currency.id
  const publicKey = keyOf(account)
  const isOpen = async () => (await fetchAccountsOfKey(currencyId, publicKey)).includes(address)
  const isOnItsWay = taken.has(proposal) && Date.now() < Number(expiry) * 1000
  // After a lost answer the credential may have arrived all the same.
  if (!isOnItsWay && !(await isOpen())) {
    const proofs = serializeSignedCredential(credential.proofs, signature)
    const contents = { ...credential, proofs }
    const value = { messageExpiry: Number(expiry), credential: { type: 'normal', contents } }
    try {
      await askProxy(currencyId, '/v0/submitCredential', {}, { data: { v: 0, value } }).catch(
        explainExpiry(currencyId, Number(expiry)),
      )
      taken.add(proposal)
    } catch (error) {
      if (isHttpError(error) && error.status === 429) throw new ConcordiumTooManyAccounts()
      if (!isWithoutAnswer(error)) throw error
    }
  }
  for (let wait = 0; !(await isOpen()); wait++) {
    if (wait === WAITS) throw new ConcordiumCredentialPending()
    await delay(PAUSE)
  }
  const { credId, ipIdentity } = credential
  const opened: ConcordiumAccount = {
    ...account,
    freshAddress: address,
    used: true,
    concordiumResources: makeConcordiumResources({
      isOnboarded: true,
      publicKey,
      credId,
      ipIdentity,
    }),
  }
  return opened
}
