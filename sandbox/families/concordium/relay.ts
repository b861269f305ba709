import type { WebSocket } from 'ws'
import { failure, type SandboxService } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'

type Params = { topic?: string; topics?: string[]; message?: string; tag?: number } & Partial<
  Record<
    | 'pairingTopic'
    | 'sessionTopic'
    | 'sessionProposal'
    | 'sessionProposalResponse'
    | 'sessionSettlementRequest',
    string
  >
>
type Request = { id: number; method?: string; params: Params }
type Message = { topic: string; message: string; publishedAt: number; tag: number }
type Kept = { from: WebSocket; data: Message }

/** Carries sealed messages between wallets and apps that have named the same topic. */
export function createRelay(): SandboxService {
  const listeners = new Map<string, Set<WebSocket>>()
  const published = new Set<string>()
  let kept: Kept[] = []
  let count = 0

  const subscriptionOf = (topic: string) => hashOf(`subscription ${topic}`)
  const deliver = (socket: WebSocket, data: Message) => {
    const params = { id: subscriptionOf(data.topic), data }
    const id = Date.now() * 1000 + (count++ % 1000)
    socket.send(JSON.stringify({ id, jsonrpc: '2.0', method: 'irn_subscription', params }))
  }

  /** What others have said there, and nobody has heard. */
  function takeKept(socket: WebSocket, topics: string[]): Message[] {
    const isHeard = (one: Kept) => one.from !== socket && topics.includes(one.data.topic)
    const heard = kept.filter(isHeard)
    kept = kept.filter(one => !isHeard(one))
    return heard.map(({ data }) => data)
  }

  function subscribe(socket: WebSocket, topic = ''): string {
    const known = listeners.get(topic) ?? new Set()
    listeners.set(topic, known)
    if (!known.has(socket)) {
      known.add(socket)
      // After the answer: who has just asked does not know the topic before.
      setTimeout(() => {
        for (const data of takeKept(socket, [topic])) deliver(socket, data)
      }, 50)
    }
    return subscriptionOf(topic)
  }

  /** Whoever waits for a confirmation says it again. The others hear it once. */
  function publish(from: WebSocket, topic = '', message = '', tag = 0): void {
    if (published.has(message)) return
    published.add(message)
    const data = { topic, message, publishedAt: Date.now(), tag }
    const others = [...(listeners.get(topic) ?? [])].filter(socket => socket !== from)
    for (const socket of others) deliver(socket, data)
    if (others.length === 0) kept.push({ from, data })
  }

  function answer(socket: WebSocket, { method, params }: Request): unknown {
    const { topic, topics = [] } = params
    switch (method) {
      case 'irn_publish':
        publish(socket, topic, params.message, params.tag)
        return true
      case 'irn_subscribe':
        return subscribe(socket, topic)
      case 'irn_batchSubscribe':
        return topics.map(one => subscribe(socket, one))
      case 'irn_unsubscribe':
      case 'irn_batchUnsubscribe':
        for (const one of topic ? [topic] : topics) listeners.get(one)?.delete(socket)
        return true
      case 'irn_batchFetchMessages':
        return { messages: takeKept(socket, topics), hasMore: false }
      case 'wc_proposeSession':
        publish(socket, params.pairingTopic, params.sessionProposal, 1100)
        subscribe(socket, params.pairingTopic)
        return true
      case 'wc_approveSession':
        publish(socket, params.pairingTopic, params.sessionProposalResponse, 1101)
        publish(socket, params.sessionTopic, params.sessionSettlementRequest, 1102)
        subscribe(socket, params.sessionTopic)
        return true
      default:
        throw new Error(`${method} is unknown here`)
    }
  }

  return {
    name: 'walletconnect',
    answer: () => failure(404, 'only sockets here'),
    connect(socket) {
      socket.on('message', data => {
        const request: Request = JSON.parse(String(data))
        // Others only confirm what they have got.
        if (!request.method) return
        const reply = (outcome: object) =>
          socket.send(JSON.stringify({ id: request.id, jsonrpc: '2.0', ...outcome }))
        try {
          reply({ result: answer(socket, request) })
        } catch (error) {
          reply({ error: { code: -32601, message: String(error) } })
        }
      })
      socket.on('close', () => {
        for (const sockets of listeners.values()) sockets.delete(socket)
      })
    },
  }
}
