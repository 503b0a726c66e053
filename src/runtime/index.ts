export { createNavigator, type Navigator, type NavigatorOptions } from './navigator'
export { followHistory } from './browser-history'
export { createEvents } from './events'
export { afterPaint, tapAnswered } from './after-paint'
export { addUnit, calculateRpx, frameElement, frameMode, rpxToPx } from './frame'
export {
  closeDialog,
  dialogTexts,
  hideLoading,
  hideToast,
  openLoading,
  showActionSheet,
  showLoading,
  showModal,
  showToast,
  withLoading,
  type ModalOptions,
} from './overlays'
export {
  navigatorKey,
  onBackPress,
  onHide,
  onLoad,
  onPageScroll,
  onPullDownRefresh,
  onReachBottom,
  onShow,
  onUnload,
  pageKey,
  useBackLayer,
  usePage,
} from './page'
export { callHooks, type PageInstance } from './page-instance'
export { tabBar, type TabBarItem } from './tab-bar'
export type * from './types'
export { default as PageStack } from './PageStack.vue'
