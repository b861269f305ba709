import { InvalidParameterError } from '#core/errors/coin-errors.ts'
import type {
  PlatformAdapter,
  SignFlowInfos,
  WalletApiAdapter,
} from '#core/model/coin-module-descriptor.ts'
import type { TronVote } from '../intent.ts'
import type { TronTransaction } from '../transaction.ts'

/** What embedded apps ask the wallet to sign. */
type AppTransaction = Pick<TronTransaction, 'amount' | 'recipient' | 'mode'> & {
  resource?: string
  duration?: number
  votes?: TronVote[]
}

export const tronAppAdapter: WalletApiAdapter & PlatformAdapter = {
  getWalletAPITransactionSignFlowInfos: ({ walletApiTransaction }) =>
    toSignFlowInfos(walletApiTransaction),
  // The older interface knows no votes.
  getPlatformTransactionSignFlowInfos: ({ votes: _votes, ...transaction }: AppTransaction) =>
    toSignFlowInfos(transaction),
}

/** What the chain takes for anything else would be bandwidth, and be bound for two weeks. */
const resources = ['BANDWIDTH', 'ENERGY']

/** All else happens to the account itself, whose address some apps give here. */
const modesWithRecipient = ['send', 'unDelegateResource', 'legacyUnfreeze']

function toSignFlowInfos(asked: AppTransaction): SignFlowInfos {
  const { resource, duration, votes = [], ...transaction } = asked
  if (resource && !resources.includes(resource)) {
    throw new InvalidParameterError(`${resource} is none of ${resources.join(' and ')}`)
  }
  if (!votes.every(({ voteCount }) => Number.isSafeInteger(voteCount) && voteCount > 0)) {
    throw new InvalidParameterError('Votes are whole numbers above 0')
  }
  if (!modesWithRecipient.includes(transaction.mode ?? 'send')) transaction.recipient = ''
  const familySpecificData = {
    ...(resource !== undefined && { resource }),
    ...(duration !== undefined && { duration }),
    ...(votes.length > 0 && {
      votes: votes.map(({ address, voteCount }) => ({ address, voteCount, name: null })),
    }),
  }
  const hasOwnData = Object.keys(familySpecificData).length > 0
  return {
    canEditFees: false,
    hasFeesProvided: false,
    kovaTx: { ...transaction, family: 'tron', ...(hasOwnData && { familySpecificData }) },
  }
}
