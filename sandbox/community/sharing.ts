/*
 * Gives a board or a post the texts, pictures and QR code for a poster, and a post the title,
 * description and picture for a shared link. The `type` in the request picks the board; anything
 * else is treated as a post.
 */
import { renderSVG } from 'uqr'
import { asNumber } from '@/kit/data'
import { answers, open, refuse } from '../frame'
import { boards } from '../world/community/boards'
import { postDetailRecord } from '../world/community/postDetails'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { boardRecord, pictureAddress, viewOf } from '../world/community/records'
import { readablePost } from './posts'

// What a shared link and a poster show.

export default answers({
  'GET /agapi/com/getShareContent': open((call) => {
    const { origin, world, data } = call
    const page = data.type === 'forum' ? 'forum-detail/normal?fid' : 'post-page/post-page?id'
    // For a board with id 345 the link ends in `/packageA/forum-detail/normal?fid=345`. The route
    // stands after the `#`, so the browser keeps it to itself and doesn't send it to the server.
    const link = `${origin}/hybrid/html/cmty/#/packageA/${page}=${asNumber(data.id)}`
    // The SVG must be encoded, because a bare `#` in a data address would cut it off there.
    const code = `data:image/svg+xml,${encodeURIComponent(renderSVG(link))}`
    if (data.type === 'forum') {
      const board = boards(world).find(({ id }) => id === Number(data.id)) ?? refuse(400, '版块不存在')
      // Completes a relative path with the origin and leaves a full address as it is.
      const logo = new URL(board.picture, origin).href
      const { name, title, post_count, member_count } = boardRecord(board, viewOf(call))
      const featured = posts(world).all.filter((post) => post.board === board && post.marks.essence)
      return {
        name,
        title,
        logo,
        background: logo,
        share_background: logo,
        post_count,
        member_count,
        essence_count: featured.length,
        summary: title,
        sum_code: code,
      }
    }
    const post = readablePost(call)
    const record = postDetailRecord(post, viewOf(call))
    const { type, is_weibo, title, content, cover, image, video_cover, user } = record
    const share_background = pictureAddress('scene-dusk-1', origin)
    return {
      type,
      is_weibo,
      title,
      content,
      cover,
      image,
      video_cover,
      user,
      share_background,
      sum_code: code,
    }
  }),
  'POST /agapi/com/shareConfig': open((call) => {
    const { title, summary, cover } = postRecord(readablePost(call), viewOf(call))
    // A post without a title shares the first 30 characters of its summary instead.
    return { title: title || summary.slice(0, 30), desc: summary.slice(0, 80), link: '', imgUrl: cover }
  }),
})
