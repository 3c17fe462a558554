import { expectReturn } from '@/community/core/expectReturn'

/**
 * Leaves for Alipay with the form that the back-end has sent. Its HTML never enters the page: only the address and the
 * fields are taken over. Returns false if it holds no form that may be sent.
 */
export function submitAlipayForm(html: string): boolean {
  const sent = new DOMParser().parseFromString(html, 'text/html').querySelector('form')
  const action = sent?.getAttribute('action') ?? ''
  if (!sent || !(action.startsWith('https://') || action.startsWith(`${location.origin}/`))) return false

  const form = document.createElement('form')
  const method = sent.getAttribute('method')?.toLowerCase() === 'get' ? 'get' : 'post'
  Object.assign(form, { action, method, hidden: true })
  for (const { name, value } of sent.querySelectorAll<HTMLInputElement>('input[name]')) {
    form.append(Object.assign(document.createElement('input'), { type: 'hidden', name, value }))
  }
  document.body.append(form)
  expectReturn()
  // A field named "submit" would hide the form's own method.
  HTMLFormElement.prototype.submit.call(form)
  return true
}
