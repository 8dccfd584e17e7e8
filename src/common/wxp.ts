/**
 * The door to the phone: everything above this floor reaches screens, dialogs and the phone's
 * services through here.
 */
export {
  isAsking,
  offerSettings,
  painted,
  pause,
  showActionSheet,
  showChoice,
  showLoading,
  showMessage,
  showModal,
  showReason,
  showToast,
  untilFree,
  whileLoggingIn,
} from '@/platform/dialogs'
export { hasActedSince, noteLoaded, noteShown } from '@/platform/browser/taps'
export {
  bringTyped,
  forgetTyped,
  takeTyped,
  typeAhead,
  type TypedAhead,
} from '@/platform/browser/typedAhead'
export { isIphone } from '@/platform/iphone'
export { compress } from '@/platform/pictures'
export { platform } from '@/platform/platform'
export type {
  BluetoothPrinter,
  HttpAnswer,
  LowEnergyDevice,
  PictureOutcome,
  ShareContent,
  UploadTask,
} from '@/platform/services'
export {
  ALLOW_IN_SETTINGS,
  BLUETOOTH_OFF,
  NOT_CONNECTED,
  TransportError,
} from '@/platform/services'
export type { Options } from '@/platform/screens/place'
export type { Screen } from '@/platform/screens/screen'
export { showAddress } from '@/platform/screens/history'
export { loadMissing, offerRetry } from '@/platform/screens/missingCode'
export { fetchAhead, routeNamed } from '@/platform/screens/registry'
export type { ScreenDefinitions } from '@/platform/screens/registry'
export {
  back,
  backTo,
  closeScreen,
  currentRoute,
  findScreen,
  goHome,
  hasUnsavedAbove,
  holdsUnsaved,
  isOpen,
  leave,
  onScreenLoad,
  onStackChange,
  open,
  openGate,
  redirect,
  relaunch,
  screenBelow,
  setOwner,
  topScreen,
} from '@/platform/screens/stack'
export {
  anyScreen,
  exposeOperations,
  onHide,
  onLeave,
  onOperatorBack,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onReturn,
  onShare,
  onShow,
  onUnload,
  undisturbed,
  useBar,
  useDelayedBack,
  useOptions,
  useScreen,
  useScrollToTop,
  useStillness,
  useUndisturbed,
} from '@/platform/screens/useScreen'
