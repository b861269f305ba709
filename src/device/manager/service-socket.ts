import { ServiceNotConfigured } from '#core/network/service-address.ts'
import { ManagerServiceFailed } from './manager-errors.ts'
import { type ServiceMessage, serviceMessage, type WalletMessage } from './manager-protocol.ts'

export type ServiceSocket = {
  send(message: WalletMessage): void
  /** The service's next message; rejects when it stays silent, leaves or speaks nonsense. */
  receive(): Promise<ServiceMessage>
  close(): void
}

const SILENCE_MILLISECONDS = 30_000

export async function openServiceSocket(address: string): Promise<ServiceSocket> {
  if (!address) throw new ServiceNotConfigured('no address is configured for the secure channel')
  const socket = new WebSocket(address)
  const arrived: unknown[] = []
  let wake = () => {}
  socket.addEventListener('message', ({ data }) => {
    arrived.push(data)
    wake()
  })
  for (const change of ['open', 'error', 'close']) socket.addEventListener(change, () => wake())

  const waitFor = async (isThere: () => boolean): Promise<void> => {
    const isOver = () => isThere() || socket.readyState === WebSocket.CLOSED
    if (isOver()) return
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(
        () => reject(new ManagerServiceFailed('The service does not answer', { isSilent: true })),
        SILENCE_MILLISECONDS,
      )
      wake = () => {
        if (!isOver()) return
        clearTimeout(timer)
        resolve()
      }
    })
  }

  try {
    await waitFor(() => socket.readyState === WebSocket.OPEN)
  } catch (error) {
    socket.close()
    throw error
  }
  if (socket.readyState !== WebSocket.OPEN)
    throw new ManagerServiceFailed('The manager service cannot be reached')

  return {
    send: message => socket.send(JSON.stringify(message)),
    close: () => socket.close(),
    receive: async () => {
      await waitFor(() => arrived.length > 0)
      if (arrived.length === 0) throw new ManagerServiceFailed('The manager service left')
      return parseMessage(arrived.shift())
    },
  }
}

function parseMessage(data: unknown): ServiceMessage {
  try {
    return serviceMessage.parse(JSON.parse(String(data)))
  } catch (cause) {
    throw new ManagerServiceFailed('Unexpected message of the manager service', {}, { cause })
  }
}
