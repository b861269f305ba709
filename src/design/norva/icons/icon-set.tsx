import { createIcon } from './create-icon.tsx'

const line = (d: string) => (
  <path d={d} stroke="currentColor" strokeLinecap="round" strokeLinejoin="round" />
)

/** Stands for a drawing that is still to come. */
const undrawn = line('M2.5 2.5h11v11h-11ZM2.5 2.5l11 11M13.5 2.5l-11 11')

export const AiBubble = createIcon('AiBubble', { elements: undrawn })
export const Airplane = createIcon('Airplane', { elements: undrawn })
export const AlarmClock = createIcon('AlarmClock', { elements: undrawn })
export const ArrowDown = createIcon('ArrowDown', {
  elements: line('M8 2.5v11M3.5 9 8 13.5 12.5 9'),
})
export const ArrowLeft = createIcon('ArrowLeft', {
  elements: line('M13.5 8h-11M7 3.5 2.5 8 7 12.5'),
})
export const ArrowUp = createIcon('ArrowUp', {
  elements: line('M8 13.5v-11M3.5 7 8 2.5 12.5 7'),
})
export const Asterisk = createIcon('Asterisk', { elements: undrawn })
export const Bank = createIcon('Bank', { elements: undrawn })
export const Bell = createIcon('Bell', { elements: undrawn })
export const Bluetooth = createIcon('Bluetooth', { elements: undrawn })
export const Bug = createIcon('Bug', { elements: undrawn })
export const Bundle = createIcon('Bundle', { elements: undrawn })
export const Check = createIcon('Check', {
  elements: line('m3 8.5 3.5 3.5L13 4.5'),
})
export const CheckmarkCircle = createIcon('CheckmarkCircle', {
  elements: line('M8 14A6 6 0 1 0 8 2a6 6 0 0 0 0 12ZM5.5 8.25 7.25 10l3.25-3.75'),
})
export const ChevronAscending = createIcon('ChevronAscending', {
  elements: (
    <>
      {line('m5 6 3-3 3 3')}
      <path d="m5 10 3 3 3-3" stroke="#D5D5D5" strokeLinecap="round" strokeLinejoin="round" />
    </>
  ),
})
export const ChevronDescending = createIcon('ChevronDescending', {
  elements: (
    <>
      <path d="m5 6 3-3 3 3" stroke="#D5D5D5" strokeLinecap="round" strokeLinejoin="round" />
      {line('m5 10 3 3 3-3')}
    </>
  ),
})
export const ChevronDown = createIcon('ChevronDown', {
  elements: line('m4 6 4 4 4-4'),
})
export const ChevronLeft = createIcon('ChevronLeft', {
  elements: line('M10 4 6 8l4 4'),
})
export const ChevronRight = createIcon('ChevronRight', {
  elements: line('m6 4 4 4-4 4'),
})
export const ChevronUp = createIcon('ChevronUp', {
  elements: line('m4 10 4-4 4 4'),
})
export const ChevronUpDown = createIcon('ChevronUpDown', {
  elements: line('m5 6 3-3 3 3M5 10l3 3 3-3'),
})
export const Clock = createIcon('Clock', {
  elements: line('M8 14A6 6 0 1 0 8 2a6 6 0 0 0 0 12ZM8 4.5V8l2.5 1.5'),
})
export const ClockFill = createIcon('ClockFill', { elements: undrawn })
export const Close = createIcon('Close', {
  elements: line('m4 4 8 8M12 4l-8 8'),
})
export const CloudUpload = createIcon('CloudUpload', { elements: undrawn })
export const Compass = createIcon('Compass', {
  elements: line('M8 14A6 6 0 1 0 8 2a6 6 0 0 0 0 12ZM10.5 5.5 9 9l-3.5 1.5L7 7Z'),
})
export const Copy = createIcon('Copy', {
  elements: line(
    'M6.5 5.5h6a1 1 0 0 1 1 1v6a1 1 0 0 1-1 1h-6a1 1 0 0 1-1-1v-6a1 1 0 0 1 1-1ZM3.5 10.5a1 1 0 0 1-1-1v-6a1 1 0 0 1 1-1h6a1 1 0 0 1 1 1',
  ),
})
export const CreditCard = createIcon('CreditCard', { elements: undrawn })
export const CursorTouch = createIcon('CursorTouch', { elements: undrawn })
export const CurveDown = createIcon('CurveDown', { viewBox: '0 0 17 16', elements: undrawn })
export const CurveUp = createIcon('CurveUp', { viewBox: '0 0 17 16', elements: undrawn })
export const Delete = createIcon('Delete', { elements: undrawn })
export const DeleteCircle = createIcon('DeleteCircle', {
  elements: line('M8 14A6 6 0 1 0 8 2a6 6 0 0 0 0 12ZM6 6l4 4M10 6l-4 4'),
})
export const DeleteStop = createIcon('DeleteStop', { elements: undrawn })
export const Desktop = createIcon('Desktop', { elements: undrawn })
export const Devices = createIcon('Devices', { elements: undrawn })
export const Dollar = createIcon('Dollar', { elements: undrawn })
export const Download = createIcon('Download', { elements: undrawn })
export const Exchange = createIcon('Exchange', { elements: undrawn })
export const ExchangeFill = createIcon('ExchangeFill', { elements: undrawn })
export const ExitLogout = createIcon('ExitLogout', { elements: undrawn })
export const ExpandLeft = createIcon('ExpandLeft', { elements: undrawn })
export const ExpandRight = createIcon('ExpandRight', { elements: undrawn })
export const Experiment2 = createIcon('Experiment2', { elements: undrawn })
export const ExternalLink = createIcon('ExternalLink', {
  elements: line('M7 3.5H3.5v9h9V9M9.5 2.5h4v4M13.5 2.5 7.5 8.5'),
})
export const Eye = createIcon('Eye', { elements: undrawn })
export const EyeOff = createIcon('EyeOff', { elements: undrawn })
export const FilterSort = createIcon('FilterSort', { elements: undrawn })
export const Globe = createIcon('Globe', { elements: undrawn })
export const Heart = createIcon('Heart', { elements: undrawn })
export const Home = createIcon('Home', { elements: undrawn })
export const Information = createIcon('Information', {
  elements: line('M8 14A6 6 0 1 0 8 2a6 6 0 0 0 0 12ZM8 7.5V11M8 5v.01'),
})
export const Label = createIcon('Label', { elements: undrawn })
export const Language = createIcon('Language', { elements: undrawn })
export const Legal = createIcon('Legal', { elements: undrawn })
export const LifeRing = createIcon('LifeRing', { elements: undrawn })
export const Link = createIcon('Link', { elements: undrawn })
export const Lock = createIcon('Lock', {
  elements: line('M4 7.5h8v6H4ZM5.5 7.5V5a2.5 2.5 0 0 1 5 0v2.5'),
})
export const Moon = createIcon('Moon', { elements: undrawn })
export const More = createIcon('More', {
  elements: (
    <g fill="currentColor">
      <circle cx="3.5" cy="8" r="1" />
      <circle cx="8" cy="8" r="1" />
      <circle cx="12.5" cy="8" r="1" />
    </g>
  ),
})
export const Pay = createIcon('Pay', { elements: undrawn })
export const Pello = createIcon('Pello', { elements: undrawn })
export const PenEdit = createIcon('PenEdit', { elements: undrawn })
export const PenEditWriting = createIcon('PenEditWriting', { elements: undrawn })
export const Placeholder = createIcon('Placeholder', { elements: undrawn })
export const Planet = createIcon('Planet', { elements: undrawn })
export const Plus = createIcon('Plus', {
  elements: line('M8 3v10M3 8h10'),
})
export const QrCode = createIcon('QrCode', { elements: undrawn })
export const QrCodeScanner = createIcon('QrCodeScanner', { elements: undrawn })
export const Question = createIcon('Question', { elements: undrawn })
export const Refresh = createIcon('Refresh', { elements: undrawn })
export const Screens = createIcon('Screens', { elements: undrawn })
export const Search = createIcon('Search', {
  elements: line('M7 12A5 5 0 1 0 7 2a5 5 0 0 0 0 10ZM10.75 10.75 14 14'),
})
export const Settings = createIcon('Settings', { elements: undrawn })
export const Share = createIcon('Share', { elements: undrawn })
export const ShieldCheck = createIcon('ShieldCheck', {
  elements: line('M8 2 3 3.75V8c0 3 2.25 5 5 6 2.75-1 5-3 5-6V3.75ZM5.75 8l1.5 1.5 3-3.25'),
})
export const Snow = createIcon('Snow', { elements: undrawn })
export const SpeedFast = createIcon('SpeedFast', { elements: undrawn })
export const SpeedLow = createIcon('SpeedLow', { elements: undrawn })
export const SpeedMedium = createIcon('SpeedMedium', { elements: undrawn })
export const Star = createIcon('Star', { elements: undrawn })
export const StarFill = createIcon('StarFill', { elements: undrawn })
export const StarHalf = createIcon('StarHalf', { elements: undrawn })
export const SubArrow = createIcon('SubArrow', { elements: undrawn })
export const Sun = createIcon('Sun', { elements: undrawn })
export const Switch = createIcon('Switch', { elements: undrawn })
export const Switch2 = createIcon('Switch2', { elements: undrawn })
export const Tablet = createIcon('Tablet', { elements: undrawn })
export const TalisoLogo = createIcon('TalisoLogo', { elements: undrawn })
export const Target = createIcon('Target', { elements: undrawn })
export const Theme = createIcon('Theme', { elements: undrawn })
export const Transactions = createIcon('Transactions', { elements: undrawn })
export const TransferVertical = createIcon('TransferVertical', { elements: undrawn })
export const Trash = createIcon('Trash', { elements: undrawn })
export const TriangleDown = createIcon('TriangleDown', {
  elements: (
    <path
      d="M7.1 11.7 2.9 5a1 1 0 0 1 .9-1.5h8.4a1 1 0 0 1 .9 1.5l-4.2 6.7a1 1 0 0 1-1.8 0Z"
      fill="currentColor"
    />
  ),
})
export const TriangleUp = createIcon('TriangleUp', {
  elements: (
    <path
      d="M7.1 4.3 2.9 11a1 1 0 0 0 .9 1.5h8.4a1 1 0 0 0 .9-1.5L8.9 4.3a1 1 0 0 0-1.8 0Z"
      fill="currentColor"
    />
  ),
})
export const Unlink = createIcon('Unlink', { elements: undrawn })
export const User = createIcon('User', {
  elements: line(
    'M8 7.5a2.75 2.75 0 1 0 0-5.5 2.75 2.75 0 0 0 0 5.5ZM2.75 14a5.25 5.25 0 0 1 10.5 0',
  ),
})
export const UserAdd = createIcon('UserAdd', { elements: undrawn })
export const UserArrowRight = createIcon('UserArrowRight', { elements: undrawn })
export const UserCheck = createIcon('UserCheck', { elements: undrawn })
export const UserCircle = createIcon('UserCircle', { elements: undrawn })
export const UserDelete = createIcon('UserDelete', { elements: undrawn })
export const Warning = createIcon('Warning', {
  elements: line('M8 2.5 14.5 13.5h-13L8 2.5ZM8 6.5v3M8 11.5v.01'),
})
