/*
 * Reads and changes what members show about themselves: card, name, avatar, background, school and
 * company. Requests that can be refused make their checks before they write, so a refusal leaves
 * the data as it was. Name, gender and avatar are written to the rider, the signature to the
 * member, and photos and background to the profile.
 */
import { asNumber, asText } from '@/kit/data'
import { words } from '@/kit/fields'
import { answers, open, refuse, type RiderCall } from '../frame'
import { audit } from '../world/community/audit'
import { initConfig } from '../world/community/initConfig'
import { members } from '../world/community/members'
import { companies, ownProfile, type Profile, profileOf, schools } from '../world/community/profiles'
import { uploads } from '../world/uploads'

/** Stores a picture that was sent as a data URL, and returns its path. */
export function keepPicture({ world, data }: RiderCall): string {
  // Text that is no base64 image data URL gives no match, so type stays undefined and the next
  // line refuses it.
  const [, type, bytes = ''] = /^data:(image\/[\w+.-]+);base64,(.+)$/.exec(asText(data.base64)) ?? []
  if (!type) return refuse(400, '图片格式错误')
  return uploads(world).keep(new File([Buffer.from(bytes, 'base64')], 'picture', { type }))
}

const FEMALE = 2

/** The photos with the ids that were sent: those that the card has already, and new uploads. */
function photosOf(call: RiderCall): Profile['photos'] {
  // Keeps the order in which the ids were sent. Each id is looked up on the card first and then
  // among the uploads, and one unknown id refuses the whole list.
  return words(call.data.picture)
    .map(Number)
    .map((id) => ({
      id,
      path:
        ownProfile(call).photos.find((photo) => photo.id === id)?.path ??
        uploads(call.world).pathOf(id) ??
        refuse(400, '图片不存在'),
    }))
}

export default answers({
  'POST /agapi/user/editUserCardInfo'(call) {
    const { data, world, rider } = call
    audit({ content: data.signature })
    // photosOf may refuse, so it runs before anything is stored; the signature then stays
    // unchanged too.
    ownProfile(call).photos = photosOf(call)
    members(world).of(rider).signature = asText(data.signature)
    return '保存成功'
  },
  'POST /agapi/user/perfectUserInfo'({ data, world, rider }) {
    const nickname = asText(data.nickname).trim()
    audit({ content: nickname })
    // The name is trimmed above, so one made of spaces alone is refused here as empty.
    if (!nickname) return refuse(400, '请输入昵称')
    // The rider's own entry is skipped, so saving an unchanged name works.
    const isTaken = members(world).all.some(
      (member) => member.nickname === nickname && member.uid !== rider.userId,
    )
    if (isTaken) return refuse(409, '用户昵称已存在')
    Object.assign(rider, { nickName: nickname, gender: asNumber(data.sex) })
    const { default_avatar, default_female_avatar } = initConfig('')
    // Only a default avatar follows the gender, and an uploaded one is kept. The new gender must
    // already be on the rider, because the next line reads it.
    if ([default_avatar, default_female_avatar].includes(rider.userImg)) {
      rider.userImg = rider.gender === FEMALE ? default_female_avatar : default_avatar
    }
    members(world).of(rider).sex = asNumber(data.sex)
    return '保存成功'
  },
  'POST /agapi/user/uploadAvatar'(call) {
    call.rider.userImg = keepPicture(call)
    return { info: '头像已更新' }
  },
  'POST /agapi/user/uploadUserBackground'(call) {
    ownProfile(call).background = keepPicture(call)
    return { info: '背景已更新' }
  },
  'POST /agapi/user/getUserOtherInfo': open(({ world, data }) => {
    const { school, company } = profileOf(world, members(world).byId(data.uid) ?? refuse(400, '用户不存在'))
    return { school: { name: school }, company: { name: company, credit_no: '' } }
  }),
  'POST /agapi/user/schoolSearch': ({ data }) => ({
    list: schools.filter((name) => name.includes(asText(data.keyword))).map((name) => ({ name })),
  }),
  'POST /agapi/user/companySearch'({ data }) {
    const found = companies.filter((name) => name.includes(asText(data.keyword)))
    // Skips the names that the caller already has and sends all the rest at once, so more is
    // always false.
    return {
      list: found
        .slice(asNumber(data.alreadyNum))
        .map((name, place) => ({ name, credit_no: `9133010600000${place}` })),
      more: false,
      error: '',
    }
  },
})
