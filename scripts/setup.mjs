// Runs before anything is installed: import Node's built-in modules only.
import { spawn } from 'node:child_process'
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { delimiter, join } from 'node:path'

const windows = process.platform === 'win32'

const readJson = (file) => JSON.parse(readFileSync(file, 'utf8'))

/** Installs the packages unless all of the lock file's are there, for this system. */
export async function installPackages() {
  const oldestNode = readJson('package.json').engines.node.replace('>=', '')
  if (process.versions.node.localeCompare(oldestNode, 'en', { numeric: true }) < 0) {
    console.error(`The app needs Node.js ${oldestNode} or newer; this is ${process.versions.node}.`)
    process.exit(1)
  }
  const packages = (file) => (existsSync(file) ? readJson(file).packages : {})
  const installed = packages('node_modules/.package-lock.json')
  const wanted = Object.entries(packages('package-lock.json'))
  const isMissing = ([path, { version, optional }]) =>
    path && !optional && installed[path]?.version !== version
  const isForeign = ({ os = [process.platform], cpu = [process.arch] }) =>
    !os.includes(process.platform) || !cpu.includes(process.arch)
  if (!wanted.some(isMissing) && !Object.values(installed).some(isForeign)) return
  console.log('Installing packages …')
  const code = await finish(spawn('npm', ['ci', '--loglevel=error'], { stdio: 'inherit', shell: windows }))
  if (code) process.exit(code)
}

/** Whether a source was saved after the last build. */
export function isBuildStale() {
  if (!existsSync('dist/index.html')) return true
  const built = statSync('dist/index.html').mtimeMs
  const folders = ['src', 'hybrid', 'public', 'scripts']
  const sources = [...folders, 'index.html', 'vite.config.ts', 'package-lock.json', '.env.local']
  return sources.some((path) => existsSync(path) && newest(path) > built)
}

function newest(path) {
  const state = statSync(path)
  const inner = state.isDirectory() ? readdirSync(path).map((name) => newest(join(path, name))) : []
  return Math.max(state.mtimeMs, ...inner)
}

/**
 * A Chromium on this machine: the environment variable CHROMIUM, one on the PATH or in Chrome's usual places. Without
 * any, Playwright starts the one that it has downloaded.
 */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  // The headless shell starts in half the time.
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
    'Google Chrome',
    'chrome.exe',
  ]
  const { PATH = '', LOCALAPPDATA = '', ProgramFiles = '' } = process.env
  const folders = [
    ...PATH.split(delimiter),
    '/Applications/Google Chrome.app/Contents/MacOS',
    join(ProgramFiles, 'Google/Chrome/Application'),
    join(LOCALAPPDATA, 'Google/Chrome/Application'),
  ]
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find((path) => existsSync(path))
}

/** Resolves with whether there is one now. */
export async function installBrowser() {
  const isRoot = process.getuid?.() === 0
  if (isRoot) {
    console.log('Installing Chromium …')
    const quiet = {
      stdio: ['ignore', 'ignore', 'inherit'],
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    }
    // A phone has a Chinese face of its own; without one, every journey would download ours.
    const packages = ['chromium-headless-shell', 'fonts-noto-cjk']
    await finish(spawn('apt-get', ['update'], quiet))
    await finish(spawn('apt-get', ['install', '--yes', '--no-install-recommends', ...packages], quiet))
    if (findBrowser()) return true
  }
  // Only Debian has that package. Playwright's browser needs libraries of the system, which root alone can install.
  const libraries = isRoot ? '--with-deps ' : ''
  const { code } = await run(`playwright install ${libraries}--only-shell chromium`, { show: true })
  return code === 0
}

const children = []
let isStopped = false

function stop(signal) {
  isStopped = true
  process.exitCode = 1
  for (const child of children) child.kill(signal)
}

/** Resolves with the exit code, but never after Ctrl+C: what runs then ends, and nothing else starts. */
function finish(child) {
  children.push(child)
  for (const signal of ['SIGINT', 'SIGTERM']) process.off(signal, stop).on(signal, stop)
  return new Promise((resolve) => {
    child.on('close', (code) => {
      if (!isStopped) resolve(code ?? 1)
    })
    // There is no such program.
    child.on('error', ({ message }) => {
      console.error(message)
      resolve(1)
    })
  })
}

/** Runs a program of the project; resolves with its exit code and, unless it is shown at once, its output. */
export function run(command, { show = false } = {}) {
  const [program, ...rest] = command.split(' ')
  const child = spawn(process.execPath, [binary(program), ...rest], {
    stdio: show ? 'inherit' : ['ignore', 'pipe', 'pipe'],
  })
  let output = ''
  child.stdout?.on('data', (part) => (output += part))
  child.stderr?.on('data', (part) => (output += part))
  return finish(child).then((code) => ({ code, output }))
}

/** The script behind a package's command, so that no shell is needed to start it. */
function binary(program) {
  const homes = { vitest: 'vitest', playwright: '@playwright/test', tsx: 'tsx' }
  const home = join('node_modules', homes[program] ?? program)
  const { bin } = readJson(join(home, 'package.json'))
  return join(home, typeof bin === 'string' ? bin : bin[program])
}
