import { readFile } from 'node:fs/promises'
import { extname, join, normalize, sep } from 'node:path'
import { WALLET_ORIGIN } from '../wallet-origin.ts'

const contentTypes: Record<string, string> = {
  '.css': 'text/css',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.mp4': 'video/mp4',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
  '.webm': 'video/webm',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
}

const contentPolicy = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  // styled-components writes its rules into the page.
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data: blob: https: http:",
  "media-src 'self' data: blob: https:",
  "font-src 'self' data:",
  "worker-src 'self' blob:",
  'connect-src * data: blob:',
  'frame-src https: http:',
  // An embedded app could else open a second wallet inside itself.
  "frame-ancestors 'none'",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
].join('; ')

export type PageFile = { status: number; headers: Record<string, string>; body: Buffer }

/** The file of the built page that an address of the wallet's origin stands for. */
export async function readPageFile(directory: string, url: string): Promise<PageFile> {
  const path = filePath(directory, url)
  const body = path && (await readFile(path).catch(() => undefined))
  if (body) return toPageFile(body, extname(path))
  return { status: 404, headers: { 'content-type': 'text/plain' }, body: Buffer.alloc(0) }
}

export function toPageFile(body: Buffer, extension: string): PageFile {
  return {
    status: 200,
    headers: {
      'content-type': contentTypes[extension] ?? 'application/octet-stream',
      'content-security-policy': contentPolicy,
      'cross-origin-opener-policy': 'same-origin',
      'cache-control': 'no-store',
      'x-content-type-options': 'nosniff',
    },
    body,
  }
}

function filePath(directory: string, url: string): string | undefined {
  const { origin, pathname } = new URL(url)
  if (origin !== WALLET_ORIGIN) return
  const path = normalize(join(directory, pathname))
  return path.startsWith(directory + sep) ? path : undefined
}
