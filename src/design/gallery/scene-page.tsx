import { Component, type ReactNode, use, useEffect } from 'react'
import type { Scheme } from '../palette.ts'
import { SceneSurroundings } from './scene-surroundings.tsx'
import { type SceneParts, scenes } from './scenes.ts'

type Props = { scene: string; part: string | null; scheme: Scheme }

/** One scene and nothing else, so that tests and screenshots see only its elements. */
export function ScenePage(props: Props) {
  return (
    <SceneFailure>
      <SceneSurroundings scheme={props.scheme}>
        <Scene {...props} />
      </SceneSurroundings>
    </SceneFailure>
  )
}

const loaded = new Map<string, Promise<SceneParts>>()

function loadScene(scene: string): Promise<SceneParts> {
  const load = scenes.get(scene)
  const parts = loaded.get(scene) ?? load?.() ?? Promise.reject(new Error(`No scene ${scene}`))
  loaded.set(scene, parts)
  return parts
}

function Scene({ scene, part }: Props) {
  const parts = use(loadScene(scene))
  useEffect(() => {
    document.fonts.ready.then(() => announce('ready'))
  }, [])

  if (part) {
    const Part = parts[part]
    if (!Part) throw new Error(`${scene} has no part ${part}: ${Object.keys(parts).join(', ')}`)
    return <Part />
  }
  return (
    <div className="flex flex-col gap-32">
      {Object.entries(parts).map(([name, Part]) => (
        <section key={name} aria-label={name}>
          <p className="mb-12 body-3 text-muted">{splitWords(name)}</p>
          <Part />
        </section>
      ))}
    </div>
  )
}

class SceneFailure extends Component<{ children: ReactNode }, { error?: Error }> {
  override state: { error?: Error } = {}
  static getDerivedStateFromError = (error: Error) => ({ error })
  override componentDidCatch() {
    announce('failed')
  }
  override render() {
    const { error } = this.state
    return error ? <pre role="alert">{error.stack}</pre> : this.props.children
  }
}

/** Tests and screenshots wait for it. */
function announce(state: 'ready' | 'failed') {
  document.body.dataset.scene = state
}

const splitWords = (name: string) => name.replace(/(?<=[a-z0-9])(?=[A-Z])/g, ' ')
