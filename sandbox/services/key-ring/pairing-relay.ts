import type { WebSocket } from 'ws'

/**
 * Rooms in which two installations meet. Whoever opens a room is its host; each message goes to all
 * others, and when the host leaves, the room is closed.
 */
export function createPairingRelay() {
  const rooms = new Map<string, Set<WebSocket>>()

  return (socket: WebSocket, name: string): void => {
    const room = rooms.get(name) ?? new Set()
    const isHost = room.size === 0
    rooms.set(name, room.add(socket))
    socket.on('message', data => {
      for (const other of room) if (other !== socket) other.send(String(data))
    })
    socket.on('close', () => {
      room.delete(socket)
      if (!isHost) return
      rooms.delete(name)
      for (const guest of room) guest.close()
    })
  }
}
