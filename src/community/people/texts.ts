/*
 * Registers the texts for finding riders by company or school, as a side effect of being imported.
 * Each key has a Chinese and an English wording, and `{count}` is a placeholder.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'groups.by.company': ['按单位', 'Work'],
  'groups.by.school': ['按学校', 'School'],
  'groups.keyword': ['搜索关键词', 'Name'],
  'groups.enterKeyword': ['请输入搜索内容', 'Enter something to search for'],
  'groups.invitation': ['找找身边的车友', 'Find riders around you'],
  'groups.invitationNote': [
    '输入单位或学校的名字，看看谁也在骑车。',
    'See who else at your work or school rides.',
  ],
  'groups.none': ['未搜索到相关机构', 'Nothing found'],
  'groups.size': ['{count}人', '{count}'],
  'groups.noMembers': ['这里还没有车友', 'No riders here yet'],
})
