declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** an order was changed: the lists and the detail below show its new state */
    orderChange: { refresh: true; orderId?: number | string }
  }
}

export {}
