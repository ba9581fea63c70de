/** A grey field with the outline of a picture. */
const standIn = `data:image/svg+xml,${encodeURIComponent(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48"><path fill="#eceef2" d="M0 0h48v48H0z"/>
  <path fill="none" stroke="#8c95a1" stroke-width="2" stroke-linejoin="round" d="M14 15h20v18H14zm0 14 6-6 5 5 3-3 6 5"/>
  <circle cx="28.5" cy="20" r="1.8" fill="#8c95a1"/></svg>`,
)}`

/**
 * A picture that can't be loaded gives way to a calm stand-in, wherever it stands. A text that is being edited keeps
 * its own, since it is saved as it is drawn, and a map hears of its tiles itself.
 */
export function replaceMissingPictures() {
  const replace = ({ target }: Event) => {
    if (
      !(target instanceof HTMLImageElement) ||
      target.src === standIn ||
      target.closest('[contenteditable], .leaflet-container')
    )
      return
    target.src = standIn
  }
  document.addEventListener('error', replace, true)
}
