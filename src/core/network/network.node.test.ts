import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { type LogRecord, listenLogs } from '#core/log/log.ts'
import { askJsonRpc } from './json-rpc.ts'
import { network, setNetworkConfig } from './network.ts'
import { findOnService } from './network-errors.ts'
import { networkFetch } from './network-fetch.ts'

type Seen = { method?: string; url?: string; headers: IncomingMessage['headers']; body: string }
type Answer = (response: ServerResponse, attempt: number) => void

let seen: Seen[] = []
let answer: Answer = response => response.end()
let base = ''

const server = createServer(async (request, response) => {
  const chunks: Buffer[] = []
  for await (const chunk of request) chunks.push(chunk)
  const { method, url, headers } = request
  seen.push({ method, url, headers, body: Buffer.concat(chunks).toString() })
  answer(response, seen.length)
})

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => {
  server.closeAllConnections()
  server.close()
})
afterEach(() => {
  seen = []
  vi.useRealTimers()
  setNetworkConfig({
    enableNetworkLogs: false,
    debugHttpResponse: false,
    getCallsRetry: 2,
    getCallsTimeout: 60_000,
  })
})

const reply =
  (status: number, body: string, type = 'application/json'): Answer =>
  response =>
    response.writeHead(status, { 'Content-Type': type }).end(body)

test.each<[string, Answer, object]>([
  [
    'refusal with its text',
    reply(400, '{"error":{"code":-32000,"message":"nonce too low"}}'),
    { name: 'TalisoAPI4xx', status: 400, message: 'nonce too low' },
  ],
  [
    'refusal in plain text',
    reply(403, 'Not a member of trustchain', 'text/plain'),
    { name: 'TalisoAPI4xx', status: 403, message: 'Not a member of trustchain' },
  ],
  [
    'refusal as a page',
    reply(404, '<html><body>Not found</body></html>', 'text/html'),
    { name: 'TalisoAPI4xx', status: 404, message: 'status code 404' },
  ],
  [
    'refusal that only has a name',
    reply(500, '[{"kind":"temporary","id":"proto.contract.balance_too_low"}]'),
    { name: 'TalisoAPI5xx', message: 'proto.contract.balance_too_low' },
  ],
  [
    'failure of the service',
    reply(503, ''),
    { name: 'TalisoAPI5xx', status: 503, message: 'status code 503' },
  ],
  ['cut connection', response => response.destroy(), { name: 'NetworkDown' }],
  ['silence', () => undefined, { name: 'NetworkDown', code: 'ECONNABORTED' }],
])('%s', async (_title, next, error) => {
  answer = next
  if ('code' in error) setNetworkConfig({ getCallsTimeout: 200 })
  const request = { method: 'POST', url: `${base}/v1?key=s3cret`, data: {} }
  await expect(network(request)).rejects.toMatchObject({ ...error, url: `${base}/v1` })
  expect(seen).toHaveLength(1)
})

test.each([
  ['a GET', {}],
  ['a POST that changes nothing', { method: 'POST', isQuestion: true }],
])('asks again: %s', async (_case, request) => {
  answer = (response, attempt) => reply(attempt < 2 ? 502 : 200, '7')(response, attempt)
  await expect(network({ url: base, ...request })).resolves.toMatchObject({ status: 200 })
  expect(seen).toHaveLength(2)
})

test('asks once where more would change nothing', async () => {
  answer = response => response.writeHead(429, { 'Retry-After': '3600' }).end()
  await expect(network({ url: base })).rejects.toMatchObject({ name: 'ExplorerRateLimitError' })
  answer = reply(403, '{"message":"no access"}')
  await expect(network({ url: base })).rejects.toMatchObject({ status: 403 })
  // So a gateway to gRPC refuses.
  answer = reply(500, '{"code":2,"message":"tx parse error","details":[]}')
  await expect(network({ url: base })).rejects.toMatchObject({ status: 500 })
  // And so an ICON node.
  answer = reply(500, '{"jsonrpc":"2.0","error":{"code":-31004,"message":"NotFound"}}')
  await expect(network({ url: base })).rejects.toMatchObject({ status: 500 })
  expect(seen).toHaveLength(4)
})

