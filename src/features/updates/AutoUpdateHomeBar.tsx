interface AutoUpdateHomeBarProps {
  isDarkMode: boolean;
  bottomInset: number;
  /** Hears the height that the bar takes from the home tab, 0 while it has nothing to show. */
  onHeightChange: (height: number) => void;
}

/** The notice of a newer package. Packages are installed by hand in this version, so it never has one to show. */
export function AutoUpdateHomeBar(_props: AutoUpdateHomeBarProps) {
  return null;
}
