export * from './action'
export { clearWidgetCache, updateCurrentCarWidget, updateCurrentCarWidgetDefault } from './bridge'
export { syncWidgetOnAppForeground, type WidgetVehicle } from './foreground'
export { buildCurrentCarWidgetSnapshot, WIDGET_STATE, type CarWidgetSnapshot } from './snapshot'