test.each([
  ['a page', 'text/html', '<p>We are back soon</p>', 3],
  ['the half of an answer', 'text/plain', '{"balance": "12', 3],
  ['a refusal', 'application/json', '{"error":"busy","status":"error"}', 1],
])('takes %s for no answer, whatever its status', async (_what, type, body, tries) => {
  answer = reply(200, body, type)
  await expect(network({ url: base })).rejects.toMatchObject({ name: 'UnexpectedHttpAnswer' })
  expect(seen).toHaveLength(tries)
})

test.each([0, 2])('a question in silence is sent again, and answer %i counts', async heard => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const open: ServerResponse[] = []
  answer = response => void open.push(response)
  const asking = network({ url: base })
  await expect.poll(() => open).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(10_000)
  await expect.poll(() => open).toHaveLength(2)
  // A service may take one question at a time.
  open[1]?.writeHead(503).end()
  await vi.advanceTimersByTimeAsync(20_000)
  await expect.poll(() => open).toHaveLength(3)
  open[heard]?.end('heard')
  expect((await asking).data).toBe('heard')
})

test('a payment in silence is sent once', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  answer = () => undefined
  const sending = network({ method: 'POST', url: base, signal: AbortSignal.timeout(300) })
  await expect.poll(() => seen).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(50_000)
  await expect(sending).rejects.toMatchObject({ name: 'TimeoutError' })
  expect(seen).toHaveLength(1)
})

test('gives up an answer that does not end', async () => {
  const piece = Buffer.alloc(1024 * 1024, ' ')
  let sent = 0
  answer = response => {
    const send = () => {
      if (response.destroyed || sent === 100) return response.end()
      sent++
      response.write(piece, send)
    }
    send()
  }
  await expect(network({ url: base })).rejects.toMatchObject({ name: 'UnexpectedHttpAnswer' })
  await expect(networkFetch(base)).rejects.toMatchObject({ name: 'UnexpectedHttpAnswer' })
  expect(seen).toHaveLength(2)
})

test.each<[string, Answer]>([
  ['an answer', () => undefined],
  ['a busy service', response => response.writeHead(429, { 'Retry-After': '20' }).end()],
])('waits for %s no longer when the caller aborts', async (_what, next) => {
  answer = next
  const controller = new AbortController()
  const request = network({ url: base, signal: controller.signal })
  await expect.poll(() => seen).toHaveLength(1)
  setTimeout(() => controller.abort(), 100)
  await expect(request).rejects.toMatchObject({ name: 'AbortError' })
  expect(seen).toHaveLength(1)
})

test.each([
  [{ list: [1] }, '{"list":[1]}', 'application/json'],
  [new TextEncoder().encode('bytes'), 'bytes', undefined],
  [new URLSearchParams({ tx: '0x1+2' }), 'tx=0x1%2B2', 'application/x-www-form-urlencoded'],
])('sends the body %j', async (data, body, type) => {
  answer = reply(200, 'accepted', 'text/plain')
  const { data: text } = await network({ method: 'POST', url: base, data })
  expect(text).toBe('accepted')
  expect(seen[0]?.body).toBe(body)
  expect(seen[0]?.headers['content-type']?.split(';')[0]).toBe(type)
})

test('adds parameters to those that the address has', async () => {
  await network({ url: `${base}/txs?a=1`, params: { ids: ['x', 'y z'], none: undefined, n: 0 } })
  expect(seen[0]?.url).toBe('/txs?a=1&ids=x&ids=y+z&n=0')
})

test('tells its version to its own services, and to no node', async () => {
  setNetworkConfig({ talisoClientVersion: 'zvk/1' })
  setEnv('SWAP_API_BASE', `${base}/swap`)
  await network({ url: `${base}/swap/quotes` })
  await network({ url: `${base}/node` })
  setEnv('SWAP_API_BASE', '')
  setNetworkConfig({ talisoClientVersion: '' })
  expect(seen.map(({ headers }) => headers['x-taliso-client-version'])).toEqual([
    'zvk/1',
    undefined,
  ])
})

