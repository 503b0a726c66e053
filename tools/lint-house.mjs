// Writes .oxlintrc.json: a folder of src/ imports only from folders below it, and a topic of src/features/ from topics below it.
import { writeFileSync } from 'node:fs'

/**
 * From top to bottom: a folder may import from itself and from what stands to its right. The order
 * is the rule, so moving a name changes what is allowed.
 */
const floors = ['pages', 'features', 'components', 'on-site', 'app', 'api', 'core', 'runtime', 'phone']

/** Topics that stand side by side don't know each other. */
const topics = [
  ['alarms', 'plants'],
  ['devices', 'on-site', 'orders', 'service'],
  ['account', 'device-kit', 'maps', 'statistics'],
  ['search'],
]

/** The types know them, the oldest browsers don't. */
const tooNew = [
  ...['toReversed', 'toSorted', 'toSpliced', 'groupBy', 'withResolvers', 'throwIfAborted'].map(
    (property) => ({ property }),
  ),
  ...['any', 'timeout'].map((property) => ({ object: 'AbortSignal', property })),
].map((one) => ({ ...one, message: 'Chrome 99 or iOS 15.4 lacks it.' }))

/**
 * Builds the override for one folder. The ban on the simulated world is added here, so each folder
 * gets it along with its own patterns.
 */
const house = (folder, patterns) => ({
  files: [`src/${folder}/**`],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        patterns: [
          ...patterns,
          { regex: '^@sim/|/sim/', message: 'The simulated world never goes into the app.' },
        ],
      },
    ],
  },
})
/**
 * For "core", everything from pages to api is forbidden, whether written "@/api/x" or
 * "../../api/x". The demo folder is closed to all floors but api.
 */
const outOf = (folder) => {
  const i = floors.indexOf(folder)
  const above = [...floors.slice(0, i), ...(folder === 'api' ? [] : ['demo'])]
  return {
    regex: `^(@|(\\.\\./)+)/?(${above.join('|')})(/|$)`,
    message: `src/${folder}/ imports only from: ${floors.slice(i).join(', ')}.`,
  }
}
/**
 * A later override replaces the options of the same rule and doesn't add to them. That is why the
 * topics come after the floors and repeat outOf('features'), without which they could import from
 * pages.
 */
const overrides = [
  ...floors.map((folder) => house(folder, [outOf(folder)])),
  ...topics.flatMap((level, i) =>
    level.map((topic) => {
      // Takes the topics of higher levels and of the same level, without the topic itself. "maps"
      // may not import from alarms, orders or statistics, for example, and is left with search.
      const others = topics
        .slice(0, i + 1)
        .flat()
        .filter((other) => other !== topic)
      return house(`features/${topic}`, [
        outOf('features'),
        {
          regex: `^@/features/(${others.join('|')})(/|$)`,
          message: `${topic} takes only from: ${
            topics
              .slice(i + 1)
              .flat()
              .join(', ') || 'no other topic'
          }.`,
        },
      ])
    }),
  ),
]

/**
 * Order matters in the overrides: the entry for tests under src/ follows the general ones, so it
 * can switch their import and property rules off again.
 */
const config = {
  $schema: './node_modules/oxlint/configuration_schema.json',
  plugins: ['typescript', 'unicorn', 'vue', 'import', 'promise', 'vitest'],
  categories: { correctness: 'error', suspicious: 'off' },
  rules: {
    'no-console': 'error',
    'no-debugger': 'error',
    eqeqeq: ['error', 'smart'],
    'prefer-const': 'error',
    'typescript/no-explicit-any': 'error',
    'typescript/consistent-type-imports': 'error',
    'import/no-cycle': 'error',
    'vitest/require-mock-type-parameters': 'off',
    'vitest/require-to-throw-message': 'off',
    'vitest/valid-expect': 'off',
    'unicorn/no-useless-spread': 'off',
    'promise/no-callback-in-promise': 'off',
  },
  ignorePatterns: ['dist', 'node_modules'],
  overrides: [
    ...overrides,
    { files: ['src/**'], rules: { 'no-restricted-properties': ['error', ...tooNew] } },
    {
      files: ['src/**/*.test.ts', 'src/**/*.bench.ts'],
      rules: { 'no-restricted-imports': 'off', 'no-restricted-properties': 'off' },
    },
    {
      files: ['tools/**', 'sim/**', 'tests/**', '**/*.config.ts', '**/*.bench.ts'],
      rules: { 'no-console': 'off' },
    },
  ],
}
// Written to the folder the tool is started in, replacing the whole file; changes made there by
// hand are lost.
writeFileSync('.oxlintrc.json', JSON.stringify(config, null, 2) + '\n')
