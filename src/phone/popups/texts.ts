import { defineTexts } from '@/kit/text'

export default defineTexts({
  'popups.activity': ['社区活动', 'Community event'],
})
