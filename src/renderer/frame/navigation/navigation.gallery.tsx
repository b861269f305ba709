import { useRef, useState } from 'react'
import { SideBarView } from './main-side-bar.tsx'

const noRoomMissing = () => true

function Bar({ startsCollapsed = false }: { startsCollapsed?: boolean }) {
  const [collapsed, setCollapsed] = useState(startsCollapsed)
  const [active, setActive] = useState('accounts')
  return (
    <div className="h-[520px] border border-muted-subtle">
      <SideBarView
        navRef={useRef(null)}
        collapsed={collapsed}
        handleCollapsedChange={setCollapsed}
        active={active as 'home'}
        handleActiveChange={setActive}
        hasRoom={noRoomMissing}
        earnLabel="Earn"
        isPayTabEnabled={false}
        isAccountsDisabled={false}
        isCardDisabled
        isDiscoverDisabled
      />
    </div>
  )
}

export const SideBars = () => (
  <div className="flex gap-32">
    <Bar />
    <Bar startsCollapsed />
  </div>
)
