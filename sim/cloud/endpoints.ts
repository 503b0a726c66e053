/*
 * Finds out, by path, which route and which demo answer belong to a request. While loading, it
 * first reads the app's endpoint functions into `paths` and `demos`, and then the route files,
 * whose keys may be endpoint names that only `paths` can turn into paths.
 */
import type { Endpoint } from '@/core/http/endpoint'
import { isOpen, type Route, type Routes } from './call'

type AnyEndpoint = Endpoint<never, unknown>

const isEndpoint = (value: unknown): value is AnyEndpoint =>
  typeof value === 'function' && 'path' in value && typeof value.path === 'string'

/**
 * Eager, so the tables are full once this module has loaded.
 */
const modules = import.meta.glob<Record<string, unknown>>(['/src/api/**/*.ts', '!/src/api/**/*.test.ts'], {
  eager: true,
})
const routeFiles = import.meta.glob<Routes>('./routes/*.ts', { eager: true, import: 'routes' })

const plain = (path: string) => path.split('?')[0]!

const paths = new Map<string, string>()
const demos = new Map<string, NonNullable<AnyEndpoint['demo']>>()
for (const module of Object.values(modules)) {
  for (const [name, value] of Object.entries(module)) {
    if (!isEndpoint(value)) continue
    paths.set(name, plain(value.path))
    if (value.demo) demos.set(plain(value.path), value.demo)
  }
}

const routes = new Map<string, Route>()
for (const file of Object.values(routeFiles)) {
  for (const [key, route] of Object.entries(file)) {
    const path = key.startsWith('/') ? key : paths.get(key)
    // A key that names no endpoint adds no route.
    if (path) routes.set(path, route)
  }
}

/** The path of an endpoint, by its name; a path stays as it is. */
export const pathOf = (name: string): string => paths.get(name) ?? name
export const demoOf = (path: string) => demos.get(path)
/** A route whose path ends with "/" also answers what follows it. */
export const routeOf = (path: string): Route | undefined =>
  routes.get(path) ?? routes.get(path.slice(0, path.lastIndexOf('/') + 1))
/**
 * A path without a route of its own counts as closed.
 */
export const needsSignIn = (path: string): boolean => !isOpen(routes.get(path))
