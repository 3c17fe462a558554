/*
 * Registers the texts of the school's pages as pairs of Chinese and English. Importing the module
 * is enough, and `sortTabs` takes the names of its tabs from here.
 */
import { addTexts } from '@/kit/text'

// The commission text already holds the "¥", so `{amount}` is filled with the bare number.
addTexts({
  'school.categories': ['课程分类', 'Categories'],
  'school.bought': ['我的已购', 'Purchased'],
  'school.searchHint': ['大家都在搜：夏日消暑神器', 'Trending: summer riding'],
  'school.search': ['搜索', 'Search'],
  'school.courseHint': ['搜索课程', 'Search courses'],
  'school.newest': ['最新', 'Newest'],
  'school.price': ['价格', 'Price'],
  'school.sales': ['销量', 'Sales'],
  'school.notFound': ['没有搜到相关课程', 'No courses found'],
  'school.notListed': ['课程未上架', 'No courses on sale yet'],
  'school.none': ['暂无相关课程', 'No courses here yet'],
  'school.courses': ['课程列表', 'Courses'],
  'school.end': ['我也是有底线的~', "That's all"],
  'school.house': ['汇言', 'The editors'],
  'school.latestIssue': ['更新至第{n}期', 'Lessons so far: {n}'],
  'school.commission': ['返佣 ¥{amount}', 'Earn ¥{amount}'],
})
