/** Sets the colours of the browser's own controls, and of the dialogs that replace the phone's. */
export function setSystemTheme(isDarkMode: boolean): void {
  document.documentElement.style.colorScheme = isDarkMode ? "dark" : "light";
}
