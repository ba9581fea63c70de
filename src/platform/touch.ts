/** Safari shows what is pressed only on a page that listens for touches. */
export function showPressed() {
  document.addEventListener('touchstart', () => {}, { passive: true })
}
