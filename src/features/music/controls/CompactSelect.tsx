import { SVListSelect } from "../../ai/shared/controls/SVListSelect";

interface CompactSelectProps<Id extends string | number> {
  /** Unique among the selects of one caller. The caller stores the id of the open one. */
  id: string;
  label: string;
  /** Compared as text. */
  value: string | number;
  items: readonly { id: Id; title: string }[];
  onChange: (id: Id) => void;
  open: boolean;
  /** Called with the id of the select to open, or with an empty text to close it. */
  onToggle: (id: string) => void;
  disabled?: boolean;
}

/** A choice from a list. Opening it closes the caller's other lists. */
export function CompactSelect<Id extends string | number>({
  id,
  value,
  items,
  open,
  onToggle,
  ...props
}: CompactSelectProps<Id>) {
  return (
    <SVListSelect<{ id: Id; title: string }, Id | undefined>
      {...props}
      items={items}
      value={items.find((item) => String(item.id) === String(value))?.id}
      onChange={(chosen) => chosen !== undefined && props.onChange(chosen)}
      getValue={(item) => item.id}
      getTitle={(item) => item.title}
      isOpen={open}
      onToggle={() => onToggle(open ? "" : id)}
      placeholder="اختر"
      maxHeight={180}
    />
  );
}
