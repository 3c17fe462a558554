/*
 * Registers the texts of the profile editor and of its nickname, school and work unit pages on
 * import, in Chinese and then in English. The school and unit groups run in parallel, so that the
 * shared picker page has a wording for either kind.
 */
import { addTexts } from '@/kit/text'

// The 9 in photoCount and the 200 in tooLong are written out here, apart from MAX_PHOTOS and
// MAX_SIGNATURE_LENGTH in model.ts, so a changed limit has to be changed in both places. The
// nickname rule takes its bounds through {min} and {max} instead.
addTexts({
  'profile.title': ['个人资料', 'Profile'],
  'profile.intro': ['简介', 'Bio'],
  'profile.empty': ['未填写', 'Not set'],
  'profile.photos': ['我的照片', 'My photos'],
  'profile.photoCount': ['我的照片（{count}/9）', 'My photos ({count}/9)'],
  'profile.save': ['保存', 'Save'],
  'profile.tooLong': ['最多只能输入200个字', 'Up to 200 characters'],
  'profile.nickname': ['昵称', 'Nickname'],
  'profile.nicknameHint': ['请输入昵称', 'Enter a nickname'],
  'profile.nicknameRule': [
    '{min}-{max}个字符，可用中文、字母、数字、“-”和“_”',
    '{min}–{max} Chinese or Latin letters, digits, - or _',
  ],
  'profile.badNickname': ['昵称不符合要求', "This nickname doesn't meet the rules"],

  'profile.school.chosen': ['当前选择学校：', 'Your school:'],
  'profile.school.search': ['搜索学校', 'Search for a school'],
  'profile.school.none': ['无相关学校', 'No schools found'],
  'profile.school.other': ['其他学校(请填写)', 'Type it in'],
  'profile.school.type': ['未找到所读学校，请在这里填写：', "Type your school's name:"],
  'profile.unit.chosen': ['当前选择单位：', 'Your workplace:'],
  'profile.unit.search': ['搜索单位', 'Search workplaces'],
  'profile.unit.none': ['无相关单位', 'No workplaces found'],
  'profile.unit.other': ['其他单位(请填写)', 'Type it in'],
  'profile.unit.type': ['未找到工作单位，请在这里填写：', "Type your workplace's name:"],
  'profile.notListed': ['没有找到？', 'Not listed?'],
  'profile.typeHere': ['请输入...', 'Name'],
  'profile.more': ['上拉加载更多', 'Scroll for more'],
  'profile.noMore': ['没有更多了', "That's all"],
  'profile.confirm': ['确认', 'Confirm'],
})
