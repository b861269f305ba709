import { useState } from 'react'
import { getEnv } from '#core/env/env.ts'
import { HubPanel } from './hub-panel.tsx'
import { createHubTransport } from './hub-transport.ts'

const ROLE = 'tool'

/** The wallet's own end of the line. */
export function HubFooter() {
  const [transport] = useState(() => createHubTransport({ role: ROLE, name: 'Wallet' }))
  const [hubUrl, setHubUrl] = useState(() => getEnv('DEVELOPER_HUB_URL'))
  const [target, setTarget] = useState('')
  return <HubPanel {...{ transport, role: ROLE, target, setTarget, hubUrl, setHubUrl }} />
}
