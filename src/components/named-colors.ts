/** Colours that callers name by the state they stand for. */
export const namedColors: Record<string, string> = {
  primary: '#2979ff',
  info: '#909399',
  warning: '#ff9900',
  error: '#fa3534',
  success: '#19be6b',
}
