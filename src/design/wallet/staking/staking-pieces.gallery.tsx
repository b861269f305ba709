import { Button } from '../../older/buttons/button.tsx'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { AccountStakeBanner } from './account-stake-banner.tsx'
import { ErrorTitleBanner } from './error-title-banner.tsx'
import {
  TableContainer,
  TableContainerColumnsRow,
  TableContainerHeader,
  TableContainerRow,
} from './table-container.tsx'
import { WarningBox } from './warning-box.tsx'

export const Banners = () => (
  <Box>
    <ErrorTitleBanner title="The transaction was not sent: the network did not accept its fee, and the one before it still waits" />
    <Box mt={4}>
      <AccountStakeBanner
        display
        title="Earn rewards"
        description="Delegate your coins to a validator and earn rewards for it."
        linkText="Learn more"
        linkUrl="https://example.com"
        cta="Stake"
      />
    </Box>
    <WarningBox>The funds can be moved again after 21 days.</WarningBox>
  </Box>
)

const delegations = [
  { validator: 'Nord Stake', amount: '12.5 ATOM', status: 'Active' },
  { validator: 'Harbour', amount: '3.08 ATOM', status: 'Ends in 4 days' },
]

export const Table = () => (
  <TableContainer>
    <TableContainerHeader title="Delegations" tooltip="What others stake for you">
      <Button small primary>
        Add
      </Button>
    </TableContainerHeader>
    <TableContainerColumnsRow>
      {['Validator', 'Amount', 'Status'].map(label => (
        <Text key={label} flex={1} fontSize={3} color="neutral.c70">
          {label}
        </Text>
      ))}
    </TableContainerColumnsRow>
    {delegations.map(row => (
      <TableContainerRow key={row.validator} onClick={() => {}}>
        {Object.values(row).map(cell => (
          <Text key={cell} flex={1} fontSize={4}>
            {cell}
          </Text>
        ))}
      </TableContainerRow>
    ))}
  </TableContainer>
)
