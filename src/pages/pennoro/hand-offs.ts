declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** a piece of the package was checked, and its answer got lost */
    packageDoubt: object
  }
}

export {}
