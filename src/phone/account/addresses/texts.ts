/*
 * Adds the texts of the address pages when it is imported, each as a Chinese and English pair in
 * that order. Other code refers to the keys as plain strings: `addressFault` returns some, the
 * page titles and the storage error use others. A renamed key must be changed there as well.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'addresses.title': ['地址管理', 'Addresses'],
  'addresses.add': ['新增地址', 'New address'],
  'addresses.editTitle': ['编辑地址', 'Edit address'],
  'addresses.edit': ['编辑', 'Edit'],
  'addresses.save': ['保存', 'Save'],
  'addresses.none': ['还没有地址', 'No addresses yet'],
  'addresses.default': ['默认地址', 'Default'],
  'addresses.setDefault': ['设置默认地址', 'Use as default'],
  'addresses.confirmDelete': ['确定删除地址数据？', 'Delete this address?'],
  'addresses.receiver': ['收件人', 'Recipient'],
  'addresses.phone': ['手机号码', 'Phone'],
  'addresses.region': ['所在地区', 'Region'],
  'addresses.address': ['详细地址', 'Street'],
  'addresses.enterReceiver': ['请输入收件人姓名', 'Enter a name'],
  'addresses.enterPhone': ['请输入手机号码', 'Enter a number'],
  'addresses.wrongPhone': ['手机号码格式不正确', 'Enter a valid phone number'],
  'addresses.storageFull': [
    '存储空间已满，请清除缓存后重试',
    'Storage is full. Clear the cache and try again.',
  ],
  'addresses.enterAddress': ['请输入详细地址', 'Enter the address'],
})
