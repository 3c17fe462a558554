import { readdirSync } from 'node:fs'
import { join } from 'node:path'

type Operation = (...args: unknown[]) => unknown

// No glob: knip would count every operation as used.
const API = join(import.meta.dirname, '../src/community/api')
const apiFiles = await Promise.all(
  readdirSync(API)
    .filter((file) => /^\w+\.ts$/.test(file))
    .map(async (file): Promise<[string, object]> => [file, await import(join(API, file))]),
)

/** Every operation of the community's API, with its file and name. */
export const operations = apiFiles.flatMap(([file, exports]) =>
  Object.entries(exports)
    .filter((entry): entry is [string, Operation] => typeof entry[1] === 'function')
    .map(([name, operation]) => ({ title: `${file} ${name}`, operation })),
)

/** A value for every field that an operation may need. */
export const anything = {
  ...{ id: 8290, tid: 8290, thread_id: 8290, event_id: 31, fid: 345, forum_id: 345, channel_id: 2, oid: 61 },
  ...{ uid: '200003', page: 1, row: 10, limit: 10, type: 1, keyword: '日出', nickname: '', title: '标题' },
}
