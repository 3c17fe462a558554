/*
 * Mounts the card list's composable with the back-end calls and the dialogs mocked, and checks the
 * list, the offered deletions and the toasts that result. A test sets its mock answers first and
 * then opens the page, because opening is what loads the list. Storage, store and clock are
 * renewed before each test. Within a test, repeated openings share them, so a card remembered by
 * one opening can turn up in the next.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { delay } from '@/kit/delay'
import { ERROR_CODE } from '@/kit/devices'
import { choose, confirm, toast } from '@/kit/feedback'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage } from '@/kit/storage/protected'
import { useVehicleStore } from '@/phone/store/vehicle'
import {
  addWalletKey,
  getLastDeletions,
  getNfcKeys,
  invalidateNfcKey,
  KEY_TYPE,
  type NfcKey,
  renameNfcKey,
} from './api'
import { listCard } from './unlistedCards'
import { useKeyCards } from './useKeyCards'

// Each mount counts as a page being shown. The callback waits in a microtask, so it runs after the
// synchronous setup has finished.
vi.mock('@/kit/pages/hooks', () => ({ onShow: (run: () => void) => queueMicrotask(run), onHide: () => {} }))
vi.mock('@/kit/feedback')
// The real module is spread first, so `KEY_TYPE` and the rest stay real and only the functions
// listed after it are replaced.
vi.mock('./api', async (load) => ({
  ...(await load<object>()),
  addWalletKey: vi.fn(),
  getLastDeletions: vi.fn(),
  getNfcKeys: vi.fn(),
  invalidateNfcKey: vi.fn(),
  renameNfcKey: vi.fn(),
}))

const ids = (name: string) => ({ carVin: `vin-${name}`, carUuid: name, terminalId: `terminal-${name}` })
/**
 * The id follows from the UID: `card(type, 'B2')` has the id "key-B2". The empty
 * `taskParamCodeStr` keeps the list from being polled.
 */
const card = (keyType: number, cardUid = 'A1'): NfcKey => ({
  id: `key-${cardUid}`,
  keyName: '备用卡',
  keyType,
  cardUid,
  taskParamCodeStr: '',
})
const deleteFromReader = vi.fn()

/**
 * Advancing by 0 ms lets the loads started by `onShow` settle before the page is handed over.
 * Pages opened earlier in a test stay mounted.
 */
async function openPage() {
  let page!: ReturnType<typeof useKeyCards>
  mount({ setup: () => ((page = useKeyCards(deleteFromReader)), () => null) })
  await vi.advanceTimersByTimeAsync(0)
  return page
}

beforeEach(async () => {
  vi.useFakeTimers()
  // This also drops the answers that the last test has set, so the defaults below must come after
  // it.
  vi.resetAllMocks()
  phoneStorage.clear()
  await openProtectedStorage()
  setActivePinia(createPinia())
  useVehicleStore().setCarBaseInfo(ids('red'))
  vi.mocked(getNfcKeys).mockResolvedValue([card(KEY_TYPE.physical)])
  vi.mocked(getLastDeletions).mockResolvedValue([])
  // The answer is the index of the menu entry: 1 deletes, 0 opens the editor.
  vi.mocked(choose).mockResolvedValue(1)
  vi.mocked(confirm).mockResolvedValue(true)
})

const SUCCESS = expect.objectContaining({ icon: 'success' })

// An undefined result marks the wallet card, for which the vehicle's reader isn't asked at all.
// Only a deletion over Bluetooth earns the success toast; the other two say that the request was
// sent.
it.each([
  ['over Bluetooth', KEY_TYPE.physical, ERROR_CODE.SUCCESS, SUCCESS],
  ['by a task', KEY_TYPE.physical, ERROR_CODE.TSP_LISTENER_SEND_SUCCESS, ERROR_CODE.TSP_SEND_SUCCESS.message],
  ['by the back-end', KEY_TYPE.wallet, undefined, ERROR_CODE.TSP_SEND_SUCCESS.message],
])('calls a card deleted only once the vehicle has done it: %s', async (_, keyType, result, message) => {
  deleteFromReader.mockResolvedValue(result)
  const { openMenu, cards } = await openPage()
  await openMenu(card(keyType))
  expect(deleteFromReader.mock.calls).toEqual(result ? [['A1', ids('red')]] : [])
  expect(invalidateNfcKey).toHaveBeenCalledExactlyOnceWith('terminal-red', 'key-A1')
  expect(cards.data).toEqual([])
  expect(toast).toHaveBeenCalledExactlyOnceWith(message)
})

