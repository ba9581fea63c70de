declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** the member was changed: its page loads anew */
    refresh: object
  }
}

export {}
