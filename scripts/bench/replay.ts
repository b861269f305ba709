import { Worker } from 'node:worker_threads'

/** Answers by path and query; those to a POST by its body behind them. */
export type Answers = Map<string, string>

/** In a thread of its own, so that the service's work does not count as the wallet's. */
export async function replay(answers: Answers) {
  const worker = new Worker(`(${serveAnswers})()`, { eval: true, workerData: answers })
  const port = await new Promise(resolve => worker.once('message', resolve))
  return { baseUrl: `http://127.0.0.1:${port}`, stop: () => worker.terminate() }
}

async function serveAnswers() {
  const { createServer } = await import('node:http')
  const { parentPort, workerData } = await import('node:worker_threads')
  const server = createServer(async (request, response) => {
    let body = ''
    for await (const part of request) body += part
    response.setHeader('Content-Type', 'application/json')
    response.end(workerData.get(request.url + body))
  })
  server.listen(0, '127.0.0.1', () => {
    const address = server.address()
    parentPort?.postMessage(address instanceof Object ? address.port : undefined)
  })
}
