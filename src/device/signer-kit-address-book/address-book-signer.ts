import { DASHBOARD_NAME } from '../commands/app-and-version.ts'
import type { CommandResult } from '../commands/command.ts'
import { createAppSigner, type KitSession } from '../device-actions/app-signer.ts'
import { type ActionTools, createDeviceAction } from '../device-actions/create-device-action.ts'
import { openApp } from '../device-actions/open-app.ts'
import { type ContactsCommand, commands } from './address-book-codes.ts'
import { isRenameDerivationPathRequired, requireAddressBook } from './device-requirements.ts'
import {
  buildEditIdentifierPayload,
  buildEditScopePayload,
  buildRegisterPayload,
  buildRenamePayload,
  type EditIdentifierInput,
  type EditScopeInput,
  type RegisterInput,
  type RenameInput,
} from './payloads.ts'
import { readProofs, sendToAddressBook } from './send-to-address-book.ts'

export type AddressBookSigner = ReturnType<typeof createAddressBookSigner>

/**
 * Has the device confirm who is who. It keeps nothing itself: what it confirmed, it knows again by
 * the proofs that it gives. Each call starts a device action, and gives its states and its cancel.
 */
export function createAddressBookSigner(session: KitSession, appName: string) {
  const app = createAppSigner(session, appName)

  /** What cannot be written fails before the device is asked for anything. */
  const ask = <Data>(
    name: string,
    command: ContactsCommand,
    write: () => Uint8Array,
    read: Parameters<typeof sendToAddressBook<Data>>[3],
  ) =>
    app.execute(
      createDeviceAction(name, async tools => {
        const payload = write()
        const opened = await openApp(tools, appName)
        if ('error' in opened) return opened
        return confirm(tools, command, payload, read)
      }),
    )

  return {
    registerExternalAddress: (input: RegisterInput) =>
      ask(
        'registerExternalAddress',
        commands.register,
        () => buildRegisterPayload(input),
        readRegistration,
      ),

    editExternalAddressIdentifier: (input: EditIdentifierInput) =>
      ask(
        'editExternalAddressIdentifier',
        commands.editIdentifier,
        () => buildEditIdentifierPayload(input),
        readNewAddress,
      ),

    editExternalAddressScope: (input: EditScopeInput) =>
      ask(
        'editExternalAddressScope',
        commands.editScope,
        () => buildEditScopePayload(input),
        readNewLabel,
      ),

    /** The system itself keeps the names, so that it is asked on the dashboard. */
    renameContact: (input: RenameInput) =>
      app.execute(createDeviceAction('renameContact', tools => renameContact(tools, input))),
  }
}

async function renameContact(tools: ActionTools, input: RenameInput) {
  const { previousContactName, newContactName: contactName, groupHandle } = input
  buildRenamePayload(input, false)
  const opened = await openApp(tools, DASHBOARD_NAME)
  if ('error' in opened) return opened
  const { device } = tools
  const { os = '' } = device.getDeviceSessionState().firmwareVersion ?? {}
  const needsPath = isRenameDerivationPathRequired(device.getDeviceModel().id, os)
  const payload = buildRenamePayload(input, needsPath)
  const result = await confirm(tools, commands.rename, payload, readName)
  if ('error' in result) return result
  return { data: { previousContactName, contactName, groupHandle, ...result.data } }
}

async function confirm<Data>(
  { device, report }: ActionTools,
  command: ContactsCommand,
  payload: Uint8Array,
  read: Parameters<typeof sendToAddressBook<Data>>[3],
): Promise<CommandResult<Data>> {
  requireAddressBook(device)
  report({ requiredUserInteraction: 'RegisterWallet' })
  return sendToAddressBook(device, command, payload, read)
}

const readRegistration = readProofs(
  commands.register,
  ['groupHandle', 'hmacProof', 'hmacRest'],
  'RegisterIdentity final-chunk response was incomplete',
)
const readName = readProofs(
  commands.rename,
  ['hmacProof'],
  'RenameContact final-chunk response did not carry hmac_name',
)
const readNewAddress = readProofs(
  commands.editIdentifier,
  ['hmacRest'],
  'EditIdentifier final-chunk response did not carry hmac_rest',
)
const readNewLabel = readProofs(
  commands.editScope,
  ['hmacRest'],
  'EditScope final-chunk response did not carry hmac_rest',
)
