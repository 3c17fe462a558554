/** What the first questionnaires ask after their own question. */
export const followUpQuestions = [
  { title: '你平时都怎么骑？', type: 1, options: ['通勤代步', '周末跑山', '长途摩旅', '下赛道'] },
  { title: '给最近一次骑行打个分', type: 3, options: [] },
  { title: '还有什么想说的？', type: 2, options: [] },
]

export const remarks = [
  '别太早集合，七点半以后都行。',
  '新手一枚，希望能有个慢速组。',
  '安全第一，护具穿齐再出发。',
  '这种投票可以多来点，结果记得公布。',
  '路上能安排一家靠谱的面馆就完美了。',
  '纠结了半天，最后还是跟着感觉选的。',
  '想带后座一起，路况别太野。',
  '建议把加油点也标进路书里。',
]
