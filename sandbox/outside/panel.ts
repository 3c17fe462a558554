import { answers, open, reply } from '../frame'

/** Leads into the app outside "prod", where its panel drives the simulated phone and these stand-ins. */
export default answers({
  'GET /sandbox/panel': open(() =>
    reply(`<!doctype html><script>
localStorage['phone:ENV'] = '{"data":"test"}'
localStorage['phone:DevBaseUrl_test_openApi'] = JSON.stringify({ data: location.origin })
location.replace('/')
</script>`),
  ),
})
