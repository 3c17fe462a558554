/*
 * Registers the texts of the verification pages, each as a Chinese and English pair, when the
 * module is imported. Whoever looks up one of these keys needs that import to have run first.
 */
import { addTexts } from '@/kit/text'

// Some keys are never written next to a call of t(): the tables in the model pick them by status
// or field kind, so a renamed key has to change there too. Words in braces are filled in by the
// caller; "{label}" with "full name" gives "Enter your full name".
addTexts({
  'certification.title': ['认证中心', 'Get verified'],
  'certification.kinds': ['推荐认证类别', 'Types of verification'],
  'certification.noKinds': ['获取认证类型失败', "Couldn't load the types of verification"],
  'certification.inReview': ['审核中', 'In review'],
  'certification.faq': ['常见问题解答', 'FAQ'],
  'certification.noFaq': ['还没有常见的问题', 'No questions yet'],

  'certification.conditions': ['申请条件', 'Requirements'],
  'certification.complete': ['去完成', 'Go'],
  'certification.met': ['已满足', 'Met'],
  'certification.allMet': ['已满足所有条件', 'You meet all requirements'],
  'certification.apply': ['立即申请', 'Apply'],
  'certification.applyAgain': ['重新申请', 'Apply again'],
  'certification.pending': ['资料审核中', 'Under review'],
  'certification.approved': ['已认证', 'Verified'],
  'certification.privileges': ['认证特权', 'What you get'],
  'certification.noPrivileges': ['不会获得新的特权', 'No new privileges'],

  'certification.noFields': ['不需要填写资料', 'Nothing to fill in'],
  'certification.enter': ['请输入{label}', 'Enter your {label}'],
  'certification.choose': ['请选择{label}', 'Choose: {label}'],
  'certification.upload': ['请上传{label}', 'Upload: {label}'],
  'certification.badPhone': ['请输入正确的手机号', 'Please enter a valid phone number'],
  'certification.optional': ['{label}（选填）', '{label} (optional)'],
  'certification.unchosen': ['请选择', 'Choose'],
  'certification.submit': ['提交', 'Submit'],
  'certification.submitted': ['资料提交成功', 'Application sent'],
  'certification.home': ['返回首页', 'Back to home'],
})
