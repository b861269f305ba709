import { types } from '@stricahq/typhonjs'
import { formatCardanoPath } from '../address/path.ts'
import type {
  CardanoSigningRequest,
  SigningCertificate,
  SigningOutput,
} from '../device-app/device-request.ts'
import { fromLibraryNumber, type LibraryTransaction } from './library.ts'

export function toSigningRequest(built: LibraryTransaction): CardanoSigningRequest {
  const auxiliaryData = built.getAuxiliaryDataHashHex()
  return {
    inputs: built.getInputs().map(({ txId, index }) => ({ txHashHex: txId, outputIndex: index })),
    outputs: built.getOutputs().map(toSigningOutput),
    certificates: built.getCertificates().map(toSigningCertificate),
    withdrawals: built.getWithdrawals().map(toSigningWithdrawal),
    fee: built.getFee().toFixed(),
    ttl: built.getTTL() ?? 0,
    ...(auxiliaryData && { auxiliaryData }),
  }
}

/** An address that the wallet has derived goes by its keys, so that the app need not show it. */
function toSigningOutput({ amount, tokens, address }: types.Output): SigningOutput {
  const own = 'stakeCredential' in address && 'paymentCredential' in address && address
  const spendingPath = own && findPath(own.paymentCredential)
  const stakingPath = own && findPath(own.stakeCredential)
  return {
    amount: amount.toFixed(),
    tokenBundle: tokens.map(token => ({
      ...token,
      amount: fromLibraryNumber(token.amount).toFixed(),
    })),
    destination:
      spendingPath && stakingPath
        ? { isDeviceOwnedAddress: true, params: { spendingPath, stakingPath } }
        : { isDeviceOwnedAddress: false, params: { addressHex: address.getHex() } },
  }
}

export function toSigningCertificate(certificate: types.Certificate): SigningCertificate {
  switch (certificate.type) {
    case types.CertificateType.STAKE_KEY_REGISTRATION:
    case types.CertificateType.STAKE_KEY_DE_REGISTRATION: {
      const { stakeCredential, deposit } = certificate.cert
      const isRegistration = certificate.type === types.CertificateType.STAKE_KEY_REGISTRATION
      return {
        type: isRegistration ? 'REGISTRATION' : 'DEREGISTRATION',
        params: { ...toStakeCredential(stakeCredential), deposit: deposit.toFixed() },
      }
    }
    case types.CertificateType.STAKE_DELEGATION: {
      const { stakeCredential, poolHash } = certificate.cert
      const params = { ...toStakeCredential(stakeCredential), poolKeyHashHex: poolHash }
      return { type: 'DELEGATION', params }
    }
    case types.CertificateType.VOTE_DELEGATION: {
      const { stakeCredential, dRep } = certificate.cert
      if (dRep.type !== types.DRepType.ABSTAIN) {
        throw new Error(`DRep type ${dRep.type} not supported`)
      }
      return { type: 'VOTE_DELEGATION_ABSTAIN', params: toStakeCredential(stakeCredential) }
    }
    default:
      throw new Error('Invalid Certificate type')
  }
}

export const toSigningWithdrawal = ({ rewardAccount, amount }: types.Withdrawal) => ({
  ...toStakeCredential(rewardAccount.stakeCredential),
  amount: amount.toFixed(),
})

function toStakeCredential(credential: types.Credential) {
  const keyPath = findPath(credential)
  if (!keyPath) throw new Error('Invalid stakeKey type')
  return { stakeCredential: { keyPath } }
}

const findPath = (credential: types.Credential): string | undefined =>
  credential.type === types.HashType.ADDRESS && credential.bipPath
    ? formatCardanoPath(credential.bipPath)
    : undefined
