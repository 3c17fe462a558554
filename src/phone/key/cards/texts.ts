/*
 * Registers the texts for listing, naming, deleting and pairing NFC keys when it is imported, each
 * with its Chinese and then its English wording. The placeholders {name} and {seconds} have to
 * stand in both. cards.wallet is more than a label: listCard sends it to the back-end as the name
 * of a newly paired card, so a new wording reaches later cards but not those already listed.
 */
import { addTexts } from '@/kit/text'

// The wordings on deletion follow the states of a deleted card: while it is waiting it still
// works, and when unconfirmed it may. Neither may promise that the card is dead.
addTexts({
  'cards.physical': ['NFC实体卡', 'Physical NFC card'],
  'cards.wallet': ['手机钱包卡', 'Wallet key'],
  'cards.switchPending': ['等待车辆确认…', 'Waiting for the vehicle…'],
  'cards.list': ['NFC钥匙列表', 'Your NFC keys'],
  'cards.none': ['暂无钥匙', 'No keys yet'],
  'cards.add': ['添加 NFC 钥匙', 'Add an NFC key'],
  'cards.more': ['{name}的更多操作', 'More for {name}'],
  'cards.edit': ['编辑', 'Rename'],
  'cards.editTitle': ['NFC卡编辑', 'Rename the key'],
  'cards.nameTitle': ['NFC卡命名', 'Name the key'],
  'cards.namePlaceholder': ['请输入钥匙名称', 'Enter a name'],
  'cards.save': ['保存', 'Save'],
  'cards.deleteQuestion': ['删除“{name}”？', 'Delete "{name}"?'],
  'cards.deleteNote': ['删除后，这把钥匙将无法再解锁车辆。', 'It will no longer unlock the vehicle.'],
  'cards.deletionPending': [
    '等待车辆确认删除，此前该钥匙仍可解锁。',
    'The deleted key keeps working until the vehicle confirms the change.',
  ],

  'cards.notDeleted': [
    '车辆未确认删除“{name}”，它可能仍可解锁。',
    `Your vehicle hasn't confirmed that "{name}" was deleted. It may still unlock the vehicle.`,
  ],
  'cards.deleteAgain': ['再次删除', 'Delete again'],

  'cards.notes': ['使用须知', 'Notes'],
  'cards.addNow': ['立即添加', 'Add now'],

  'cards.step1': ['请保持车辆处于开机状态，', 'Keep the vehicle powered on.'],
  'cards.step2': ['提前在手机钱包中创建NFC空白卡，', "Create a blank NFC card in your phone's wallet."],
  'cards.step3': [
    '当亮白灯时请尽快放置车辆的NFC感应区，',
    "When the light turns white, hold your phone to the vehicle's NFC reader.",
  ],
  'cards.step4': ['绿色闪烁代表匹配成功。', 'It flashes green once the key is paired.'],
  'cards.pair': ['开始配对', 'Start pairing'],
  'cards.waiting': ['等待刷卡（{seconds} 秒）', 'Waiting for the card ({seconds} s)'],
  'cards.noCard': ['没有读到卡片，请重试', 'No card was read. Please try again.'],
})
