/*
 * Answers the app's version query from the world's settings, with fixed release notes, and defines
 * a situation that sets the version to 99.0.0.
 */
import { answers, open, type Situations } from '../frame'

const notes = '1、行程详情新增速度曲线\n2、地图打开更快\n3、修复了一些已知问题'

export default answers({
  'POST /openApi/systemVersion/queryAppLatestSystemVersion': open(({ world }) => ({
    versionNo: world.setting('appVersion', '1.0.0'),
    versionDetail: notes,
    updateType: world.setting('appUpdateType', 2),
  })),
})

export const situations: Situations = {
  'new app version': (world) => {
    world.settings.appVersion = '99.0.0'
  },
}
