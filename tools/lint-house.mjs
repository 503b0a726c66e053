// Writes .oxlintrc.json: a folder of src/ imports only from folders below it.
import { writeFileSync } from 'node:fs'

const floors = ['pages', 'features', 'components', 'near-end', 'app', 'api', 'core', 'runtime', 'phone']

/** The types know them, the oldest browsers don't. */
const tooNew = ['toReversed', 'toSorted', 'toSpliced', 'throwIfAborted'].map((property) => ({
  property,
  message: 'Chrome 99 or iOS 15.4 lacks it.',
}))

const overrides = floors.map((folder, i) => {
  const above = [...floors.slice(0, i), ...(folder === 'api' ? [] : ['demo'])]
  return {
    files: [`src/${folder}/**`],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: `^(@|(\\.\\./)+)/?(${above.join('|')})(/|$)`,
              message: `src/${folder}/ imports only from: ${floors.slice(i).join(', ')}.`,
            },
            { regex: '^@sim/|/sim/', message: 'The simulated world never goes into the app.' },
          ],
        },
      ],
    },
  }
})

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
  ignorePatterns: ['dist', 'dist-sim', 'node_modules'],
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
writeFileSync('.oxlintrc.json', JSON.stringify(config, null, 2) + '\n')
