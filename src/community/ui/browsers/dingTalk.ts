import type { Failure } from '@/kit/failure'
import { loadScript } from '@/kit/outsideScript'
import { browserKind } from '@/kit/system'
import { t } from '@/kit/text'
import { dingTalkScript } from '@/community/core/appConfig'
import { defaultShare, type ShareContent } from '../share/defaultShare'

interface Callbacks<Result = unknown> {
  onSuccess?: (result: Result) => void
  onFail?: (reason: unknown) => void
}

/** The part of DingTalk's SDK that we use. */
interface DingTalk {
  env: { platform: string }
  ready(run: () => void): void
  biz: {
    /** `onSuccess` is called when the button is tapped. */
    navigation: { setRight(options: { show: boolean; control: boolean; text: string } & Callbacks): void }
    util: {
      share(
        options: { type: 0; url: string; title: string; content: string; image: string } & Callbacks,
      ): void
    }
  }
  runtime: {
    permission: { requestAuthCode(options: { corpId: string } & Callbacks<{ code: string }>): void }
  }
}

declare global {
  interface Window {
    dd?: DingTalk
  }
}

/** Resolves with the SDK once it is ready, or with undefined outside DingTalk. */
async function dingTalk(): Promise<DingTalk | undefined> {
  if (browserKind() !== 'dingtalk') return undefined
  await loadScript(dingTalkScript)
  const { dd } = window
  if (!dd || dd.env.platform === 'notInDingTalk') return undefined
  await new Promise<void>((resolve) => dd.ready(resolve))
  return dd
}

/** Requests the code with which the back-end identifies the DingTalk user. */
export async function requestAuthCode(corpId: string): Promise<string> {
  const dd = await dingTalk()
  return new Promise((resolve, reject) => {
    const fail = () => reject({ code: 0, message: t('failure.dingTalk') } satisfies Failure)
    if (!dd) return fail()
    dd.runtime.permission.requestAuthCode({ corpId, onSuccess: ({ code }) => resolve(code), onFail: fail })
  })
}

/** Adds a share button to DingTalk's title bar. It shares what `content` returns when it is tapped. */
export async function ddShare(content: () => ShareContent): Promise<void> {
  const dd = await dingTalk().catch(() => undefined)
  dd?.biz.navigation.setRight({
    show: true,
    control: true,
    text: t('share.button'),
    onSuccess() {
      const { title, desc, link, imgUrl } = content()
      dd.biz.util.share({ type: 0, url: link, title, content: desc, image: imgUrl })
    },
  })
}

export async function defaultDdShare(): Promise<void> {
  if (browserKind() === 'dingtalk') await ddShare(defaultShare)
}
