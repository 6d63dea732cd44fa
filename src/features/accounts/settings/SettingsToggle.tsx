/*
 * Renders a switch row whose change callback is called onChange; the other row props pass through
 * unchanged.
 */
import { SVSwitchRow, type SVSwitchRowProps } from "../../../ui";

interface SettingsToggleProps extends Omit<SVSwitchRowProps, "onValueChange"> {
  onChange: (value: boolean) => void;
}

export function SettingsToggle({ onChange, ...row }: SettingsToggleProps) {
  return <SVSwitchRow {...row} onValueChange={onChange} />;
}
