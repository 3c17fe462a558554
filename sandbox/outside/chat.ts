/*
 * Serves a self-contained chat page whose replies are made up in the browser, so nothing typed
 * there reaches the server. The request only supplies the visitor's name, which goes escaped into
 * the greeting. The page's script and styles are the two constants below, put into the HTML as
 * they are.
 */
import { asRecord, asText, parseJson } from '@/kit/data'
import { answers, open } from '../frame'
import { webPage } from '../webPage'

/**
 * Turns each sign that could open a tag, an entity or end an attribute into a numeric reference:
 * "<" becomes "&#60;".
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

const style = `
body { height: 100dvh; padding: 0; display: flex; flex-direction: column; font-size: 15px; background: #f3f3f3 }
main { flex: 1; overflow: auto; padding: 16px; display: flex; flex-direction: column; gap: 12px }
p { margin: 0; padding: 10px 14px; border-radius: 16px; max-width: 75%; width: fit-content; background: #fff; overflow-wrap: anywhere }
p.mine { align-self: end; background: #ff6f2e }
form { display: flex; gap: 8px; padding: 10px 12px calc(10px + env(safe-area-inset-bottom)); background: #fff }
input { flex: 1; min-width: 0; border: 0; border-radius: 22px; padding: 0 16px; font: inherit; background: #f3f3f3 }
button { height: 44px; padding: 0 20px; border: 0; border-radius: 22px; font: inherit; background: #0b1026; color: #fff }
@media (prefers-color-scheme: dark) {
  body, input { color: #f2f4fa; background: #0b0f1c }
  p, form { background: #151a2b }
  p.mine { color: #0b1026; background: #ff7d42 }
  button { color: #0b1026; background: #f2f4fa }
}`

/**
 * Each message moves the first answer to the end and schedules that one, so the three come in turn
 * and then start over. The answer is chosen before the 900 ms begin, hence quick successive
 * messages still get different ones. Lines are set as textContent, so typed markup shows as text.
 */
const script = `
const answers = ['好的，我帮您查一下，请稍等。', '请把车辆停在信号良好的地方，再试一次。', '已为您登记，门店会在今天联系您。']
const say = (text, className) => {
  const line = Object.assign(document.createElement('p'), { textContent: text, className })
  document.querySelector('main').append(line)
  line.scrollIntoView({ behavior: 'smooth' })
}
document.querySelector('form').addEventListener('submit', (event) => {
  event.preventDefault()
  const field = document.querySelector('input')
  if (!field.value.trim()) return
  say(field.value, 'mine')
  field.value = ''
  answers.push(answers.shift())
  setTimeout(say, 900, answers.at(-1), '')
})`

/** The customer service's visitor page: a colleague who always answers, if not always helpfully. */
export default answers({
  'GET /chat/visitor': open(({ query }) => {
    const visitor = asText(asRecord(parseJson(query.userParams ?? '')).visitorName, '骑士')
    const greeting = `${escaped(visitor)}，您好！我是客服小岚，请问有什么可以帮您？`
    return webPage(
      '在线客服',
      `<main aria-live="polite"><p>${greeting}</p></main>
<form><input aria-label="消息" placeholder="请输入您的问题" autocomplete="off"><button>发送</button></form>
<script>${script}</script>`,
      style,
    )
  }),
})
