import { bytesToHex } from '@noble/hashes/utils.js'
import { Observable, type Subscriber } from 'rxjs'
import { readHex } from '#core/encoding/hex.ts'
import { getEnv } from '#core/env/env.ts'
import {
  LanguageInstallRefusedOnDevice,
  UserRefusedAllowManager,
  UserRefusedFirmwareUpdate,
  UserRefusedOnDevice,
} from '#core/errors/device-errors.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { TypedErrorClass } from '#core/errors/typed-error.ts'
import { type ManagedDevice, toDeviceQuery } from './managed-device.ts'
import { ManagerServiceFailed, toTypedError } from './manager-errors.ts'
import {
  type ChannelTaskInput,
  type ChannelTaskName,
  type ChannelTaskResult,
  channelTasks,
  type ManagerError,
  type ServiceMessage,
} from './manager-protocol.ts'
import { openServiceSocket } from './service-socket.ts'

export type ChannelEvent<Name extends ChannelTaskName> =
  /** The device asks its user something. */
  | { type: 'device-permission-requested' }
  | { type: 'device-permission-granted' }
  | { type: 'progress'; progress: number }
  | { type: 'result'; result: ChannelTaskResult<Name> }

export type ChannelRequest<Name extends ChannelTaskName> = {
  task: Name
  input: ChannelTaskInput<Name>
  device: ManagedDevice
  transport: { exchange(apdu: Uint8Array): Promise<Uint8Array> }
}

type Exchange = Extract<ServiceMessage, { type: 'exchange' }>

/** Lets the manager service talk to the device until the task is done; unsubscribing stops it. */
export function runOnSecureChannel<Name extends ChannelTaskName>(
  request: ChannelRequest<Name>,
): Observable<ChannelEvent<Name>> {
  return new Observable(subscriber => {
    converse(request, subscriber).then(
      () => subscriber.complete(),
      error => subscriber.error(error),
    )
  })
}

async function converse<Name extends ChannelTaskName>(
  { task, input, device, transport }: ChannelRequest<Name>,
  subscriber: Subscriber<ChannelEvent<Name>>,
): Promise<void> {
  const socket = await openServiceSocket(getEnv('BASE_SOCKET_URL'))
  subscriber.add(() => socket.close())
  socket.send({ type: 'start', task, input, device: toDeviceQuery(device) })

  let permissions = 0
  while (!subscriber.closed) {
    const message = await socket.receive()
    if (message.type === 'error') throw explain(message.error, task, input, permissions)
    if (message.type === 'result') {
      const result = channelTasks[task].result.safeParse(message.result)
      if (!result.success) throw new ManagerServiceFailed(`Unexpected result of ${task}`)
      subscriber.next({ type: 'result', result: result.data as ChannelTaskResult<Name> })
      return
    }
    subscriber.next({ type: 'progress', progress: message.progress })
    if (message.asksUser) subscriber.next({ type: 'device-permission-requested' })
    const responses = await relay(message, transport)
    if (message.asksUser && responses.every(isSuccess)) {
      permissions += 1
      subscriber.next({ type: 'device-permission-granted' })
    }
    if (!subscriber.closed) socket.send({ type: 'answer', id: message.id, responses })
  }
}

async function relay(
  { apdus }: Exchange,
  transport: ChannelRequest<ChannelTaskName>['transport'],
): Promise<string[]> {
  const responses: string[] = []
  for (const apdu of apdus) {
    const response = bytesToHex(await transport.exchange(readHex(apdu) ?? new Uint8Array()))
    responses.push(response)
    if (!isSuccess(response)) break
  }
  return responses
}

const isSuccess = (response: string) => response.endsWith('9000')

const refusals: Partial<Record<ChannelTaskName, TypedErrorClass>> = {
  'install-language': LanguageInstallRefusedOnDevice,
  'install-osu': UserRefusedFirmwareUpdate,
}

/** The first thing that a device asks is whether the manager may come in at all. */
function explain(
  error: ManagerError,
  task: ChannelTaskName,
  input: unknown,
  permissions: number,
): Error {
  const status = error.status && Number.parseInt(error.status, 16)
  if (error.code === 'device-refused' && status === StatusCodes.USER_REFUSED_ON_DEVICE) {
    const Refusal = permissions === 0 ? UserRefusedAllowManager : refusals[task]
    return new (Refusal ?? UserRefusedOnDevice)()
  }
  const { app } = input as { app?: string }
  return toTypedError(error, app)
}
