import { openCommunityGallery } from './communityGallery'
import { expect, test } from './fixtures'

const PICTURE = '/agapi/common/uploadPicture'
const pixel = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
  'base64',
)
const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: pixel })

test('pictures are stored past a refusal and a lost connection, and can be put in order', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/none\.svg/, /uploadPicture/)
  const community = await openCommunityGallery(page)
  const grid = community.locator('.upload-images.rows')
  const paths = community.locator('.paths')
  const add = async (...names: string[]) => {
    await grid.getByRole('button', { name: '添加图片' }).tap()
    const chooser = page.waitForEvent('filechooser')
    await community.getByRole('button', { name: '从相册选择' }).tap()
    await (await chooser).setFiles(names.map(picture))
  }

  sandbox.next({ path: PICTURE, fault: 'refused' })
  await add('first.png', 'second.png')
  await expect(community.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(paths).toHaveText(/forest\.svg、second\.png$/)

  sandbox.next({ path: PICTURE, fault: 'cut' })
  await add('third.png')
  await expect(community.getByText('网络链接错误')).toBeVisible()
  await grid.getByRole('button', { name: '重新上传' }).tap()
  await expect(paths).toHaveText(/second\.png、third\.png$/)

  await grid.getByRole('button', { name: '图片 6' }).dragTo(grid.getByRole('button', { name: '图片 1' }))
  await expect(paths).toHaveText(/^third\.png、/)
})
