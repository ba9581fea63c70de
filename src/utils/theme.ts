import { computed } from 'vue'
import { defaultStyle, getGlobalStore } from '@/store'

const variables = () => ({ '--primary-color': getGlobalStore().initStyle || defaultStyle, '--primary-bg': '#EAF0F9' })

/** The value of one theme variable, or without a name the style text of all, for the root of what is drawn. */
export function useTheme(name?: string) {
  const theme = computed(() => {
    const all: Record<string, string> = variables()
    if (name) return all[name]
    return Object.entries(all)
      .map(([key, value]) => `${key}:${value};`)
      .join('')
  })
  return { theme }
}
