/**
 * The door to the phone: everything above this floor reaches screens, dialogs and the phone's
 * services through here.
 */
export {
  isAsking,
  pause,
  showActionSheet,
  showLoading,
  showMessage,
  showModal,
  showToast,
} from '@/platform/dialogs'
export { compress } from '@/platform/pictures'
export { platform } from '@/platform/platform'
export type { ShareContent, UploadTask } from '@/platform/services'
export { TransportError } from '@/platform/services'
export type { Options } from '@/platform/screens/place'
export type { Screen } from '@/platform/screens/screen'
export { loadScreen, routeNamed } from '@/platform/screens/registry'
export type { ScreenDefinition, ScreenDefinitions } from '@/platform/screens/registry'
export {
  back,
  backTo,
  closeScreen,
  currentRoute,
  findScreen,
  goHome,
  leave,
  onScreenLoad,
  open,
  redirect,
  relaunch,
  screenBelow,
  topScreen,
} from '@/platform/screens/stack'
export {
  exposeOperations,
  onHide,
  onLeave,
  onOperatorBack,
  onPullDownRefresh,
  onReachBottom,
  onReady,
  onShare,
  onShow,
  onUnload,
  useBar,
  useDelayedBack,
  useOptions,
  useScreen,
  useUndisturbed,
} from '@/platform/screens/useScreen'
