import { asText } from '@/kit/data'
import { answers } from '../frame'
import { signAutoLogin } from '../world/autoLogin'

export default answers({
  'POST /openApi/agr/getAutoLoginUrl': ({ data, origin, rider, world }) => {
    const fields = { ...signAutoLogin(world, rider), redirect: asText(data.dbredirect) }
    const query = Object.entries(fields).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    return `${origin}/#/pages/auto-login/auto-login?${query.join('&')}`
  },
})
