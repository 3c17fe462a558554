/*
 * Checks how a raw record becomes a work order: which form it is taken for, which status it gets
 * and how its fields and attachments are read. The inputs are keyed through `workOrderFieldIds`,
 * so a changed id needs no edit here.
 */
import { expect, it } from 'vitest'
import { normalizeHelpioWorkOrder, workOrderFieldIds } from './model'

const { app, afterSales } = workOrderFieldIds
/**
 * A copy of the model's constant; changing only one of the two fails the snapshot cases.
 */
const SNAPSHOT = 'x-oss-process=video/snapshot,t_1000,f_jpg,w_400,h_400,m_fast'

// 'App' matches neither 'APP' nor 'app'. A `vin` of 0 counts as a value, an empty list or text
// doesn't, and `remark` isn't probed.
it.each([
  ['客户自建APP', {}, 'customerAfterSales'],
  ['app问题', {}, 'app'],
  ['App问题', {}, 'afterSales'],
  ['售后', { [app.vin]: 0 }, 'app'],
  ['售后', { [app.attachments]: [], [app.phone]: '', [app.remark]: '备注' }, 'afterSales'],
])('tells the form of category %s with fields %j', (orderCategory, detail, schemaType) => {
  expect(normalizeHelpioWorkOrder({ orderCategory, detail }).schemaType).toBe(schemaType)
})

// Null gives way to the form's status, while 0 stands and means processing even beside a 40.
it.each([
  [null, 40, 2],
  ['30', undefined, 2],
  [0, 40, 1],
  [99, undefined, 1],
])("takes status %s before the form's %s", (orderStatus, inDetail, processStatus) => {
  const order = normalizeHelpioWorkOrder({ orderStatus, detail: { orderStatus: inDetail } })
  expect(order).toMatchObject({ orderStatus, processStatus })
})

it("reads the fields of the record's own form, and leaves missing ones empty", () => {
  const detail = { [app.phoneModel]: 'Aurora 12', [afterSales.phone]: '138', createTime: 'form' }
  const order = normalizeHelpioWorkOrder({
    orderCategory: '客户自建',
    orderNo: 7,
    createTime: 'record',
    detail,
  })
  expect(order).toMatchObject({ phoneModel: 'Aurora 12', phone: '', orderNo: '7', createTime: 'form' })
  expect(normalizeHelpioWorkOrder()).toMatchObject({ typeText: '--', processStatus: 1, attachments: [] })
})

it.each([
  [{ url: 'https://a.test/1.mp4x' }, 'img', 'https://a.test/1.mp4x'],
  [{ url: 'https://a.test/1', fileName: '1.MOV', cover: 'c', thumb: 't' }, 'video', 'c'],
  [{ url: 'https://a.test/1.mp4' }, 'video', ''],
  [{ url: 'https://oss-a.test/1#t=2', fileName: '1.mp4' }, 'video', `https://oss-a.test/1?${SNAPSHOT}`],
  [{ url: 'https://oss-a.test/1.MP4?v=1' }, 'video', `https://oss-a.test/1.MP4?v=1&${SNAPSHOT}`],
])('finds the kind and the thumbnail of %j', (entry, type, thumb) => {
  // The entries without an address drop out, so one attachment is left.
  const detail = { [afterSales.attachments]: [null, { fileName: 'no address' }, entry] }
  expect(normalizeHelpioWorkOrder({ detail }).attachments).toMatchObject([{ type, thumb }])
})
