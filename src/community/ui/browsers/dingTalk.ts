import type { Failure } from '@/kit/failure'
import { loadScript } from '@/kit/outsideScript'
import { browserKind } from '@/kit/system'
import { t } from '@/kit/text'
import { dingTalkScript } from '@/community/core/appConfig'
import { defaultShare, type ShareContent } from '../share/defaultShare'

interface Answers<Result = unknown> {
  onSuccess?: (result: Result) => void
  onFail?: (reason: unknown) => void
}

/** What we use of DingTalk's interface for web pages. */
interface DingTalk {
  env: { platform: string }
  ready(run: () => void): void
  biz: {
    /** A tap on the button is its success. */
    navigation: { setRight(options: { show: boolean; control: boolean; text: string } & Answers): void }
    util: {
      share(options: { type: 0; url: string; title: string; content: string; image: string } & Answers): void
    }
  }
  runtime: {
    permission: { requestAuthCode(options: { corpId: string } & Answers<{ code: string }>): void }
  }
}

declare global {
  interface Window {
    dd?: DingTalk
  }
}

/** Its interface once it is ready; nothing outside DingTalk. */
async function dingTalk(): Promise<DingTalk | undefined> {
  if (browserKind() !== 'dingtalk') return undefined
  await loadScript(dingTalkScript)
  const { dd } = window
  if (!dd || dd.env.platform === 'notInDingTalk') return undefined
  await new Promise<void>((resolve) => dd.ready(resolve))
  return dd
}

/** A code that proves to the back-end who uses DingTalk here. */
export async function requestAuthCode(corpId: string): Promise<string> {
  const dd = await dingTalk()
  return new Promise((resolve, reject) => {
    const fail = () => reject({ code: 0, message: t('failure.dingTalk') } satisfies Failure)
    if (!dd) return fail()
    dd.runtime.permission.requestAuthCode({ corpId, onSuccess: ({ code }) => resolve(code), onFail: fail })
  })
}

/** Gives DingTalk's title bar a button that shares this. */
export async function ddShare({ title, desc, link, imgUrl }: ShareContent): Promise<void> {
  const dd = await dingTalk().catch(() => undefined)
  dd?.biz.navigation.setRight({
    show: true,
    control: true,
    text: t('share.button'),
    onSuccess: () => dd.biz.util.share({ type: 0, url: link, title, content: desc, image: imgUrl }),
  })
}

export async function defaultDdShare(): Promise<void> {
  if (browserKind() === 'dingtalk') await ddShare(defaultShare())
}
