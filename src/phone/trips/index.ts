export { formateTime } from './model'
export { default as TripFigure } from './TripFigure.vue'
