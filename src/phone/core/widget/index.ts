export * from './action'
export { clearWidgetCache, updateCurrentCarWidget, updateCurrentCarWidgetDefault } from './bridge'
export { syncWidgetOnAppForeground } from './foreground'
export { buildCurrentCarWidgetSnapshot, WIDGET_STATE, type CarWidgetSnapshot } from './snapshot'
