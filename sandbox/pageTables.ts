import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import ts from 'typescript'

export type App = 'phone' | 'community'

export interface PageEntry {
  /** Without a leading slash. */
  route: string
  /** The feature's folder, such as "phone/map". */
  feature: string
}

/** The routes in the features' page tables. They are parsed, because importing them would need a browser. */
export function readPageTables(app: App): PageEntry[] {
  const root = join(import.meta.dirname, '../src', app)
  return readdirSync(root, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .flatMap(({ name: folder }) =>
      readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' })
        .filter((file) => /^(pages|\w+Pages)\.ts$/.test(basename(file)))
        .flatMap((file) => routesIn(join(root, folder, file)))
        .map((route) => ({ route, feature: `${app}/${folder}` })),
    )
}

/** The routes of a file's `definePages({ … })`. */
function routesIn(file: string): string[] {
  const source = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest, true)
  const table = findTable(source)
  if (!table || !ts.isObjectLiteralExpression(table)) return []
  return table.properties
    .filter(ts.isPropertyAssignment)
    .map(({ name }) => name.getText().replace(/^'\/?|'$/g, ''))
}

function findTable(node: ts.Node): ts.Expression | undefined {
  const isCall = ts.isCallExpression(node) && node.expression.getText() === 'definePages'
  return isCall ? node.arguments[0] : ts.forEachChild(node, findTable)
}
