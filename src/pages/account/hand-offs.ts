declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** the token of a code that the app's own scanner has read, for pages/account/qrcode-login */
    qrLogin: { code: string }
  }
}

export {}
