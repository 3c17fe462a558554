import { readdir } from 'node:fs/promises'
import { pathToFileURL } from 'node:url'
import type { Examples } from './examples'
import type { Answer, Answers, Situations } from './frame'

const FOLDERS = ['telematics', 'community', 'maps', 'outside']

export interface Features {
  find(method: string, path: string): Answer | undefined
  situations: Situations
}

interface FeatureFile {
  default?: Answers
  situations?: Situations
  examples?: Examples
}

const load = (file: string): Promise<FeatureFile> => import(pathToFileURL(file).href)

/** Loads every file of the feature folders: its default export holds its handlers, `situations` its named states. */
export async function loadFeatures(): Promise<Features> {
  const table = new Map<string, Answer>()
  const situations: Situations = {}
  for (const file of await featureFiles(FOLDERS)) {
    const feature = await load(file)
    for (const [route, answer] of Object.entries(feature.default ?? {})) {
      if (table.has(route)) throw new Error(`${route} is answered twice, the second time in ${file}`)
      table.set(route, answer)
    }
    Object.assign(situations, feature.situations)
  }
  const prefixes = [...table.keys()].filter((route) => route.endsWith('*')).map((route) => route.slice(0, -1))
  return {
    situations,
    find(method, path) {
      const route = `${method} ${path}`
      const prefix = prefixes.find((start) => route.startsWith(start))
      return table.get(route) ?? (prefix === undefined ? undefined : table.get(`${prefix}*`))
    },
  }
}

/** The answers of one back-end, by method and path. */
export async function loadAnswers(folder: 'telematics' | 'community'): Promise<Answers> {
  const answers: Answers = {}
  for (const file of await featureFiles([folder])) Object.assign(answers, (await load(file)).default)
  return answers
}

/** The examples that the files of one back-end's folder export. */
export async function loadExamples(folder: 'telematics' | 'community'): Promise<Examples> {
  const examples: Examples = {}
  for (const file of await featureFiles([folder])) {
    for (const [route, more] of Object.entries((await load(file)).examples ?? {})) {
      examples[route] = [examples[route] ?? [], more].flat()
    }
  }
  return examples
}

async function featureFiles(folders: string[]): Promise<string[]> {
  const files: string[] = []
  for (const folder of folders) {
    const path = `${import.meta.dirname}/${folder}`
    const names = await readdir(path).catch(() => [])
    files.push(...names.filter((name) => /^[\w-]+\.ts$/.test(name)).map((name) => `${path}/${name}`))
  }
  return files
}
