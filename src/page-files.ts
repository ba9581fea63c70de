import type { Component } from 'vue'

/** Where the code of each page is. The list grows with every page, so that the first load goes without it. */
export const pageFiles = import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!./pages/**/components/**'])