test('keeps all digits of long numbers where somebody wants them', async () => {
  answer = reply(200, '{"a":-1234567890123456789,"b":12,"c":"x \\" 1234567890123456789","d":[1.5]}')
  const { data } = await network({ url: base, exactNumbers: true })
  expect(data).toEqual({ a: '-1234567890123456789', b: 12, c: 'x " 1234567890123456789', d: [1.5] })
})

test('what a service does not know is no failure, but every other refusal is one', async () => {
  answer = reply(404, '')
  expect(await findOnService(network({ url: base }))).toBeUndefined()
  answer = reply(403, '')
  await expect(findOnService(network({ url: base }))).rejects.toMatchObject({ status: 403 })
  await expect(findOnService(Promise.resolve(''))).rejects.toThrow('empty')
})

test("a node's refusal is told from an answer of null", async () => {
  answer = reply(200, '{"jsonrpc":"2.0","id":1,"result":null}')
  expect(await askJsonRpc(base, 'tx', ['a'])).toBeNull()
  expect(JSON.parse(seen[0]?.body ?? '')).toMatchObject({ method: 'tx', params: ['a'] })

  const error = { code: -32000, message: 'Server error', cause: { name: 'UNKNOWN_ACCOUNT' } }
  answer = reply(200, JSON.stringify({ error: { ...error, data: 'no account' } }))
  const refusal = { name: 'NodeRefusal', message: 'Server error', code: -32000, data: 'no account' }
  await expect(askJsonRpc(base, 'query', {})).rejects.toMatchObject({
    ...refusal,
    reason: 'UNKNOWN_ACCOUNT',
  })
  answer = reply(200, '{"jsonrpc":"2.0","id":1}')
  await expect(askJsonRpc(base, 'query', {})).rejects.toMatchObject({
    name: 'UnexpectedHttpAnswer',
  })
})

test('serves libraries that ask for a fetch, with bytes and with its own errors', async () => {
  const bytes = new Uint8Array([0, 255, 123, 10])
  answer = response => response.writeHead(200, { 'Content-Type': 'application/grpc' }).end(bytes)
  const headers = { 'Content-Type': 'application/json' }
  const response = await networkFetch(new URL(base), { method: 'POST', headers, body: '[1]' })
  expect(new Uint8Array(await response.arrayBuffer())).toEqual(bytes)
  expect(response.headers.get('content-type')).toBe('application/grpc')
  expect(seen).toMatchObject([
    { method: 'POST', body: '[1]', headers: { 'content-type': headers['Content-Type'] } },
  ])

  answer = reply(400, '{"error":"nonce too low"}')
  const refused = networkFetch(base, { method: 'POST' })
  await expect(refused).rejects.toMatchObject({ name: 'TalisoAPI4xx', message: 'nonce too low' })
  answer = response => response.writeHead(204).end()
  expect((await networkFetch(base)).status).toBe(204)
  answer = () => undefined
  const stopped = networkFetch(base, { signal: AbortSignal.timeout(30) })
  await expect(stopped).rejects.toMatchObject({ name: 'TimeoutError' })
})

test('keeps secrets out of the logs', async () => {
  setNetworkConfig({ enableNetworkLogs: true, debugHttpResponse: true })
  const records: LogRecord[] = []
  const stop = listenLogs(record => records.push(record))
  answer = reply(200, '{"user":{"accessToken":"s3cret","name":"Ann"}}')
  await network({ url: `${base}/me`, params: { key: 's3cret' }, headers: { Cookie: 's3cret' } })
  stop()
  expect(records).toMatchObject([{ type: 'network-success', data: { user: { name: 'Ann' } } }])
  expect(JSON.stringify(records)).not.toContain('s3cret')
})
