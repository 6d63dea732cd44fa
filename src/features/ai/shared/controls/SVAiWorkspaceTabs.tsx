import { SVTabs, type SVTab } from "../../../../ui";

export type AiWorkspaceTab = "create" | "library";

interface SVAiWorkspaceTabsProps {
  value: AiWorkspaceTab;
  onChange: (tab: AiWorkspaceTab) => void;
  /** The number of library entries. */
  count?: number;
}

/** The two tabs of a studio: order form and library. */
export function SVAiWorkspaceTabs({ value, onChange, count = 0 }: SVAiWorkspaceTabsProps) {
  const tabs: SVTab<AiWorkspaceTab>[] = [
    { key: "create", label: "إنشاء" },
    { key: "library", label: "المكتبة", count },
  ];
  return <SVTabs tabs={tabs} selected={value} onSelect={onChange} />;
}
