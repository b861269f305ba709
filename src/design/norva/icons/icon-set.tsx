import { PictogramPaths } from '../../pictograms/pictogram.tsx'
import { createIcon } from './create-icon.tsx'
import { pictogramIcons } from './pictogram-icons.tsx'

export const {
  AiBubble,
  Airplane,
  AlarmClock,
  AppsAdd,
  ArrowDown,
  ArrowDownRight,
  ArrowLeft,
  ArrowRight,
  ArrowUp,
  ArrowUpRight,
  Asterisk,
  Bank,
  Bell,
  BellNotification,
  Bluetooth,
  Bolt,
  Book,
  BookGraduation,
  Bug,
  Bundle,
  Calendar,
  CashMachine,
  ChartBars,
  ChartBarsRounded,
  ChartCandles,
  ChartPie,
  ChartTrend,
  Check,
  CheckmarkCircle,
  CheckmarkCircleFill,
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  ChevronUp,
  ChevronUpDown,
  ClipboardCheck,
  Clock,
  ClockFill,
  Close,
  CloudUpload,
  Coffee,
  Coins,
  CoinsFill,
  Compass,
  Copy,
  CreditCard,
  CreditCardFill,
  Crosshair,
  CursorTouch,
  Delete,
  DeleteCircle,
  DeleteCircleFill,
  DeleteStop,
  Desktop,
  DesktopMobile,
  Devices,
  DocumentStack,
  Dollar,
  Download,
  Duplicate,
  Exchange,
  ExchangeFill,
  ExitLogout,
  ExpandLeft,
  ExpandRight,
  Experiment2,
  ExternalLink,
  Eye,
  EyeOff,
  FilterSort,
  Food,
  Gift,
  Globe,
  Heart,
  Home,
  HomeFill,
  Hourglass,
  Incognito,
  Information,
  InformationFill,
  Kyra,
  Label,
  Language,
  Legal,
  LifeRing,
  Link,
  Lock,
  Mail,
  Medal,
  Menu,
  Minus,
  MinusCircle,
  Mirel,
  Mobile,
  MobileArrowIn,
  Moon,
  More,
  NetworkError,
  News,
  Note,
  Pause,
  Pay,
  PayFill,
  Pello,
  PelloFolded,
  PenEdit,
  PenEditWriting,
  Picture,
  Planet,
  Plus,
  PlusCircle,
  Printer,
  QrCode,
  QrCodeScanner,
  Question,
  RecoveryKey,
  Refresh,
  Repeat,
  ScreenCharging,
  Screens,
  Search,
  Settings,
  Share,
  ShareNodes,
  ShieldCheck,
  Snow,
  SparksFill,
  SpeedFast,
  SpeedLow,
  SpeedMedium,
  Star,
  StarFill,
  StarHalf,
  StopCircle,
  SubArrow,
  Sun,
  Support,
  Switch,
  Switch2,
  SwitchRound,
  Tablet,
  TalisoDevices,
  TalisoLogo,
  Target,
  Tavro,
  Theme,
  Ticket,
  Tools,
  Transactions,
  TransferHorizontal,
  TransferVertical,
  Trash,
  TriangleDown,
  TriangleUp,
  Trophy,
  Undo,
  Unlink,
  Upload,
  User,
  UserAdd,
  UserArrowRight,
  UserCheck,
  UserCircle,
  UserDelete,
  UserEdit,
  VaultOpen,
  Wallet,
  Warning,
  WarningFill,
  Windows,
} = pictogramIcons

/** Both halves of the sort mark; the idle one stands back from the other in either scheme. */
const upper = 'M4.67 6 8 2.67 11.33 6'
const lower = 'M4.67 10 8 13.33 11.33 10'
const idleGrey = 'var(--border-muted-subtle-hover)'

export const ChevronAscending = createIcon('ChevronAscending', {
  elements: (
    <>
      <PictogramPaths pictogram={upper} />
      <PictogramPaths pictogram={lower} stroke={idleGrey} />
    </>
  ),
})

export const ChevronDescending = createIcon('ChevronDescending', {
  elements: (
    <>
      <PictogramPaths pictogram={upper} stroke={idleGrey} />
      <PictogramPaths pictogram={lower} />
    </>
  ),
})

export const CurveDown = createIcon('CurveDown', {
  viewBox: '0 0 17 16',
  elements: (
    <>
      <PictogramPaths pictogram="M1.5 2.5c4.5 0 7 3 7.4 7.8M7.2 12a1.7 1.7 0 1 0 3.4 0 1.7 1.7 0 1 0-3.4 0Z" />
      <PictogramPaths pictogram="M1.5 12h4" strokeDasharray="1 2.2" />
      <PictogramPaths pictogram="M12.5 12h4" strokeDasharray="1 2" />
    </>
  ),
})

export const CurveUp = createIcon('CurveUp', {
  viewBox: '0 0 17 16',
  elements: (
    <>
      <PictogramPaths pictogram="M1.5 13.5c4.5 0 7-3 7.4-7.8M7.2 4a1.7 1.7 0 1 0 3.4 0 1.7 1.7 0 1 0-3.4 0Z" />
      <PictogramPaths pictogram="M1.5 4h4" strokeDasharray="1 2.2" />
      <PictogramPaths pictogram="M12.5 4h4" strokeDasharray="1 2" />
    </>
  ),
})

export const Placeholder = createIcon('Placeholder', {
  elements: <path d="M2 2h12v12H2ZM2 2l12 12M14 2 2 14" stroke="currentColor" />,
})
