/*
 * Builds what is shared of a member's card and carries out the choice made in the share sheet.
 * `contentOf` supplies title, summary, link and picture, and `shareContent` either opens the
 * report page, hands a link to the app for copying, or sends the card.
 */
import { pageUrl } from '@/kit/pageUrl'
import { t } from '@/kit/text'
import { host } from '@/kit/webview'
import type { UserCard } from '@/community/api/records/member'
import { postAppMessage } from '@/community/core/appBridge'
import { configDeployAddress } from '@/community/core/appConfig'
import { cutText } from '@/community/core/format'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { useInit } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { sendCard } from '@/community/ui/share/shareOrCopy'
import { siteName, viewerShareCode } from '@/community/ui/viewer'

const SUMMARY_LENGTH = 30
/** The choices of the share sheet. */
export const Choice = { chat: 1, moments: 2, copy: 5, report: 6, block: 8 }

/**
 * The address of a card, with the sharer's code only where one is given.
 */
const linkTo = (id: string, code?: string) =>
  configDeployAddress + pageUrl('packageA/ucard/ucard', { id, code })

/**
 * A member without a signature is described by the site's own sharing text. An empty share code
 * becomes `undefined` rather than an empty parameter.
 */
export function contentOf({ is_me, user }: UserCard) {
  return {
    title: t(is_me ? 'ucard.shareMine' : 'ucard.shareTheirs', { site: siteName(), name: user.nickname }),
    desc: cutText(user.signature, SUMMARY_LENGTH) || useInit().config.share_content,
    link: linkTo(user.uid, viewerShareCode() || undefined),
    imgUrl: user.avatar,
  }
}

/** Carries out a choice of the share sheet. Returns whether the sheet closes. */
export function shareContent(card: UserCard, choice: number): boolean {
  const { title, desc, link } = contentOf(card)
  if (choice === Choice.report) {
    // A guest is left to the login check, and the sheet closes either way.
    if (judgeLoginRedirect())
      void open('/packageA/report/report', { query: { type: 'user', to_uid: card.user.uid, ...wayBack() } })
    return true
  }
  // Unlike the link in `contentOf`, this one carries no share code.
  const copiedLink = linkTo(card.user.uid)
  const scene = choice === Choice.chat ? 'WXSceneSession' : 'WXSceneTimeline'
  if (choice === Choice.copy) postAppMessage('copy', copiedLink)
  else sendCard(scene, { title, summary: desc, link }, copiedLink)
  // Copying closes the sheet everywhere, sending only outside the phone app.
  return choice === Choice.copy || !host.isPhone()
}
