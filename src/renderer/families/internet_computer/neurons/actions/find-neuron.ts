import { findNeuronById, type IcpNeuron } from '#coins/internet_computer/account.ts'
import type { IcpTransaction } from '#coins/internet_computer/transaction.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'

export type NeuronStepProps = StakingStepProps<IcpTransaction>

/** The one that the dialog is about. */
export const findNeuron = ({ account, transaction }: NeuronStepProps): IcpNeuron | undefined =>
  findNeuronById(account, transaction.neuronId)
