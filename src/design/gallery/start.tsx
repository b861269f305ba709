import { createRoot } from 'react-dom/client'
import '../styles.css'
import { SceneList } from './scene-list.tsx'
import { ScenePage } from './scene-page.tsx'

const address = new URLSearchParams(location.search)
const scene = address.get('scene')
const scheme = address.get('scheme') === 'dark' ? 'dark' : 'light'

const root = document.getElementById('root')
if (root)
  createRoot(root).render(
    scene ? <ScenePage scene={scene} part={address.get('part')} scheme={scheme} /> : <SceneList />,
  )
