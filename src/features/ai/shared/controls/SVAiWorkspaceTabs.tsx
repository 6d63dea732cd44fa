import { SVTabs, type SVTab } from "../../../../ui";

export type AiWorkspaceTab = "create" | "library";

interface SVAiWorkspaceTabsProps {
  isDarkMode: boolean;
  value: AiWorkspaceTab;
  onChange: (tab: AiWorkspaceTab) => void;
  /** How much there is in the library. */
  count?: number;
}

/** The two sides of a studio: ordering, and what came of it. */
export function SVAiWorkspaceTabs({ isDarkMode, value, onChange, count = 0 }: SVAiWorkspaceTabsProps) {
  const tabs: SVTab<AiWorkspaceTab>[] = [
    { key: "create", label: "إنشاء" },
    { key: "library", label: "المكتبة", count },
  ];
  return <SVTabs isDarkMode={isDarkMode} tabs={tabs} selected={value} onSelect={onChange} />;
}
