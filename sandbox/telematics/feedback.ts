import { answers } from '../frame'

export default answers({
  'GET /openApi/afterSalesFeedback/queryAfterSalesFeedbackUnReadCount': () => ({ count: 1 }),
})
