import { IconButton } from '../../controls/icon-button.tsx'
import { More } from '../../icons/icon-set.tsx'
import { Tag } from '../../media/tag.tsx'
import {
  DescriptionItem,
  DescriptionItemLabel,
  DescriptionItemLeading,
  DescriptionItemTrailing,
  DescriptionItemValue,
} from './description-item.tsx'
import {
  NavBar,
  NavBarBackButton,
  NavBarCoinCapsule,
  NavBarDescription,
  NavBarLeading,
  NavBarTitle,
  NavBarTrailing,
} from './nav-bar.tsx'
import { SectionHeader, SectionHeaderAddon, SectionHeaderTitle } from './section-header.tsx'
import {
  Subheader,
  SubheaderCount,
  SubheaderInfo,
  SubheaderRow,
  SubheaderShowMore,
  SubheaderTitle,
} from './subheader.tsx'

export const NavBars = () => (
  <div className="flex flex-col gap-16">
    <NavBar aria-label="One">
      <NavBarBackButton />
      <NavBarLeading>
        <NavBarTitle>Accounts</NavBarTitle>
        <NavBarDescription>12 accounts on 5 networks</NavBarDescription>
      </NavBarLeading>
      <NavBarTrailing>
        <IconButton appearance="gray" size="sm" icon={More} aria-label="More" />
      </NavBarTrailing>
    </NavBar>
    <NavBar aria-label="Two">
      <NavBarBackButton />
      <NavBarCoinCapsule
        ticker="BTC"
        leadingContent={<span className="size-24 rounded-full bg-crypto-bitcoin" />}
      />
    </NavBar>
  </div>
)

export const Subheaders = () => (
  <div className="flex w-400 flex-col gap-24">
    <Subheader>
      <SubheaderRow onClick={() => {}} data-testid="row">
        <SubheaderTitle>Assets</SubheaderTitle>
        <SubheaderCount value={12} />
        <SubheaderInfo onClick={() => {}} />
        <SubheaderShowMore />
      </SubheaderRow>
    </Subheader>
    <Subheader>
      <SubheaderRow>
        <SubheaderTitle>A title that is far too long to stand in one line</SubheaderTitle>
        <SubheaderCount value={3} format={value => `${value} items`} />
      </SubheaderRow>
    </Subheader>
    <SectionHeader>
      <SectionHeaderTitle>Today</SectionHeaderTitle>
    </SectionHeader>
    <SectionHeader appearance="plain">
      <SectionHeaderTitle>Yesterday</SectionHeaderTitle>
      <SectionHeaderAddon>
        <Tag label="3" size="sm" />
      </SectionHeaderAddon>
    </SectionHeader>
  </div>
)

const address = 'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'

export const DescriptionItems = () => (
  <div className="flex w-400 flex-col gap-12">
    {(['end', 'start'] as const).map(priority => (
      <DescriptionItem key={priority} priority={priority}>
        <DescriptionItemLeading>
          <DescriptionItemLabel>Address of the recipient</DescriptionItemLabel>
        </DescriptionItemLeading>
        <DescriptionItemTrailing>
          <DescriptionItemValue>{address}</DescriptionItemValue>
        </DescriptionItemTrailing>
      </DescriptionItem>
    ))}
    <DescriptionItem size="sm">
      <DescriptionItemLeading>
        <DescriptionItemLabel>Fees</DescriptionItemLabel>
      </DescriptionItemLeading>
      <DescriptionItemTrailing>
        <DescriptionItemValue>0.00012 BTC</DescriptionItemValue>
      </DescriptionItemTrailing>
    </DescriptionItem>
  </div>
)
