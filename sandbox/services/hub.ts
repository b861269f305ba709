import type { WebSocket } from 'ws'
import { failure, type SandboxService } from '../service.ts'

/** Where the wallet's page lives. A website of the user's browser has another origin. */
const WALLET_ORIGIN = 'https://app.wallet.internal'

/** Passes messages between the wallet's developer tools and other programs. */
export function createHub(): SandboxService {
  /** By the origin that each has given itself. */
  const members = new Map<WebSocket, { id: string; name: string }>()

  const tellMembers = () => {
    const payload = [...members.values()]
    const envelope = { seq: 0, kind: 'devices', id: crypto.randomUUID(), payload, origin: 'hub' }
    for (const socket of members.keys()) socket.send(JSON.stringify(envelope))
  }

  return {
    name: 'hub',
    answer: () => failure(426, 'the hub speaks over a web socket'),
    connect(socket, _path, origin) {
      if (origin && origin !== WALLET_ORIGIN) return socket.close()
      socket.on('close', () => members.delete(socket) && tellMembers())
      socket.on('message', data => {
        const text = String(data)
        const { kind, origin: id, payload, target } = JSON.parse(text)
        if (!members.has(socket)) {
          if (kind !== 'hello') return
          members.set(socket, { id, name: payload?.name ?? id })
          tellMembers()
        }
        for (const [other, member] of members)
          if (other !== socket && (!target || target === member.id)) other.send(text)
      })
    },
  }
}
