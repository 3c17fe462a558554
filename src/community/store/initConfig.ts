import {
  flag,
  given,
  number,
  numberOr,
  readAll,
  record,
  type RecordOf,
  records,
  text,
  texts,
  unlessZero,
  words,
} from '@/kit/fields'
import { fileAddress } from '@/community/core/appConfig'
import { siteWord } from '@/community/core/siteWords'

const link = record({ url: text, target: text })
const login = record({ status: given, is_register: given })

/** For switches that the text "1" turns on; the number 1 leaves them off. */
const textOne = (value: unknown): boolean => value === '1'

/** For switches that are on by default, and that "" turns off like 0. */
const unlessEmpty = (value: unknown): boolean => value !== '' && unlessZero(value)

/** The fields of the init configuration that pages read. Other fields are kept, but untyped. */
export const configFields = {
  // The site's name, wording and share defaults.
  website_name: text,
  website_logo: text,
  logo: text,
  share_title: text,
  share_content: text,
  share_picture: text,
  /** Share titles end with the site's name. */
  share_suffix: given,
  default_avatar: text,
  default_female_avatar: text,
  community: record({
    forum_name: text,
    user_name: text,
    com_thread_name: text,
    weibo_name: text,
    video_name: text,
    news_name: text,
    /** 2: asks for confirmation before publishing without a board. */
    must_choose_forum: number,
    /** Short posts show their pictures as a grid instead of a carousel. */
    cover_show: flag,
    /** The number of replies that makes a post hot. */
    threshold: number,
    hot_icon: text,
    new_icon: text,
    essence_icon: text,
    recommend_icon: text,
    official_icon: text,
    official_news: text,
    reply_tips: text,
  }),
  /** The features that are switched on. */
  open_list: texts,
  xcx_message: records({ tempid: text }),

  // Logging in and joining.
  login_set: record({
    mobile: login,
    mobile_password: login,
    email: login,
    weixin: login,
    qy_weixin: login,
    dingding: login,
    apple_id: login,
  }),
  third_login: textOne,
  /** 1 or 2: binding a phone number after a third-party login can be skipped. */
  other_login_must: number,
  register_way: number,
  login_page_logo: text,
  must_weixin_login: flag,
  enterprise_wechat_must_login: flag,
  dd_login_must: flag,
  dd_auth_crop_id: text,
  is_invite: unlessZero,
  invite_open: unlessZero,
  need_invite: given,
  nickname_long_small: number,
  nickname_long_big: number,
  first_setting: flag,
  channel_first_page_open: flag,
  recommend_at: flag,
  /** Logins come from another platform: the phone app, or the website at `third_party_login_url`. */
  third_party_access_switch: given,
  third_party_login_url: text,

  // Members and boards.
  organization_set_data: record({
    /** 0: full names, 1 and 2: nicknames, -1: the site has no organisation. */
    organization_show_nickname: numberOr(-1),
    organization_show_post: flag,
  }),
  /** 1 shows an author's region, 2 hides it. */
  ip_show: number,
  forum_set: record({
    user_can_add_forum: unlessZero,
    user_forum_is_show: flag,
    official_h5: text,
    user_forum_h5: text,
  }),
  forum_admin_one: text,
  forum_admin_two: text,

  // Publishing and reading.
  send_thread_type: records({ id: number, sign: text, name: siteWord, status: flag }),
  questionConfig: record({
    agapi_send_question_open: flag,
    agapi_question_num: number,
    agapi_question_content_num: number,
    agapi_question_look_money_min: number,
    agapi_question_look_money_max: number,
    agapi_question_look_score_min: number,
    agapi_question_look_score_max: number,
    award_type: record({ open_money: flag }),
  }),
  nameless_open: unlessZero,
  /** Anonymity also needs a board, or a class of it, that allows it. */
  nameless_forum_open: flag,
  forum_num_limit: number,
  forum_content_limit: number,
  weibo_content_limit: number,
  video_content: number,
  file_max_count: number,
  forum_product_limit: number,
  weibo_store_limit: number,
  /** Megabytes; 0 is no limit. */
  video_size: number,
  video_cover_type: text,
  video_default_cover: text,
  /** Megabytes. */
  picture_max: number,
  picture_magnification: numberOr(1),
  ali_video_is_open: given,
  tencent_video_is_open: given,
  /** Encrypted. */
  tencent_video_app_id: text,
  tencent_animated_template_id: given,
  oss_alibaba_region: text,
  oss_user_id: text,
  /** The extensions of the files that can be previewed. */
  doc_type: words,
  file_show_open: flag,
  is_wechat_set: given,
  artificial_audit: flag,
  editor_end_time: text,
  /** 1 newest, 2 hot, 3 earliest first. */
  reply_default_sort: numberOr(1),
  thread_post_count: numberOr(140),
  open_post: given,
  /** Addresses that open without a warning. */
  url_link_white: texts,
  app_set_h5: given,
  app_logo: fileAddress,
  app_name: text,
  app_url_schemes: text,
  open_appid: text,
  open_appkey: text,
  xcx_video: flag,

  // Messages.
  user_popup: given,
  popup_all_set: given,
  user_recommend_open: flag,
  im_open: flag,
  message_name: siteWord,
  message_logo: text,
  message_manage_help: text,

  // Money, points and membership.
  pay_set: records({ type: text, status: given }),
  /** Only the number 0 switches a channel off. */
  user_pay: records({ bus: text, status: (value) => value !== 0 }),
  wallet_balance_pay: unlessEmpty,
  token_name: siteWord,
  token_paymen: text,
  token_recharge: flag,
  reward_open: flag,
  reward_use_range: words,
  reward_use_ios: flag,
  reward_points_rules: text,
  reward_type_other: words,
  reward_single_min: number,
  /** 0 if the site sets no limit. */
  reward_single_max: number,
  reward_score_type: text,
  reward_score_type_name: siteWord,
  com_thread_pay_score: text,
  com_thread_pay_score_name: siteWord,
  com_thread_pay_type_ios: words,
  com_thread_pay_type_other: words,
  is_balance_withdraw: flag,
  withdraw_to_wallet: textOne,
  /** Goods come with price plans. */
  group_payment_is_open: textOne,
  membership_is_open: flag,
  membership_card_tag: text,
  wallet_agreement_name: siteWord,
  wallet_agreement_content: text,
  distribution_pop_background: text,

  // The entries of the user's page.
  shop: unlessEmpty,
  webhook_power: unlessEmpty,
  event: unlessZero,
  is_check: unlessZero,
  shop_name: text,
  shop_phone: text,
  today_luck: record({
    today_luck_open: unlessZero,
    today_luck_tip_title: siteWord,
    today_luck_tip_link: link,
  }),
  box_config: record({ box_rule_title: siteWord, box_rule_link: link }),

  // The home page and the desktop site.
  h5_icp: text,
  h5_gaba: text,
  h5_gaba_link: text,
  h5_copyright: text,
  h5_cop_mobile: text,
  h5_cop_address: text,
  h5_cop_complaint: text,
  channel_edit_page_open: given,
  pc_set: record({
    is_jump: flag,
    /** 1: a frame around the community, 2: a site of its own. */
    jump_type: number,
    frame_url: text,
    pc_url: text,
  }),
  pc_new_set: record({ pc_new_user_background: text }),
}

export type InitConfig = RecordOf<typeof configFields>

/** The configuration until the back-end has responded. */
export const emptyConfig = (): InitConfig => readAll(configFields, {})

/** What the home and login pages look like, down to the size in which their pictures are loaded. */
export const lookFields = {
  community: configFields.community,
  open_list: configFields.open_list,
  channel_edit_page_open: configFields.channel_edit_page_open,
  default_avatar: configFields.default_avatar,
  organization_set_data: configFields.organization_set_data,
  ip_show: configFields.ip_show,
  picture_magnification: configFields.picture_magnification,
  ali_video_is_open: configFields.ali_video_is_open,
  tencent_video_is_open: configFields.tencent_video_is_open,
  video_default_cover: configFields.video_default_cover,
  login_page_logo: configFields.login_page_logo,
}