it('keeps a new name and a deletion when the list from before comes late', async () => {
  const { cards, editor, openMenu, rename } = await openPage()
  // One load gets the old list after 3 s. The later ones get whatever `getNfcKeys` is set to by
  // then.
  const reloadLate = () => {
    vi.mocked(getNfcKeys).mockReturnValueOnce(delay(3000).then(() => [card(KEY_TYPE.physical)]))
    void cards.reload()
  }
  const renamed = { ...card(KEY_TYPE.physical), keyName: '我的卡' }
  vi.mocked(choose).mockResolvedValueOnce(0)
  reloadLate()
  await openMenu(card(KEY_TYPE.physical))
  editor.name = renamed.keyName
  vi.mocked(renameNfcKey).mockResolvedValue()
  vi.mocked(getNfcKeys).mockResolvedValue([renamed])
  await rename()
  // The old list arrives now, after the reload that `rename` started because a load was under way.
  // It must not bring the old name back.
  await vi.advanceTimersByTimeAsync(3000)
  expect(cards.data).toEqual([renamed])

  reloadLate()
  vi.mocked(getNfcKeys).mockResolvedValue([])
  deleteFromReader.mockResolvedValue(ERROR_CODE.SUCCESS)
  // The single 0 from `choose` is used up, so this menu answers 1 again and deletes.
  await openMenu(renamed)
  await vi.advanceTimersByTimeAsync(3000)
  expect(cards.data).toEqual([])
})

const changeVehicle = () => useVehicleStore().setCarBaseInfo(ids('blue'))

// The vehicle changes while the dialog is open, just before the dialog gives the answer that leads
// on to deletion. `remove` compares the vehicles after both dialogs, so either case stops before
// anything is sent.
it.each([
  ['menu', () => vi.mocked(choose).mockImplementation(async () => (changeVehicle(), 1))],
  ['question', () => vi.mocked(confirm).mockImplementation(async () => (changeVehicle(), true))],
])('deletes nothing when another vehicle becomes current behind the %s', async (_, prepare) => {
  prepare()
  const { openMenu } = await openPage()
  await openMenu(card(KEY_TYPE.physical))
  expect(deleteFromReader).not.toHaveBeenCalled()
  expect(invalidateNfcKey).not.toHaveBeenCalled()
})

it('offers the refused deletion of an unlisted card again until it is done or closed', async () => {
  const refused = (cardUid: string) => {
    const { keyType, keyName } = card(KEY_TYPE.physical)
    return { card: { keyType, cardUid, keyName }, isRun: false, hasFailed: true }
  }
  const offered = ({ deletions }: Awaited<ReturnType<typeof openPage>>) =>
    deletions.unconfirmed.map(({ cardUid }) => cardUid)
  vi.mocked(getLastDeletions).mockResolvedValue([refused('A1')])
  // A1 is still in the list, where it can be deleted from the menu, so it isn't offered
  // separately.
  expect(offered(await openPage())).toEqual([])
  vi.mocked(getNfcKeys).mockResolvedValue([])
  expect(offered(await openPage())).toEqual(['A1'])

  vi.mocked(getLastDeletions).mockResolvedValue([refused('B2')])
  const page = await openPage()
  // The back-end now names only B2, yet A1 is still offered: it was remembered when the previous
  // page opened.
  expect(offered(page)).toEqual(['A1', 'B2'])
  deleteFromReader.mockResolvedValue(ERROR_CODE.SUCCESS)
  await page.deletions.repeat(refused('B2').card)
  expect(offered(page)).toEqual(['A1'])
  page.deletions.dismiss(refused('A1').card)
  expect(offered(page)).toEqual([])
  // `getLastDeletions` still reports B2 as refused, but a deletion that was repeated with success
  // or dismissed doesn't return with a new page.
  expect(offered(await openPage())).toEqual([])
})

it('remembers a card whose deletion is carried out though the answer is lost', async () => {
  // The request fails for the phone, while the empty list below shows that the back-end did delete
  // the card.
  vi.mocked(invalidateNfcKey).mockRejectedValue(new Error('lost'))
  const { openMenu } = await openPage()
  await openMenu(card(KEY_TYPE.wallet))
  vi.mocked(getNfcKeys).mockResolvedValue([])
  expect((await openPage()).deletions.unconfirmed).toMatchObject([{ cardUid: 'A1' }])
})

it('lists a paired card under a default name, and after a refusal tries again when the page opens', async () => {
  vi.mocked(addWalletKey).mockRejectedValue(new Error('refused'))
  await expect(listCard('terminal-red', 'B2')).rejects.toThrow('refused')
  const { cards } = await openPage()
  await cards.reload()
  expect(cards.data).toHaveLength(1)
  // One call came from `listCard` itself, the other from the opening of the page.
  expect(addWalletKey).toHaveBeenCalledTimes(2)

  // Adding the card also puts it on the back-end's list, as the next load will see.
  vi.mocked(addWalletKey).mockImplementation(async ({ cardUid }) => {
    vi.mocked(getNfcKeys).mockResolvedValue([card(KEY_TYPE.physical), card(KEY_TYPE.wallet, cardUid)])
  })
  expect((await openPage()).cards.data).toHaveLength(2)

  // Deleted on another phone, it doesn't come back.
  vi.mocked(getNfcKeys).mockResolvedValue([])
  expect((await openPage()).cards.data).toEqual([])
  // The third call was the one that succeeded. A card that has been listed once is no longer
  // remembered, so this opening adds nothing.
  expect(addWalletKey).toHaveBeenCalledTimes(3)
})
