/*
 * Gives the app one table of back-end paths and builds the two web addresses that differ by
 * environment. Callers pass an entry as the `url` of a request, as the reports in `api.ts` do, so
 * an entry holds a path without a host. The two web addresses are complete instead, and share
 * `webOrigin` so that they can't point to different environments. Some paths stand under two
 * names, such as `sendTaskJson` and `saveSendTaskWithJson`, or `uploadFile` and
 * `feedbackUploadFile`; if such a path changes, both entries must change.
 */
import { ENV } from './http/environment'
import { settings } from './settings'

/** The back-end's paths by name; `request` prefixes the current environment's base URL. */
export const BaseUrl = {
  // Login, session and device records
  pwdLogin: '/openApi/user/pwd/login',
  phoneRegister: '/openApi/user/register/login/phone',
  emailLogin: '/openApi/user/register/login/email',
  wxLogin: '/openApi/user/wx/login',
  wxRegister: '/openApi/user/wx/register/login',
  appleIdLogin: '/openApi/user/appleId/login',
  appleRegister: '/openApi/user/appleId/register/login',
  Logout: '/openApi/logout',
  saveClientId: '/openApi/saveAppClient',
  updateCurrentUserLoginExInfo: '/openApi/user/updateCurrentUserLoginExInfo',
  undateLoginInfo: '/openApi/user/updateLoginLnglat',
  addLog: '/openApi/appOpt/blueLog',
  trackBatch: '/openApi/track/batch',
  queryAppLatestSystemVersion: '/openApi/systemVersion/queryAppLatestSystemVersion',

  // Verification codes
  acquireVerifyCode: '/openApi/verify/acquireVerifyCode',
  getSmsCode: '/openApi/send/sms/code',
  checkSmsCode: '/openApi/check/sms/code',
  getEmailCode: '/openApi/send/email/code',
  checkEmailCode: '/openApi/check/email/code',

  // User account and profile
  getUserInfo: '/openApi/user/getUserInfo',
  getCurrentUserInfoWithAgr: '/openApi/user/getCurrentUserInfoWithAgr',
  modifyUserInfo: '/openApi/user/modifyUserInfo',
  savaUserImage: '/openApi/user/savaUserImage',
  updateBindPhone: '/openApi/user/update/bind/phone',
  updateBindEmail: '/openApi/user/update/bind/email',
  editUserPwd: '/openApi/userCenter/editUserPwd',
  modifyResetPwd: '/openApi/user/modifyResetPwd',
  modifyNewPwd: '/openApi/user/modifyNewPwd',
  modifyForgetPwdByPhone: '/openApi/user/modifyForgetPwdByPhone',
  modifyForgetPwdByEmail: '/openApi/user/modifyForgetPwdByEmail',
  userbindWx: '/openApi/user/bind/wx',
  userUnbindWx: '/openApi/user/unbind/wx',
  userBindApple: '/openApi/user/bind/appleId',
  userUnbindApple: '/openApi/user/unbind/appleId',
  userldSocial: '/openApi/userSocial/userId/social',
  disableUserBySelf: '/openApi/user/disableUserBySelf',
  getAutoLoginUrl: '/openApi/agr/getAutoLoginUrl',

  // Regions
  getProvinceList: '/openApi/getProvinceList',
  getCityList: '/openApi/getCityList',
  getDistrictList: '/openApi/getDistrictList',

  // Vehicles, binding and status
  getCarList: '/openApi/cars/getCarsByAppUser',
  queryAllCarByVin: '/openApi/cars/queryAllCarByPage',
  userBindCar: '/openApi/userCarBind/v2/bindCarByVin',
  userUnbindCar: '/openApi/user/unbind/car',
  userTerminalBindSave: '/openApi/userTerminalBind/saveAndUpdate',
  carDetailInfo: '/openApi/cars/detailInfoExt',
  updateNormalInfo: '/openApi/cars/updateNormalInfo',
  modifyUseState: '/openApi/car/modifyUseState',
  getRealTimeDataByVins: '/openApi/converge/getRecentlyDataByVins',
  queryCarStatus: '/openApi/converge/getRecentlyGpsStatusAndTerParams',
  getTerminalParam: '/openApi/cars/getTerParamVal',
  getTerParamValList: '/openApi/cars/app/v1/getTerParamValList',
  carPushSetSave: '/openApi/carPushSet/save',
  commonImage: '/openApi/commonImage/queryList',

  // Remote parameter tasks
  sendTask: '/openApi/task/saveSendTaskByTer',
  sendTaskJson: '/openApi/task/saveSendTaskWithJson',
  saveSendTaskWithJson: '/openApi/task/saveSendTaskWithJson',
  queryTask: '/openApi/task/getLaskTask',
  queryLastTaskListByTaskParamCode: '/openApi/task/queryLastTaskListByTaskParamCode',

  // NFC keys
  nfcKeyQueryList: '/openApi/nfcKey/queryListByTerId',
  nfcKeyAdd: '/openApi/nfcKey/app/v1/addKey',
  nfcKeyUpdateName: '/openApi/nfcKey/updateKeyName',
  nfcKeyInvalidate: '/openApi/nfcKey/app/v1/invalidateKey',

  // Firmware upgrades
  queryPartsList: '/openApi/v2/otaApp/queryPartsList',
  queryTaskStatus: '/openApi/v2/otaApp/queryTaskStatus',
  queryTaskCount: '/openApi/otaApp/queryTaskCount',
  startTask: '/openApi/v2/otaApp/startTask',
  queryOtaCondition: '/openApi/v2/otaApp/queryOtaCondition',
  queryOtaReminder: '/openApi/v2/otaApp/queryOtaReminder',

  // Trips, tracks and riding statistics
  getSubRoute: '/openApi/subRoute/app/v2/queryListByPage',
  delSubRoute: '/openApi/subRoute/app/v1/deleteById',
  queryHistoryTrackDetail: '/openApi/historytrack/queryHistoryTrackDetail',
  queryRouteStat: '/openApi/subRoute/app/v1/queryRouteStat',
  queryDayRouteStat: '/openApi/subRoute/app/v2/queryRouteStatList',
  getTodayMileageData: '/openApi/subRoute/app/queryTodayRouteNumAndMileage',
  getCarBindDaysAndMileage: '/openApi/subRoute/app/queryCarBindDaysAndMileage',
  queryEjectionList: '/openApi/alarm/app/v1/queryEjectionAlarmByPage',

  // Ride reports
  ridingReportGetReport: '/openApi/ride-report/getReport',
  ridingReportLatest: '/openApi/ride-report/latest',

  // Electronic fence
  fenceList: '/openApi/fence/list',
  fenceAdd: '/openApi/fence/add',
  fenceUpdate: '/openApi/fence/update',

  // Alarms
  getAlarmHisListForAPP: '/openApi/alarm/getAlarmHisListForAPP',
  queryUnreadAlarmState: '/openApi/user/getCurrentUserUnreadAlarmState',
  deleteUnreadAlarmState: '/openApi/user/delCurrentUserUnreadAlarmState',

  // Messages and notices
  queryMyMsgByPage: '/openApi/userMsgNotice/app/v1/queryPage',
  queryMsgById: '/openApi/userMsgNotice/app/v1/queryByld',
  updateStateByMsgId: '/openApi/userMsgNotice/app/v1/updateStateByMsgId',
  getMsgUnreadState: '/openApi/userMsgNotice/app/v1/getMsgUnreadState',
  queryNoticeList: '/openApi/news/getUnNotifationNewsList',
  readNotice: '/openApi/news/recordNotifationNewsClient',

  // Documents, fault codes and dictionary
  getDocumentsList: '/openApi/documentsApi/getDocumentsList',
  getDocumentDetail: '/openApi/documentsApi/getDocumentDetail',
  getCatalogTree: '/openApi/documentsApi/getCatalogTree',
  queryCataLogTreeByTenantId: '/openApi/documentsApi/getCatalogTreeByTenantId',
  getTagsList: '/openApi/documentsApi/getTagList',
  queryDocOrFaultList: '/openApi/documentsApi/getDocumentsAndFaultList',
  queryDocListUseMost: '/openApi/documentsApi/getDocumentsUseMost',
  listForKoRun: '/openApi/faultDefinitionTra/listForKoRun',
  queryDicOptions: '/openApi/dictionary/selectOptions',

  // Car models, goods and sales leads
  allCarModelList: '/openApi/carModel/queryPage',
  modelDetailImg: '/openApi/carModel/detailImg',
  modelQueryCarModelExtendg: '/openApi/carModel/queryCarModelExtend',
  queryCarModelList: '/openApi/carModel/queryPageNoLogin',
  queryCarModelListV2: '/openApi/carModel/queryPageNoLoginV2',
  queryCarModelNews: '/openApi/carModel/queryPageNewsNoLogin',
  queryCarModelDoc: '/openApi/documentsApi/getDocumentsByModelId',
  queryParamConfig: '/openApi/carModel/paramConfigSetDetail',
  querySpu: '/openApi/goodsSpu/querySpuByCarModelId',
  queryAttrAndSku: '/openApi/goodsSku/queryAttrListAndSkuListBySpuId',
  queryGoodsInfo: '/openApi/goodsSku/queryGoodsSkuListByCarModelId',
  testDrive: '/openApi/driveAppointment/saveDriveAppointmentByUser',
  priceInquiry: '/openApi/priceInquiryRecord/savePriceInquiryRecordByUser',

  // Team rides
  createTeam: '/openApi/ridingTeamApi/createTeam',
  updateTeam: '/openApi/ridingTeamApi/updateTeam',
  joinTeam: '/openApi/ridingTeamApi/joinTeam',
  exitTeam: '/openApi/ridingTeamApi/exitTeam',
  disbandTeam: '/openApi/ridingTeamApi/disbandTeam',
  deleteTeamMember: '/openApi/ridingTeamApi/deleteTeamMember',
  getTeamMemberDetail: '/openApi/ridingTeamApi/getTeamMemberDetail',
  setDestination: '/openApi/ridingTeamApi/setDestination',
  getRidingTeamInfo: '/openApi/ridingTeamApi/getRidingTeamInfo',

  // Race centre
  raceCenterBanner: '/openApi/race/v1/banner',
  raceCenterEvents: '/openApi/race/v1/events',
  raceCenterDetail: '/openApi/race/v1/detail',
  raceCenterScoreboard: '/openApi/race/v1/scoreboard',
  raceCenterRankings: '/openApi/race/v1/rankings',

  // After-sales feedback and complaints
  uploadFile: '/openApi/afterSalesFeedback/uploadFile',
  saveComplaint: '/openApi/afterSalesFeedback/saveAfterSalesFeedback',
  queryComplaintList: '/openApi/afterSalesFeedback/queryByPage',
  feedbackUploadFile: '/openApi/afterSalesFeedback/uploadFile',
  feedbackSaveAfterSalesFeedback: '/openApi/afterSalesFeedback/saveAfterSalesFeedback',
  feedbackSaveAfterSalesFeedbackReply: '/openApi/afterSalesFeedback/saveAfterSalesFeedbackReply',
  feedbackQueryByPage: '/openApi/afterSalesFeedback/queryByPage',
  feedbackUnReadCount: '/openApi/afterSalesFeedback/queryAfterSalesFeedbackUnReadCount',
  feedbackRead: '/openApi/afterSalesFeedback/read',
  feedbackQueryAfterSalesFeedbackConversation:
    '/openApi/afterSalesFeedback/queryAfterSalesFeedbackConversation',
  queryHelpioFeedback: '/openApi/afterSalesFeedback/queryHelpioFeedback',

  // Service orders and payment
  orderList: '/openApi/orderHeader/list',
  createOrder: '/openApi/orderHeader/saveForDepositAmount',
  orderPay: '/openApi/orderHeader/payForDepositAmount',
  queryOrderWx: '/openApi/orderHeader/queryOrderWx',
  queryOrderAli: '/openApi/orderHeader/queryOrderAli',
  queryOrderThird: '/openApi/orderHeader/queryOrderThird',
  orderDelete: '/openApi/orderItem/delete',

  // Dealer shops
  preSaleShopList: '/openApi/dms/preSaleShopList',
  queryShopList: '/openApi/channelShop/app/v1/queryShopByPage',

  // Map web service
  amapDatasearch: '/amapApi/v3/assistant/inputtips',
  amapGeocodeRegeo: '/amapApi/v3/geocode/regeo',

  // Always empty: these two depend on the environment, so the functions below return them.
  h5ReportBase: '',
  appDownloadBase: '',
} as const

const webOrigin = (): string => (ENV === 'test' || ENV === 'test_local' ? settings.testWeb : settings.openApi)

/** The page from which the app is downloaded. */
export function getAppDownloadBase(): string {
  // The result ends with a slash, so a caller can append a file name or a query directly, but not
  // a path with a slash of its own.
  return `${webOrigin()}/lf/`
}

/** The web page of a shared ride report; callers append their query. */
export function getH5ReportBase(): string {
  // A report shared from a test environment opens on the test web site, as its origin comes from
  // the same choice as the download page. The slash before the query is part of the result: with
  // "?id=1" appended, the address ends in "/app/share/?id=1".
  return `${webOrigin()}/app/share/`
}
