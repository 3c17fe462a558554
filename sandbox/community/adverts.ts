/*
 * Answers the advert endpoints. Slots, gap and opening advert come from the world's settings, each
 * with a fallback; banners come from a fixed table filtered by space; clicks go to `countClick`
 * under a label for the kind of advert. The situation at the end writes the same settings that the
 * handlers read, so the keys must stay equal on both sides.
 */
import { answers, open, type Situations } from '../frame'
import { countClick } from '../world/community/clicks'

/**
 * One banner can serve several spaces: space 7 gives ids 4 and 5, in table order, and a space that
 * no entry lists gives an empty list. Where `jump` is present, its fields are spread into the top
 * level of the record.
 */
const banners = [
  {
    id: 1,
    picture: 'promotion-sunset',
    title: '追着晚霞去海边',
    url: '/packageC/activity/detail?id=32',
    spaces: [1],
  },
  {
    id: 2,
    picture: 'promotion-care',
    title: '保养季，工具八折',
    url: '/packageB/product/product?id=1010',
    spaces: [8],
  },
  {
    id: 3,
    picture: 'promotion-mountains',
    title: '从零开始的山路课',
    url: '/packageC/columnsDetails/columnsDetails?id=1001',
    spaces: [12],
  },
  {
    id: 4,
    picture: 'promotion-helmets',
    title: '新款全盔上市',
    url: '/packageB/product/product?id=1017',
    jump: { jump_page: 2, jump_id: 1017 },
    spaces: [1, 6, 7, 13, 200],
  },
  {
    id: 5,
    picture: 'promotion-touring',
    title: '装好就出发',
    url: '/packageB/product/list?sid=4',
    jump: { jump_page: 1, jump_id: 7001 },
    spaces: [6, 7, 14, 17, 202, 203],
  },
]

export default answers({
  'GET /agapi/user/getUniAdList': open(({ world }) => world.setting('adSlots', [])),
  'GET /agapi/user/getRoutineAdList': open(() => []),
  'GET /agapi/user/getInfomationAdConfig': open(({ world }) => world.setting('adGap', { min: 5, max: 9 })),
  /** The setting `openingAdvert` ({id, cover, url: {url}}) shows an advert over the first page. */
  'POST /agapi/adv/get_open_list': open(({ world }) => world.setting('openingAdvert', [])),
  /** Spaces 7 and 8 are the mall's banners, 12 is the knowledge tab's. In space 7, `jump` tells where they lead. */
  'GET /agapi/adv/adv': open(({ data, origin }) =>
    banners
      .filter(({ spaces }) => spaces.includes(Number(data.space)))
      .map(({ id, picture, url, title, jump }) => {
        // The pictures are stored as bare names and become absolute URLs under the caller's
        // origin.
        const pic = `${origin}/sandbox/pictures/${picture}.svg`
        return {
          id,
          type: 1,
          pic,
          pic_350_150: pic,
          link_url: { url, title, target: '' },
          platform: [5],
          ...jump,
        }
      }),
  ),
  'POST /agapi/adv/clickCensus': open(({ world, data }) => countClick(world, 'banner', data.id)),
  'POST /agapi/adv/click_pop_census': open(({ world, data }) => countClick(world, 'opening advert', data.id)),
})

export const situations: Situations = {
  'community adverts'(world) {
    // Equal `min` and `max` leave 2 as the only possible gap, which makes the advert's place
    // predictable.
    const cover = '/sandbox/pictures/scene-coast-3.svg'
    world.settings.openingAdvert = { id: 1, cover, url: { url: '/packageC/activity/detail?id=32' } }
    world.settings.adGap = { min: 2, max: 2 }
    world.settings.adSlots = [{ ad_slot: 'SLOT_ID_WEAPP_TEMPLATE', ad_unit_id: 'feed', is_show: 1 }]
  },
}
