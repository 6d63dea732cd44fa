/** The browser's own controls and the dialogs that stand in for the phone's take their colours from this. */
export function setSystemTheme(isDarkMode: boolean): void {
  document.documentElement.style.colorScheme = isDarkMode ? "dark" : "light";
}
