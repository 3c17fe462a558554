/*
 * Registers the reader's texts, in Chinese and then in English, under the keys that `t` is given.
 * It exports nothing, so a module that needs the texts imports it for its effect.
 */
import { addTexts } from '@/kit/text'

// A placeholder such as `{count}` has to keep its name in both languages, because the caller fills
// it by name.
addTexts({
  'reader.phase': ['第{n}期 |', 'Lesson {n} |'],
  'reader.length': ['本章共{count}字', '{count} characters'],
  'reader.time': ['预计阅读时长{minutes}分钟', '{minutes} min read'],
  'reader.explanation': ['内容讲解', 'Notes'],
  'reader.locked': ['订阅后即可学习本期内容', 'Subscribe to unlock this'],
  'reader.illegal': ['请勿非法操作~', "This item isn't available"],
  'reader.last': ['上一篇', 'Previous'],
  'reader.next': ['下一篇', 'Next'],
  'reader.discussion': ['讨论区', 'Discussion'],
  'reader.noComments': ['还没有人发言', 'No comments yet'],
  'reader.join': ['参与讨论', 'Comment'],
  'reader.commentHint': ['输入评论', 'Write a comment'],
  'reader.send': ['发表', 'Post'],
  'reader.noPress': ['请勿长按屏幕', "Please don't press and hold"],
  'reader.noSelection': ['请勿选取内容', "This text can't be selected"],
  'reader.noRightClick': ['请勿右键点击', "Please don't right-click"],
  'reader.noPictureCopy': ['请勿复制图片', "This picture can't be copied"],
})
