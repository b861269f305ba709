import { useEffect, useMemo, useRef, useState } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { makeIntent } from '#device/intents/device-intent.ts'
import { ADDRESS_BOOK_DEVICE_CONFIG } from '#device/signer-kit-address-book/device-requirements.ts'
import type { RegisteredAddress } from '#packages/contacts/flow-contacts/save-contact-address.ts'
import {
  DASHBOARD_INITIALIZATION_INPUT,
  getContactsDeviceIntentInput,
} from '#packages/contacts/platform-contacts/device-target.ts'
import {
  ContactDeviceIntentCancelledError,
  ContactDeviceIntentMissingResultError,
} from '#packages/contacts/platform-contacts/intent-errors.ts'
import type {
  AddressDeviceContext,
  Contact,
  ContactAddress,
  ContactDeviceCredentials,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import type { DeviceIntentExecutorRequest } from '#renderer/screens/device-intents/executor/executor-request.ts'
import {
  type EditExternalAddressIntentInput,
  editExternalAddressIntent,
  type RegisterExternalAddressIntentInput,
  type RenameContactIntentInput,
  registerExternalAddressIntent,
  renameContactIntent,
} from './contact-intents.tsx'
import type { ContactsIntentJobState } from './contacts-intent-job.ts'

type ChainConfig = Parameters<typeof getContactsDeviceIntentInput>[1]

/** What has to be confirmed on the device. Each promise fails when the user leaves. */
export type ContactsDeviceIntentPort = {
  renameExternalContact(request: {
    contact: Contact
    name: string
  }): Promise<ContactDeviceCredentials>
  registerExternalAddress(request: {
    contact: Contact
    currencyId: string
    label: string
    address: string
    config: ChainConfig
  }): Promise<RegisteredAddress>
  editExternalAddress(request: {
    contact: Contact
    entry: ContactAddress
    label: string
    address: string
    config: ChainConfig
  }): Promise<AddressDeviceContext>
}

/** The connected device did not make the proofs of the contact. */
export class ContactSignerMismatchError extends Error {
  override readonly name = 'ContactSignerMismatchError'
}

type Request = Omit<DeviceIntentExecutorRequest, 'enabled' | 'sourceFlow'>
type Run = Pick<Request, 'intent' | 'deviceInitializationInput'> & {
  resolve(result: unknown): void
  reject(error: unknown): void
}

/** For `DeviceIntentExecutorDialog`. */
export type ContactsDieProps = { enabled: false } | ({ enabled: true } & Request)

const acceptedDeviceModelIds = Object.entries(ADDRESS_BOOK_DEVICE_CONFIG).flatMap(
  ([model, { supported }]) => (supported ? (model as DeviceModelId) : []),
)
const deviceConnectionParams = { acceptedDeviceModelIds }

type Options = {
  /** Of the analytics. */
  leavesMismatchToCaller?: boolean
}

/**
 * Runs the device's part of a change while `dieProps` are drawn. A wrong device has a screen of its
 * own there, unless the caller shows one.
 */
export function useContactsDevicePort({ leavesMismatchToCaller = false }: Options = {}) {
  const [run, setRun] = useState<Run>()
  const latest = useRef<Run>(undefined)
  useEffect(() => () => latest.current?.reject(new ContactDeviceIntentCancelledError()), [])

  const port = useMemo((): ContactsDeviceIntentPort => {
    const execute = <Result>(
      intent: Request['intent'],
      deviceInitializationInput: Request['deviceInitializationInput'],
    ) =>
      new Promise<Result>((resolve, reject) => {
        latest.current?.reject(new ContactDeviceIntentCancelledError())
        latest.current = {
          intent,
          deviceInitializationInput,
          resolve: result => resolve(result as Result),
          reject,
        }
        setRun(latest.current)
      })
    return {
      async renameExternalContact({ contact, name }) {
        const input: RenameContactIntentInput = {
          previousContactName: contact.name,
          newContactName: name,
          ...requireCredentials(contact),
        }
        const { groupHandle, hmacProof } = await execute<ContactDeviceCredentials>(
          makeIntent(renameContactIntent, input),
          DASHBOARD_INITIALIZATION_INPUT,
        )
        return { groupHandle, hmacProof }
      },

      async registerExternalAddress({ contact, currencyId, label, address, config }) {
        const { initializationInput, ...chain } = getContactsDeviceIntentInput(currencyId, config)
        const input: RegisterExternalAddressIntentInput = { contact, label, address, chain }
        return execute(makeIntent(registerExternalAddressIntent, input), initializationInput)
      },

      async editExternalAddress({ contact, entry, label, address, config }) {
        const { initializationInput } = getContactsDeviceIntentInput(entry.currencyId, config)
        const deviceCredentials = requireCredentials(contact)
        const input: EditExternalAddressIntentInput = {
          contactName: contact.name,
          deviceCredentials,
          entry,
          address,
          label,
        }
        return execute(makeIntent(editExternalAddressIntent, input), initializationInput)
      },
    }
  }, [])

  const end = () => setRun(undefined)
  const dieProps: ContactsDieProps = run
    ? {
        enabled: true,
        intent: run.intent,
        deviceInitializationInput: run.deviceInitializationInput,
        deviceConnectionParams,
        onIntentJobStateChanged(jobState) {
          const { type } = jobState as ContactsIntentJobState
          if (!leavesMismatchToCaller || type !== 'existing-group-verification-failed') return
          run.reject(new ContactSignerMismatchError())
          end()
        },
        onIntentJobComplete(result) {
          if (result) run.resolve(result)
          else run.reject(new ContactDeviceIntentMissingResultError())
          end()
        },
        // Its screen stays until the user closes it.
        onIntentJobError: run.reject,
        onUserCancel() {
          run.reject(new ContactDeviceIntentCancelledError())
          end()
        },
      }
    : { enabled: false }
  return { port, dieProps }
}

function requireCredentials({ deviceCredentials }: Contact): ContactDeviceCredentials {
  if (!deviceCredentials) throw new Error('No device has confirmed this contact yet')
  return deviceCredentials
}
