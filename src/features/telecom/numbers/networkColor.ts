import type { NetworkKey } from "../../../services/telecom/operators";
import { SV_COLOR, type SVPalette } from "../../../ui";

/** The operator's colour. */
export function networkColor(network: NetworkKey | null, colors: SVPalette): string {
  switch (network) {
    case "ym":
      return colors.danger;
    case "you":
      return colors.warning;
    case "sabafon":
      return "#f97316";
    case "way":
      return "#a855f7";
    case "yemen4g":
      return colors.primary;
    case null:
      return colors.line;
  }
}

/**
 * For text on the operator's colour. Names the operators whose colour is the same in both themes: it must be light, as its
 * text is always dark.
 */
export function onNetworkColor(network: NetworkKey | null, colors: SVPalette): string {
  if (network === null) return colors.text;
  return network === "sabafon" || network === "way" ? SV_COLOR.dark.surface : colors.surface;
}
